#pragma once
#include "configurator3d/core/logo_manager_records.h"
#include "devtools/authoring/illustrator_export.h"
#include "foundation/singleton.h"
#include "refdata/products3d/custom_metadata_manager.h"

namespace ostrel {

// data/tools/Authoring.json
struct AuthoringSettings {
    struct ColorEntry {
        std::string name, id;
        JSON_FIELDS(name, id)
    };
    struct PatchLogoEntry {
        std::string fileName;
        Enums::PatchTypeEnum patchType = Enums::PatchTypeEnum::logo;
        glm::vec2 position{0}, scale{1};
        std::string filePath;
        JSON_FIELDS(fileName, patchType, position, scale, filePath)
    };
    struct PatchTextEntry {
        std::string fileName;
        Enums::PatchTypeEnum patchType = Enums::PatchTypeEnum::text;
        std::string text;
        OstrelFontType font = OstrelFontType::CENTURY;
        engine::Colour textColor, outlineColor;
        float outlineSize = 0;
        bool isName = false;
        int fontSize = 0;
        JSON_FIELDS(fileName, patchType, text, font, textColor, outlineColor, outlineSize, isName, fontSize)
    };
    struct AreaColoreAutoCategoryByNameEntry {
        Enums::AreaColoreCategory category = Enums::AreaColoreCategory::NONE;
        std::vector<std::string> targetNames;  // what the names of its areas begin with
        JSON_FIELDS(category, targetNames)
    };

    std::vector<ColorEntry> dbg_colors;
    std::vector<PatchLogoEntry> dbg_patchLogoEntries;
    std::vector<PatchTextEntry> dbg_patchTextEntries;
    std::vector<AreaColoreAutoCategoryByNameEntry> areaColoreAutoCategoryByNameEntries;
    std::vector<OstrelFontType> defaultAvailableFonts;
    JSON_FIELDS(dbg_colors, dbg_patchLogoEntries, dbg_patchTextEntries, areaColoreAutoCategoryByNameEntries,
                defaultAvailableFonts)
};

// Rebuilds the descriptions of the 3D products from the exports of their drawings, and sets defaults on all of them.
// It works on a copy of the catalog, which stands in for the real one until the scene ends; nothing is written.
class CustomMetadataEditorManager : public Singleton<CustomMetadataEditorManager>, public AuthoringSettings {
public:
    struct CustomMetaEditorPairing {
        std::shared_ptr<CustomMetadata> metadataSO;
        std::string fromIllustratorMetaJSON;
    };
    std::vector<CustomMetaEditorPairing> metadataBuildPairing;

    CustomIllustratorExporterData ShirtPocExportData, ShortsPocExportData;
    std::vector<LogManLogo> Shirt_PocLogos, Shorts_PocLogos;
    std::vector<LogManText> Shirt_PocTexts, Shorts_PocTexts;

    CustomMetadataEditorManager() { _dontDestryOnLoad = false; }

    void UpdateCustomMetadataFromIllustrator();  // stops at an export that cannot be read
    void SetAreaColoreAutomaticCategoryByName();
    void DBG_SetHeroGroupAutomaticByName();
    void SetDefaultAvailableFonts(CustomMetadata& description) const;

    void SetDefaultColor_01_ToAllAreeColore();
    void SetColorPalette05ToAllAreeColore();
    void SetDefaultColor_09_ToAllHeroes();
    void SetColorPalette05ToAllHeroes();
    void SetDefaultTextileToAllAreeColore();

    std::shared_ptr<CustomMetadata> GetMetadataSO(const std::string& productID) const;  // else the first one

    // Descriptions are stored by the content pipeline, which this program does not reach.
    void SaveCustomMetadata(CustomProductType) {}
    void SelectMetadataAsset(const std::string&) {}
    void DBG_FindAllCustomMetaPairingsInProject() {}

    void OnStart() override;
    void OnDestroy() override;

private:
    void TakeCatalog();
    void SetCategories(CustomMetadata& description) const;
    void ChangeAllAreas(const std::string& logLine, const std::function<void(CustomMetadata_AreaColore&)>& change);
    void ChangeAllHeroes(const std::string& logLine, const std::function<void(CustomMetadata_Hero&)>& change);

    CustomProductsCatalogPtr m_realCatalog;
};

}  // namespace ostrel
