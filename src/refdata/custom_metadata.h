#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"
#include "refdata/camera_positions.h"

namespace ostrel {

// A part of a 3D product that has one colour.
struct CustomMetadata_AreaColore {
    std::string Name;  // holds "NonConfigurabile" when the user cannot colour it
    ostrel::TextileType TextileType = TextileType::UNDEFINED;
    bool IsConfigurable = false;
    std::string DefaultColorID;
    std::string ColorPaletteID;
    CameraPositionEnum Camera = CameraPositionEnum::SHIRT_DEFAULT;
    Enums::AreaColoreCategory Category = Enums::AreaColoreCategory::NONE;

    JSON_FIELDS(Name, TextileType, IsConfigurable, DefaultColorID, ColorPaletteID, Camera, Category)
};

// A decorative element that can be shown, hidden and coloured.
struct CustomMetadata_Hero {
    NAMED_MEMBER_ENUM(HeroGroup, BACK = 0, FRONT = 1, SLEEVE = 2, FRONT_LEFT = 3, FRONT_RIGHT = 4, BACK_LEFT = 5,
                      BACK_RIGHT = 6, SIDES = 7)

    std::string Name;
    glm::vec2 Position{0, 0};
    glm::vec2 Size{0, 0};
    std::string DefaultColorID;
    std::string ColorPaletteID;
    CameraPositionEnum Camera = CameraPositionEnum::SHIRT_DEFAULT;
    bool DefaultActive = false;
    bool Togglable = false;
    bool Exclusive = false;    // of a group's exclusive heroes at most one is shown
    bool ShareColors = false;  // a group's sharing heroes carry the same colours
    HeroGroup Group = HeroGroup::BACK;

    JSON_FIELDS(Name, Position, Size, DefaultColorID, ColorPaletteID, Camera, DefaultActive, Togglable, Exclusive,
                ShareColors, Group)
};

struct CustomMetadata_Template {
    std::string ID;
    int NumberOfColors = 0;
    std::vector<std::string> DefaultColors;
    std::vector<std::shared_ptr<CustomMetadata_Hero>> HeroOverrides;  // replace the default heroes of their groups
    bool FrontBackWarning = false;
    Enums::TemplateCategory Category = Enums::TemplateCategory::NONE;
    std::string textureMD5;
    glm::vec2 TemplateCenterPositionInIllustrator{0, 0};
    glm::vec2 TemplateSizeInIllustrator{0, 0};

    CustomMetadata_Template() = default;
    explicit CustomMetadata_Template(std::string id) : ID(std::move(id)), Category(Enums::TemplateCategory::SOLID) {}

    JSON_FIELDS(ID, NumberOfColors, DefaultColors, HeroOverrides, FrontBackWarning, Category, textureMD5,
                TemplateCenterPositionInIllustrator, TemplateSizeInIllustrator)
};

// A place for logos, names, numbers or initials.
struct CustomMetadata_AreaPatch {
    std::string Name;
    glm::vec2 Position{0, 0};  // normalised to the paper pattern, as is the size
    glm::vec2 Size{0, 0};
    glm::vec2 SizeMM{0, 0};
    Enums::PatchTypeEnum PatchType = Enums::PatchTypeEnum::logo;
    int NumberOfSupportedPatches = 0;
    OstrelFontType DefaultFont = OstrelFontType::CENTURY;
    std::vector<OstrelFontType> AvailableFonts;
    CameraPositionEnum Camera = CameraPositionEnum::SHIRT_DEFAULT;
    Enums::PatchAlignment PatchAlignment = Enums::PatchAlignment::NONE;

    JSON_FIELDS(Name, Position, Size, SizeMM, PatchType, NumberOfSupportedPatches, DefaultFont, AvailableFonts, Camera,
                PatchAlignment)
};

// One configurable 3D product. Read-only at run time.
struct CustomMetadata {
    std::string productID;
    std::string illustratorMD5;  // of the drawing-program export it was built from
    std::string meshMD5;
    OstrelSport sportID = OstrelSport::NONE;
    CustomProductType productType = CustomProductType::NONE;
    OstrelGender productGender = OstrelGender::M;
    std::string productName;
    std::string productDisplayName;
    int productDisplayOrder = 0;
    ScreenshotType screenshottype = ScreenshotType::SHIRTNORMAL;
    DesignRules designLimit = DesignRules::NONE;
    int maxLogos = 0;
    glm::vec2 cartamodelloSizeMM{0, 0};  // the paper pattern: the frame of all normalised positions and sizes
    std::vector<std::shared_ptr<CustomMetadata_Hero>> DefaultHeroesData;
    std::vector<std::shared_ptr<CustomMetadata_AreaColore>> AreeColore;
    std::vector<std::shared_ptr<CustomMetadata_Template>> Templates;
    std::string defaultTemplateID;
    std::vector<std::shared_ptr<CustomMetadata_AreaPatch>> AreePatch;
    std::string fitting;  // keys of the product-text catalog, as are the next four
    std::string material;
    std::string fabric;
    std::string neck;
    std::string size;

    // Of every stored field. Saves keep it, to notice that the description changed.
    std::string GetMD5() const;

    JSON_FIELDS(productID, illustratorMD5, meshMD5, sportID, productType, productGender, productName,
                productDisplayName, productDisplayOrder, screenshottype, designLimit, maxLogos, cartamodelloSizeMM,
                DefaultHeroesData, AreeColore, Templates, defaultTemplateID, AreePatch, fitting, material, fabric, neck,
                size)
};

}  // namespace ostrel
