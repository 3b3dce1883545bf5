#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"
#include "refdata/products3d/camera_positions.h"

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

    void SetIsConfigurable(bool configurable) { IsConfigurable = configurable; }
    void SetCategory(Enums::AreaColoreCategory category) { Category = category; }
    std::string GetCataloguedName() const;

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

    std::string GetHeroNameWithoutHERO_TemplateID() const;  // "HERO_T12_Stripe": "stripe"
    std::string GetCataloguedName() const;
    std::string GetHeroGroupCatalog() const;  // the group's name
    HeroGroup GetHeroGroupByGroup() const { return Group; }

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

    CustomLogoPosition ConvertCameraPositionInPatchPosition() const;  // the side of the garment

    JSON_FIELDS(Name, Position, Size, SizeMM, PatchType, NumberOfSupportedPatches, DefaultFont, AvailableFonts, Camera,
                PatchAlignment)
};

// What product sheets say in words. All are keys of the product-text catalog but the name.
class CustomProductTechnicalInfoMetadata {
public:
    CustomProductTechnicalInfoMetadata() = default;
    CustomProductTechnicalInfoMetadata(std::string fitting, std::string material, std::string fabric, std::string neck,
                                       std::string size, std::string name)
        : m_fitting(std::move(fitting)),
          m_material(std::move(material)),
          m_fabric(std::move(fabric)),
          m_neck(std::move(neck)),
          m_size(std::move(size)),
          m_name(std::move(name)) {}
    const std::string& GetFittingText() const { return m_fitting; }
    const std::string& GetMaterialText() const { return m_material; }
    const std::string& GetFabricText() const { return m_fabric; }
    const std::string& GetNeckText() const { return m_neck; }
    const std::string& GetSizeText() const { return m_size; }
    const std::string& GetName() const { return m_name; }

private:
    std::string m_fitting, m_material, m_fabric, m_neck, m_size, m_name;
};

struct OstrelTemplateDescriptor;

// One configurable 3D product. Read-only at run time: look-ups give its own parts, the first with that name, or none.
struct CustomMetadata {
    using AreaColoreMeta = std::shared_ptr<CustomMetadata_AreaColore>;
    using HeroMeta = std::shared_ptr<CustomMetadata_Hero>;
    using TemplateMeta = std::shared_ptr<CustomMetadata_Template>;
    using AreaPatchMeta = std::shared_ptr<CustomMetadata_AreaPatch>;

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

    const std::string& ProductID() const { return productID; }
    const std::string& IllustratorMD5() const { return illustratorMD5; }
    const std::string& MeshMD5() const { return meshMD5; }
    OstrelSport SportID() const { return sportID; }
    CustomProductType ProductType() const { return productType; }
    OstrelGender Gender() const { return productGender; }
    const std::string& ProductName() const { return productName; }
    const std::string& ProductDisplayName() const { return productDisplayName; }
    int ProductDisplayOrder() const { return productDisplayOrder; }
    ScreenshotType Screenshottype() const { return screenshottype; }
    DesignRules DesignLimit() const { return designLimit; }
    int MaxLogos() const { return maxLogos; }
    glm::vec2 CartamodelloSizeMM() const { return cartamodelloSizeMM; }
    const std::string& DefaultTemplateID() const { return defaultTemplateID; }

    AreaColoreMeta GetAreaColoreMeta(const std::string& areaName) const;
    TemplateMeta GetTemplateMeta(const std::string& templateID) const;
    AreaPatchMeta GetAreaPatchMeta(const std::string& areaName) const;
    const std::vector<AreaPatchMeta>& GetAllAreePatch() const { return AreePatch; }
    std::vector<AreaPatchMeta> GetAllAreePatch(Enums::PatchTypeEnum type) const;
    const std::vector<TemplateMeta>& GetAllTemplatesMeta() const { return Templates; }
    HeroMeta GetHeroMetadata(const std::string& heroName) const;  // logs a missing one
    // Those in force while a template is applied: its own take the place of the default ones of their group.
    std::vector<HeroMeta> GetHeroesMeta(const std::string& templateID) const;
    std::vector<HeroMeta> GetAllHeroesMeta() const;  // of all templates
    CustomProductTechnicalInfoMetadata GetProductTechnicalInfoData() const;

    // Of every stored field. Saves keep it, to notice that the description changed.
    std::string GetMD5() const;

    // --- authoring
    void SetMeshMD5(const std::string& digest);
    void UpdateTemplatesFromTemplateDescriptor(const OstrelTemplateDescriptor& row);

    JSON_FIELDS(productID, illustratorMD5, meshMD5, sportID, productType, productGender, productName,
                productDisplayName, productDisplayOrder, screenshottype, designLimit, maxLogos, cartamodelloSizeMM,
                DefaultHeroesData, AreeColore, Templates, defaultTemplateID, AreePatch, fitting, material, fabric, neck,
                size)
};

}  // namespace ostrel
