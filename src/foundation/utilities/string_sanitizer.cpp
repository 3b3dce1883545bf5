#include "foundation/utilities/string_sanitizer.h"

#include "engine/core/text/text.h"

namespace ostrel {

namespace {

bool IsSafe(char32_t c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == ' ' || c == '_' ||
           c == '.';
}

}  // namespace

bool StringSanitizer::HasPercentEncodedCharacters(std::string_view text) {
    for (const char* code : {"%20", "%21", "%23", "%24", "%26", "%28", "%29", "%2A", "%2B", "%2C", "%2F", "%3A", "%3B",
                             "%3D", "%3F", "%40"})
        if (engine::Contains(text, code)) return true;
    return false;
}

bool StringSanitizer::HasUnsafeCharacters(std::string_view text) {
    return text.find_first_of(" \"<>#%{}|\\^~[]`") != std::string_view::npos;
}

bool StringSanitizer::HasReservedURLCharacters(std::string_view text) {
    return text.find_first_of(";/?:@&=+$,") != std::string_view::npos;
}

bool StringSanitizer::HasUnvalidCharacters(std::string_view text) {
    return HasPercentEncodedCharacters(text) || HasUnsafeCharacters(text) || HasReservedURLCharacters(text);
}

bool StringSanitizer::IsStringSafe(std::string_view text) {
    const auto points = engine::ToCodePoints(text);
    return std::all_of(points.begin(), points.end(), IsSafe);
}

std::string StringSanitizer::Sanitize(std::string_view text) {
    std::string safe;
    for (const char32_t point : engine::ToCodePoints(text)) {
        if (IsSafe(point)) {
            safe += static_cast<char>(point);
        } else {
            safe += point > 0xFFFF ? "__" : "_";
        }
    }
    return safe;
}

}  // namespace ostrel
