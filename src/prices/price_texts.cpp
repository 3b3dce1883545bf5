#include "prices/price_texts.h"

#include "engine/core/log.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

struct CurrencyMark {
    Enums::Currency currency;
    std::string_view text;
    bool standsBefore = false;
};

const CurrencyMark* FindCurrencyMark(Enums::Currency currency) {
    using enum Enums::Currency;
    static constexpr CurrencyMark kMarks[] = {{NONE, "~NONE"},    {EUR, "€"},   {GBP, "£"},   {USD, "$", true},
                                              {AUD, "au$", true}, {RON, "lei"}, {CHF, "Fr."}, {UNKNOWN, "??"}};
    const auto found = std::ranges::find(kMarks, currency, &CurrencyMark::currency);
    return found == std::end(kMarks) ? nullptr : found;
}

}  // namespace

std::string FormatPrice(float price, Enums::Currency currency) {
    const std::string number = price == 0 ? "--.--" : engine::ToFixed(price, 2);
    const CurrencyMark* mark = FindCurrencyMark(currency);
    if (!mark) return number;
    return mark->standsBefore ? std::string(mark->text) + " " + number : number + " " + std::string(mark->text);
}

float ParsePriceString(const std::string& text, const std::string& currencyName) {
    const auto currency = engine::MemberNamed<Enums::Currency>(currencyName);
    if (!currency) return 0;
    const CurrencyMark* mark = FindCurrencyMark(*currency);
    if (!mark) {
        engine::Log("Error in removing currency symbol");
        return -1;
    }
    const std::string number = engine::Replace(engine::Replace(text, " ", ""), mark->text, "");
    if (const auto price = engine::Culture::Current().ParseFloat(number)) return engine::RoundHalfEven(*price, 2);
    engine::Log("Error in parsing price: " + number);
    return 0;
}

}  // namespace ostrel
