#include "patches/rules/patch_size_utils.h"

#include <cmath>

#include "engine/core/text/culture.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

std::string PatchSizeUtils::CheckAndCorrectFloatSeparator(std::string_view value) {
    return engine::Replace(value, ",", ".");
}

std::optional<float> PatchSizeUtils::Parse(std::string_view size) {
    const auto value = engine::ParseFloat(CheckAndCorrectFloatSeparator(size));
    return value && std::isfinite(*value) ? value : std::nullopt;
}

std::string PatchSizeUtils::FromTyped(std::string_view typed) {
    const float value = engine::RoundHalfEven(Parse(engine::Replace(typed, "-", "")).value_or(0), 2);
    return value > 0 ? engine::ToText(value) : std::string();
}

std::string PatchSizeUtils::ToShown(std::string_view size) {
    return engine::Replace(CheckAndCorrectFloatSeparator(size), ".",
                           std::string(1, engine::Culture::Current().DecimalMark()));
}

}  // namespace ostrel
