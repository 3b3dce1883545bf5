#pragma once
#include <string>
#include <vector>

#include "configurator2d/artwork/layer_picture.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"
#include "refdata/colors/color_data.h"
#include "savedata/kit/patch_look.h"

namespace ostrel {

enum class FaceEnum { front = 0, back = 1 };

inline constexpr int kDefaultFont = 4;

inline bool IsTextKind(Enums::PatchTypeEnum kind) {
    using enum Enums::PatchTypeEnum;
    return kind == text || kind == numbers || kind == initials;
}

// Where a logo came from. Only plain pictures can be erased in.
struct LogoOrigin {
    bool isGeneratedFromVector = false, isGeneratedFromLogoLibrary = false;
    std::string vectorFileName, originalVectorFileName;
    std::vector<ColorData> suggestedColors;
    std::string logoID;  // in the library

    bool IsVector() const { return isGeneratedFromVector || isGeneratedFromLogoLibrary; }
};

// One area of a product, with the one layer that it can carry: a logo, or the sample of a name, number or initials.
struct AreaClass {
    using Kind = Enums::PatchTypeEnum;

    // --- the place
    std::string tag;  // its name, and that of its record
    FaceEnum face = FaceEnum::front;
    AreaType areaType = AreaType::Variant;
    bool isLocked = false;  // it shows, and can be deleted, but is not this user's to change
    bool logoEnabled = false, textEnabled = false, numbersEnabled = false, initialsEnabled = false;
    std::string areaAlign = "C";
    AreaQuad place;

    // --- the layer
    Kind lastEditedLogoType = Kind::NONE;
    LayerPicturePtr logoTexOriginal;  // as it was uploaded or loaded
    LayerPicturePtr logoTexModified;  // as it shows
    LayerPose pose;
    glm::quat planeLocalRot{1, 0, 0, 0};  // turns free areas only
    std::string logoFilename;
    LogoOrigin origin;
    int currentFontId = -1;
    std::string currentFontTextColorId = kDefaultTextColor, currentFontOutlineColorId = kDefaultOutlineColor;
    float textOutlineWidth = 0.2f, numbersOutlineWidth = 0.2f;
    std::string notes;

    bool IsFree() const { return areaType != AreaType::Variant; }
    bool Allows(Kind kind) const;
    // That kind, or the one that takes its place where the area does not allow it.
    Kind AllowedKind(Kind saved) const;
    bool HasContent() const { return logoTexModified != nullptr; }
    bool HasLogo() const { return HasContent() && lastEditedLogoType == Kind::logo; }
    bool HasText() const { return HasContent() && IsTextKind(lastEditedLogoType); }

    float Aspect() const { return AspectOf(place.areaSize); }
    glm::vec2 PositionInScreenshot() const { return ViewportPoint(place.centre); }
    engine::Box Marker() const { return MarkerBox(PositionInScreenshot(), place.areaSize); }
    AreaQuad Quad() const;  // as its layer is drawn

    void SetPicture(engine::Picture picture);
    void Clear();  // its kind stays
};

}  // namespace ostrel
