#include "engine/core/text/text.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/core/text/numbers.h"

namespace engine {
namespace {

char32_t NextCodePoint(std::string_view text, size_t& at) {
    UChar32 point;
    auto bytes = reinterpret_cast<const uint8_t*>(text.data());
    U8_NEXT_OR_FFFD(bytes, at, text.size(), point);
    return static_cast<char32_t>(point);
}

size_t Units(char32_t point) {
    return point > 0xFFFF ? 2 : 1;
}

// The byte where the first `units` end.
size_t ByteAfter(std::string_view text, size_t units) {
    size_t at = 0;
    while (at < text.size()) {
        size_t next = at;
        size_t width = Units(NextCodePoint(text, next));
        if (width > units) break;
        units -= width;
        at = next;
    }
    return at;
}

template <class Map>
std::string MapCharacters(std::string_view text, Map map) {
    std::string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        size_t start = at;
        char32_t point = NextCodePoint(text, at);
        char32_t mapped = static_cast<char32_t>(map(static_cast<UChar32>(point)));
        if (mapped == point)
            result.append(text, start, at - start);
        else
            AppendCodePoint(result, mapped);
    }
    return result;
}

bool IsTrimmed(char32_t point, std::string_view also) {
    return u_isUWhiteSpace(static_cast<UChar32>(point)) ||
           (point < 0x80 && also.find(static_cast<char>(point)) != std::string_view::npos);
}

std::string_view SkipStart(std::string_view text, std::string_view also) {
    for (size_t at = 0; at < text.size();) {
        size_t next = at;
        if (!IsTrimmed(NextCodePoint(text, next), also)) return text.substr(at);
        at = next;
    }
    return {};
}

std::string_view SkipEnd(std::string_view text, std::string_view also) {
    // Nothing before the last plain character that stays needs a look: the text may have megabytes.
    size_t end = text.size();
    const auto stays = [&](unsigned char byte) { return byte < 0x80 && !IsTrimmed(byte, also); };
    while (end > 0 && !stays(text[end - 1])) --end;
    for (size_t at = end; at < text.size();)
        if (!IsTrimmed(NextCodePoint(text, at), also)) end = at;
    return text.substr(0, end);
}

}  // namespace

size_t TextLength(std::string_view text) {
    size_t units = 0;
    for (size_t at = 0; at < text.size();) units += Units(NextCodePoint(text, at));
    return units;
}

std::string TextHead(std::string_view text, size_t units) {
    return std::string(text.substr(0, ByteAfter(text, units)));
}

std::string TextFrom(std::string_view text, size_t units) {
    size_t at = 0;
    for (size_t passed = 0; at < text.size() && passed < units;) passed += Units(NextCodePoint(text, at));
    return std::string(text.substr(at));
}

std::string TextTail(std::string_view text, size_t units) {
    size_t length = TextLength(text);
    return length <= units ? std::string(text) : TextFrom(text, length - units);
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string points;
    points.reserve(text.size());
    for (size_t at = 0; at < text.size();) points += NextCodePoint(text, at);
    return points;
}

void AppendCodePoint(std::string& text, char32_t point) {
    if (!U_IS_UNICODE_CHAR(point) && (point > 0x10FFFF || U_IS_SURROGATE(point))) point = 0xFFFD;
    uint8_t bytes[U8_MAX_LENGTH];
    size_t count = 0;
    U8_APPEND_UNSAFE(bytes, count, point);
    text.append(reinterpret_cast<char*>(bytes), count);
}

std::string FromCodePoints(std::u32string_view points) {
    std::string text;
    for (char32_t point : points) AppendCodePoint(text, point);
    return text;
}

std::string Trim(std::string_view text, std::string_view also) {
    return std::string(SkipEnd(SkipStart(text, also), also));
}
std::string TrimStart(std::string_view text, std::string_view also) {
    return std::string(SkipStart(text, also));
}
std::string TrimEnd(std::string_view text, std::string_view also) {
    return std::string(SkipEnd(text, also));
}
bool IsBlank(std::string_view text) {
    return SkipStart(text, {}).empty();
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    size_t from = 0;
    while (!separator.empty()) {
        size_t found = text.find(separator, from);
        if (found == std::string_view::npos) break;
        pieces.emplace_back(text.substr(from, found - from));
        from = found + separator.size();
    }
    pieces.emplace_back(text.substr(from));
    return pieces;
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string text;
    for (size_t i = 0; i < parts.size(); ++i) {
        if (i > 0) text += separator;
        text += parts[i];
    }
    return text;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    return what.empty() ? std::string(text) : Join(Split(text, what), with);
}

bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != std::string_view::npos;
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return Contains(ToUpper(text), ToUpper(part));
}

std::string ToUpper(std::string_view text) {
    return MapCharacters(text, u_toupper);
}
std::string ToLower(std::string_view text) {
    return MapCharacters(text, u_tolower);
}

int CompareIgnoringCase(std::string_view a, std::string_view b) {
    size_t i = 0, j = 0;
    while (i < a.size() && j < b.size()) {
        UChar32 x = u_toupper(static_cast<UChar32>(NextCodePoint(a, i)));
        UChar32 y = u_toupper(static_cast<UChar32>(NextCodePoint(b, j)));
        if (x != y) return x < y ? -1 : 1;
    }
    return static_cast<int>(i < a.size()) - static_cast<int>(j < b.size());
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return CompareIgnoringCase(a, b) == 0;
}

bool IsDecimalDigit(char32_t point) {
    return u_isdigit(static_cast<UChar32>(point));
}
bool IsNumeric(char32_t point) {
    return (U_GET_GC_MASK(static_cast<UChar32>(point)) & U_GC_N_MASK) != 0;
}
bool IsLetter(char32_t point) {
    return u_isalpha(static_cast<UChar32>(point));
}

FormatArgument::FormatArgument(int value) : m_text(ToText(int64_t{value})) {}
FormatArgument::FormatArgument(unsigned value) : m_text(ToText(int64_t{value})) {}
FormatArgument::FormatArgument(long value) : m_text(ToText(int64_t{value})) {}
FormatArgument::FormatArgument(unsigned long value) : m_text(std::to_string(value)) {}
FormatArgument::FormatArgument(float value) : m_text(ToText(value)) {}
FormatArgument::FormatArgument(double value) : m_text(ToText(value)) {}

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    std::string text;
    for (size_t at = 0; at < pattern.size(); ++at) {
        char c = pattern[at];
        if ((c == '{' || c == '}') && pattern.substr(at + 1, 1) == std::string_view(&c, 1)) {
            text += c;
            ++at;
            continue;
        }
        size_t end = c == '{' ? pattern.find('}', at) : std::string_view::npos;
        if (end != std::string_view::npos) {
            auto index = ParseInt(pattern.substr(at + 1, end - at - 1));
            if (index && *index >= 0 && static_cast<size_t>(*index) < arguments.size()) {
                text += arguments.begin()[*index].Text();
                at = end;
                continue;
            }
        }
        text += c;
    }
    return text;
}

}  // namespace engine
