#include "engine/core/records/writer.h"

#include <charconv>
#include <cmath>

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

void AppendText(std::string& out, std::string_view text) {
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
