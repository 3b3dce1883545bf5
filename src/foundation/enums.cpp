#include "foundation/enums.h"

#include "engine/core/log.h"

namespace ostrel::Enums {

PatchTypeEnum PatchTextToType(PatchTextTypeEnum kind) {
    switch (kind) {
        case PatchTextTypeEnum::None:
            return PatchTypeEnum::NONE;
        case PatchTextTypeEnum::Name:
            return PatchTypeEnum::text;
        case PatchTextTypeEnum::Numbers:
            return PatchTypeEnum::numbers;
        case PatchTextTypeEnum::Initials:
            return PatchTypeEnum::initials;
    }
    engine::LogError("PatchTextType conversion is not supported");
    return PatchTypeEnum::NONE;
}

}  // namespace ostrel::Enums
