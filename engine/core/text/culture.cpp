#include "engine/core/text/culture.h"

#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/normalizer2.h>
#include <unicode/smpdtfmt.h>

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace engine {
namespace {

std::unique_ptr<Culture>& CurrentSlot() {
    static std::unique_ptr<Culture> current = std::make_unique<Culture>("en");
    return current;
}

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

icu::UnicodeString FromUtf8(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
}

std::string PatternOf(icu::DateFormat* format) {
    std::unique_ptr<icu::DateFormat> owner(format);
    icu::UnicodeString pattern;
    if (auto simple = dynamic_cast<icu::SimpleDateFormat*>(format)) simple->toPattern(pattern);
    // The blank before "AM" is a narrow one that few fonts have.
    return Replace(ToUtf8(pattern), "\u202F", " ");
}

std::string WithFullYear(std::string pattern) {
    size_t start = pattern.find('y');
    if (start == std::string::npos) return pattern;
    size_t end = std::min(pattern.find_first_not_of('y', start), pattern.size());
    return pattern.replace(start, end - start, "yyyy");
}

}  // namespace

struct Culture::Parts {
    icu::Locale locale;
    std::unique_ptr<icu::Collator> collator;
    std::string datePattern, timePattern;
};

const Culture& Culture::Current() {
    return *CurrentSlot();
}
void Culture::Use(const std::string& language) {
    CurrentSlot() = std::make_unique<Culture>(language);
}

Culture::Culture(const std::string& language) : m_language(language), m_parts(std::make_unique<Parts>()) {
    Parts& parts = *m_parts;
    UErrorCode status = U_ZERO_ERROR;
    // The texts are British, and so are the dates beside them.
    parts.locale = icu::Locale::forLanguageTag(language == "en" ? "en-GB" : language, status);
    if (U_FAILURE(status)) parts.locale = icu::Locale::getEnglish();

    status = U_ZERO_ERROR;
    icu::DecimalFormatSymbols symbols(parts.locale, status);
    if (U_SUCCESS(status) && symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol) == u',')
        m_decimalMark = ',';

    status = U_ZERO_ERROR;
    parts.collator.reset(icu::Collator::createInstance(parts.locale, status));
    if (U_FAILURE(status)) {
        parts.collator.reset();
        LogWarning("No text order for language " + language + ": " + u_errorName(status));
    }
    parts.datePattern =
        WithFullYear(PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kShort, parts.locale)));
    parts.timePattern = PatternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, parts.locale));
}

Culture::~Culture() = default;

std::string Culture::ToFixed(float value, int decimals) const {
    std::string text = engine::ToFixed(value, decimals);
    std::replace(text.begin(), text.end(), '.', m_decimalMark);
    return text;
}

std::string Culture::ToText(float value) const {
    std::string text = engine::ToText(value);
    std::replace(text.begin(), text.end(), '.', m_decimalMark);
    return text;
}

std::optional<float> Culture::ParseFloat(std::string_view text) const {
    std::string number(text);
    if (m_decimalMark != '.') {
        if (Contains(number, ".")) return std::nullopt;
        std::replace(number.begin(), number.end(), m_decimalMark, '.');
    }
    return engine::ParseFloat(number);
}

std::optional<float> Culture::ParseTyped(std::string_view text) const {
    std::string number = Trim(text);
    const size_t mark = number.find(m_decimalMark == '.' ? ',' : '.');
    const size_t decimals = mark == std::string::npos ? 0 : number.size() - mark - 1;
    if (decimals == 1 || decimals == 2) number[mark] = m_decimalMark;
    return ParseFloat(number);
}

std::string Culture::ShortDateTime(Instant instant) const {
    return FormatDate(instant, m_parts->datePattern + " " + m_parts->timePattern, Zone::Local);
}

int Culture::Compare(std::string_view a, std::string_view b) const {
    if (!m_parts->collator) return CompareIgnoringCase(a, b);
    UErrorCode status = U_ZERO_ERROR;
    return m_parts->collator->compareUTF8({a.data(), static_cast<int32_t>(a.size())},
                                          {b.data(), static_cast<int32_t>(b.size())}, status);
}

bool Culture::StartsWith(std::string_view text, std::string_view start) const {
    // One letter may be written as one character or as letter and accent.
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* normalizer = icu::Normalizer2::getNFCInstance(status);
    if (U_FAILURE(status)) return text.starts_with(start);
    icu::UnicodeString whole = normalizer->normalize(FromUtf8(text), status);
    return whole.startsWith(normalizer->normalize(FromUtf8(start), status));
}

std::string Culture::ToUpper(std::string_view text) const {
    return ToUtf8(FromUtf8(text).toUpper(m_parts->locale));
}
std::string Culture::ToLower(std::string_view text) const {
    return ToUtf8(FromUtf8(text).toLower(m_parts->locale));
}

std::string FirstNumberOf(std::string_view copied, bool isWhole) {
    constexpr std::string_view kDigits = "0123456789", kMarks = ".,";
    size_t begin = copied.find_first_of(kDigits);
    if (begin == std::string_view::npos) return std::string(copied);
    size_t start = begin;  // with what may stand before the first digit: "-.5"
    for (const std::string_view before : {kMarks, std::string_view("-")})
        if (start > 0 && before.find(copied[start - 1]) != std::string_view::npos) --start;
    if (start == 0 || copied[start - 1] == ' ') begin = start;
    std::string number(copied.substr(begin, copied.find_first_not_of("0123456789.,", begin + 1) - begin));
    number.resize(number.find_last_not_of(kMarks) + 1);
    const size_t mark = std::min(number.find_last_of(kMarks), number.size());
    const std::string decimals = number.substr(mark);
    const bool isThousand = isWhole && decimals.size() == 4;
    if (!isThousand) number.resize(mark);
    std::erase_if(number, [&](char letter) { return kMarks.find(letter) != std::string_view::npos; });
    return isWhole ? number : number + decimals;
}

}  // namespace engine
