#include "engine/core/records/writer.h"

#include <unicode/utf8.h>

#include <charconv>
#include <cmath>

#include "engine/core/text/text.h"

namespace engine::json {
namespace {

void AppendEscaped(std::string& out, unsigned char character) {
    switch (character) {
        case '"':
            out += "\\\"";
            break;
        case '\\':
            out += "\\\\";
            break;
        case '\b':
            out += "\\b";
            break;
        case '\f':
            out += "\\f";
            break;
        case '\n':
            out += "\\n";
            break;
        case '\r':
            out += "\\r";
            break;
        case '\t':
            out += "\\t";
            break;
        default:
            out += "\\u00";
            out += "01"[character >> 4];
            out += "0123456789abcdef"[character & 15];
    }
}

bool IsUtf8(std::string_view text) {
    const auto size = static_cast<int32_t>(text.size());
    for (int32_t at = 0; at < size;) {
        UChar32 point = 0;
        U8_NEXT(text, at, size, point);
        if (point < 0) return false;
    }
    return true;
}

template <class Number>
void AppendDecimal(std::string& out, Number number) {
    char buffer[64];
    char* end = buffer;
    const Number size = std::abs(number);
    if (!std::isfinite(number) || number == 0)
        *end++ = '0';
    else if (size >= Number(1e-9) && size < Number(1e15))  // prices and sizes never carry an exponent
        end = std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed).ptr;
    else
        end = std::to_chars(buffer, buffer + sizeof buffer, number).ptr;
    out.append(buffer, end);
}

template <class Number>
void AppendInteger(std::string& out, Number number) {
    char buffer[24];
    out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr);
}

}  // namespace

// File names may hold any bytes: one that is no UTF-8 would make the whole record unreadable for others.
void AppendText(std::string& out, std::string_view text) {
    if (!IsUtf8(text)) return AppendText(out, FromCodePoints(ToCodePoints(text)));
    out += '"';
    size_t from = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const unsigned char character = text[i];
        if (character >= 0x20 && character != '"' && character != '\\') continue;
        out.append(text, from, i - from);
        from = i + 1;
        AppendEscaped(out, character);
    }
    out.append(text, from);
    out += '"';
}

void AppendNumber(std::string& out, float number) {
    AppendDecimal(out, number);
}
void AppendNumber(std::string& out, double number) {
    AppendDecimal(out, number);
}
void AppendNumber(std::string& out, long long number) {
    AppendInteger(out, number);
}
void AppendNumber(std::string& out, unsigned long long number) {
    AppendInteger(out, number);
}

}  // namespace engine::json
