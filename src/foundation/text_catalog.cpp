#include "foundation/text_catalog.h"

namespace ostrel {

// In one pass: a value may itself hold what looks like a place.
std::string FillPlaces(std::string_view text, std::initializer_list<engine::FormatArgument> values) {
    constexpr std::string_view kPlace = "$$$";
    if (text.find(kPlace) == text.npos || values.size() == 0) return engine::FormatList(text, values);
    std::string filled;
    for (size_t at = text.find(kPlace); at != text.npos; at = text.find(kPlace)) {
        filled += text.substr(0, at);
        text.remove_prefix(at + kPlace.size());
        const bool isNumbered = !text.empty() && text[0] >= '1' && text[0] - '0' <= std::ssize(values);
        filled += values.begin()[isNumbered ? text[0] - '1' : 0].Text();
        if (isNumbered) text.remove_prefix(1);
    }
    return filled.append(text);
}

}  // namespace ostrel
