#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace ostrel {

// Sizes of patches and areas are texts in centimetres, with a comma or a point.
class PatchSizeUtils {
public:
    static std::string CheckAndCorrectFloatSeparator(std::string_view value);
    static std::optional<float> Parse(std::string_view size);
    static float OrZero(const std::optional<std::string>& size) { return Parse(size.value_or("")).value_or(0); }

    // What is kept of a typed size: above 0, with two decimals at most and a point; else nothing.
    static std::string FromTyped(std::string_view typed);
    static std::string ToShown(std::string_view size);  // with the user's decimal mark
};

}  // namespace ostrel
