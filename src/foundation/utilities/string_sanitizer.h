#pragma once
#include <string>
#include <string_view>

namespace ostrel {

// Names of files that users picked, before they are stored or sent.
class StringSanitizer {
public:
    static bool HasPercentEncodedCharacters(std::string_view text);
    static bool HasUnsafeCharacters(std::string_view text);
    static bool HasReservedURLCharacters(std::string_view text);
    static bool HasUnvalidCharacters(std::string_view text);  // any of the three
    static bool IsStringSafe(std::string_view text);          // ASCII letters, digits, blanks, "_" and "."
    // Everything else becomes "_", one for each UTF-16 unit.
    static std::string Sanitize(std::string_view text);
};

}  // namespace ostrel
