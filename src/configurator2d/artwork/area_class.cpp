#include "configurator2d/artwork/area_class.h"

namespace ostrel {

bool AreaClass::Allows(Kind kind) const {
    return (kind == Kind::logo && logoEnabled) || (kind == Kind::text && textEnabled) ||
           (kind == Kind::numbers && numbersEnabled) || (kind == Kind::initials && initialsEnabled);
}

AreaClass::Kind AreaClass::AllowedKind(Kind saved) const {
    using enum Enums::PatchTypeEnum;
    const auto firstAllowed = [&](std::initializer_list<Kind> kinds) {
        const auto found = std::ranges::find_if(kinds, [&](Kind kind) { return Allows(kind); });
        return found == kinds.end() ? saved : *found;
    };
    if (saved == NONE) return firstAllowed({initials, numbers, text, logo});
    return firstAllowed({saved, text, numbers, initials, logo});
}

AreaQuad AreaClass::Quad() const {
    AreaQuad quad = place;
    if (IsFree()) quad.rotation = planeLocalRot;
    if (IsTextKind(lastEditedLogoType)) quad.centre.z = kTextDepth;
    return quad;
}

void AreaClass::SetPicture(engine::Picture picture) {
    logoTexOriginal = logoTexModified = std::make_shared<const LayerPicture>(std::move(picture));
}

void AreaClass::Clear() {
    logoTexOriginal = logoTexModified = nullptr;
    pose = {{0, 0, 0}, {1, 1, 1}};
    planeLocalRot = {1, 0, 0, 0};
    logoFilename.clear();
    origin = {};
    currentFontId = -1;
    notes.clear();
}

}  // namespace ostrel
