#pragma once
#include <optional>

#include "foundation/product_enums.h"

namespace ostrel {

// Whose picture it is; NONE: of the complete uniform.
inline std::optional<CustomProductType> ProductOf(ScreenshotType type) {
    using enum ScreenshotType;
    switch (type) {
        case SHIRTNORMAL:
        case SHIRTMEDIUM:
        case SHIRTTOP:
        case SHIRTLONG:
        case SHIRTVERYLONG:
            return CustomProductType::SHIRT;
        case SHORTSNORMAL:
        case SHORTSMEDIUM:
        case SHORTSTOP:
        case SHORTSLONG:
            return CustomProductType::SHORTS;
        case SOCKSNORMAL:
            return CustomProductType::SOCKS;
        case COMPLETE:
        case COMPLETE_TOP:
        case COMPLETE_BOTTOM:
            return CustomProductType::NONE;
    }
    return std::nullopt;
}

}  // namespace ostrel
