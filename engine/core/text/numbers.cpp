#include "engine/core/text/numbers.h"

#include "engine/core/text/text.h"

namespace engine {
namespace {

// A number as its decimal digits: 0.d1d2d3… × 10^point.
struct Decimal {
    bool negative = false;
    std::string digits;
    int point = 0;

    template <class T>
    explicit Decimal(T value) {
        if (!std::isfinite(value)) value = 0;
        char buffer[64];
        auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific).ptr;
        std::string_view text(buffer, end - buffer);
        negative = text.front() == '-';
        if (negative) text.remove_prefix(1);
        size_t exponent = text.find('e');
        for (char c : text.substr(0, exponent))
            if (c != '.') digits += c;
        text.remove_prefix(exponent + (text[exponent + 1] == '+' ? 2 : 1));
        std::from_chars(text.data(), text.data() + text.size(), point);
        ++point;
    }

    void Round(int decimals, bool halvesToEven) {
        int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        if (keep < 0) {
            digits.clear();
            return;
        }
        bool up = digits[keep] >= '5';
        bool half = digits[keep] == '5' && digits.find_first_not_of('0', keep + 1) == std::string::npos;
        if (half && halvesToEven) up = keep > 0 && (digits[keep - 1] - '0') % 2 == 1;
        digits.resize(keep);
        if (!up) return;
        int at = keep - 1;
        while (at >= 0 && digits[at] == '9') digits[at--] = '0';
        if (at >= 0) {
            ++digits[at];
        } else {
            digits.insert(0, "1");
            ++point;
        }
    }

    // With exactly `decimals` places; -1 for as many as there are.
    std::string Text(int decimals) const {
        std::string text;
        for (int i = 0; i < point; ++i) text += Digit(i);
        if (point <= 0) text = "0";
        int places = decimals >= 0 ? decimals : std::max(0, static_cast<int>(digits.size()) - point);
        if (places > 0) text += '.';
        for (int i = 0; i < places; ++i) text += Digit(point + i);
        bool zero = text.find_first_not_of("0.") == std::string::npos;
        return negative && !zero ? "-" + text : text;
    }

private:
    char Digit(int i) const { return i >= 0 && i < static_cast<int>(digits.size()) ? digits[i] : '0'; }
};

template <class T>
std::string ShortestText(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    Decimal decimal(value);
    if (decimal.point > -5 && decimal.point <= 15) return decimal.Text(-1);
    char buffer[64];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific).ptr};
}

template <class T>
T Rounded(T value, int decimals, bool halvesToEven) {
    if (!std::isfinite(value)) return value;
    Decimal decimal(value);
    decimal.Round(decimals, halvesToEven);
    std::string text = decimal.Text(std::max(decimals, 0));
    T result = 0;
    std::from_chars(text.data(), text.data() + text.size(), result);
    return result;
}

template <class T>
std::string FixedText(T value, int decimals) {
    Decimal decimal(value);
    decimal.Round(decimals, false);
    return decimal.Text(decimals);
}

std::string Group(std::string text) {
    size_t end = std::min(text.find('.'), text.size());
    size_t start = text.starts_with('-') ? 1 : 0;
    for (size_t at = end; at > start + 3;) text.insert(at -= 3, ",");
    return text;
}

template <class T>
std::optional<T> ParseWhole(std::string_view text) {
    std::string trimmed = Trim(text);
    std::string_view digits = trimmed;
    if (digits.starts_with('+')) {
        digits.remove_prefix(1);
        if (digits.starts_with('-')) return std::nullopt;
    }
    T value{};
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    return value;
}

// Takes off what the wider forms allow; what is left must be a plain number.
bool Simplify(std::string& text, NumberForm form) {
    bool negative = false;
    bool hasSign = false;
    if (form == NumberForm::Any) {
        text = Replace(text, "¤", "");
        if (text.starts_with('(') && text.ends_with(')')) {
            text = text.substr(1, text.size() - 2);
            negative = hasSign = true;
        }
        text = Trim(text);
        if (text.ends_with('-') || text.ends_with('+')) {
            if (hasSign) return false;
            negative = text.back() == '-';
            hasSign = true;
            text = TrimEnd(text.substr(0, text.size() - 1));
        }
    }
    if (text.starts_with('+') || text.starts_with('-')) {
        if (hasSign) return false;
        negative = text.front() == '-';
        text.erase(0, 1);
        if (form == NumberForm::Any) text = TrimStart(text);
    }
    if (form != NumberForm::Float) {
        size_t whole = std::min(text.find_first_of(".eE"), text.size());
        if (text.starts_with(',')) return false;
        text.erase(std::remove(text.begin(), text.begin() + whole, ','), text.begin() + whole);
    }
    // Words such as "inf" and "nan" are no numbers here.
    if (text.empty() || !(text[0] == '.' || (text[0] >= '0' && text[0] <= '9'))) return false;
    if (negative) text.insert(0, "-");
    return true;
}

template <class T>
std::optional<T> ParseReal(std::string_view text, NumberForm form) {
    std::string number = Trim(text);
    if (!Simplify(number, form)) return std::nullopt;
    T value{};
    auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
    if (end != number.data() + number.size()) return std::nullopt;
    // Too close to 0 reads as 0; too large is unreadable.
    bool tiny = Contains(number, "e-") || Contains(number, "E-");
    if (error == std::errc::result_out_of_range && tiny) return T{0};
    if (error != std::errc()) return std::nullopt;
    return value;
}

}  // namespace

std::optional<int32_t> ParseInt(std::string_view text) {
    return ParseWhole<int32_t>(text);
}
std::optional<int64_t> ParseLong(std::string_view text) {
    return ParseWhole<int64_t>(text);
}
std::optional<float> ParseFloat(std::string_view text, NumberForm form) {
    return ParseReal<float>(text, form);
}
std::optional<double> ParseDouble(std::string_view text, NumberForm form) {
    return ParseReal<double>(text, form);
}
int32_t IntOrZero(std::string_view text) {
    return ParseInt(text).value_or(0);
}
float FloatOrZero(std::string_view text, NumberForm form) {
    return ParseFloat(text, form).value_or(0.0f);
}

std::string ToText(int64_t value) {
    return std::to_string(value);
}
std::string ToText(float value) {
    return ShortestText(value);
}
std::string ToText(double value) {
    return ShortestText(value);
}

float RoundHalfAway(float value, int decimals) {
    return Rounded(value, decimals, false);
}
double RoundHalfAway(double value, int decimals) {
    return Rounded(value, decimals, false);
}
float RoundHalfEven(float value, int decimals) {
    return Rounded(value, decimals, true);
}
double RoundHalfEven(double value, int decimals) {
    return Rounded(value, decimals, true);
}

std::string ToFixed(float value, int decimals) {
    return FixedText(value, decimals);
}
std::string ToFixed(double value, int decimals) {
    return FixedText(value, decimals);
}
std::string ToGrouped(float value, int decimals) {
    return Group(FixedText(value, decimals));
}
std::string ToGrouped(double value, int decimals) {
    return Group(FixedText(value, decimals));
}

std::string ToPadded(int64_t value, int digits) {
    std::string text = std::to_string(value);
    size_t sign = value < 0 ? 1 : 0;
    if (text.size() - sign < static_cast<size_t>(digits)) text.insert(sign, digits - (text.size() - sign), '0');
    return text;
}

}  // namespace engine
