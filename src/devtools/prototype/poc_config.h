#pragma once
#include "engine/core/records/record.h"
#include "engine/gfx/texture.h"
#include "foundation/product_enums.h"

namespace ostrel {

struct POCTemplate {
    std::string templateName, productName;
    std::vector<std::string> maskFiles;  // below data/; an empty name leaves that mask out
    std::array<engine::Shared<engine::Texture>, 4> templateMasks;

    std::string Name() const { return productName + "_" + templateName; }
    bool HasMask() const;
    JSON_FIELDS(templateName, productName, maskFiles)
};

struct FontExportName {
    std::string exportName;
    std::string fontFamilyName;
    JSON_FIELDS(exportName, fontFamilyName)
};

// The colour properties of a model's older material, in the order of the bands of its gradient.
struct AreaRemapping {
    std::string modelName;  // in small letters
    std::vector<std::string> legacyParamNames;
    JSON_FIELDS(modelName, legacyParamNames)
};

// What is left of the prototype stage: data/tools/PocConfig.json.
struct PocConfig {
    static PocConfig& Self();  // read at the first call

    std::vector<POCTemplate> AllowedTemplates;
    std::vector<std::string> availableFonts;
    std::vector<FontExportName> fontExportNames;
    engine::Shared<engine::Texture> blackTexture;
    std::vector<std::string> AllowedProducts;
    std::vector<AreaRemapping> areaRemappings;
    JSON_FIELDS(AllowedTemplates, availableFonts, fontExportNames, AllowedProducts, areaRemappings)

    void OnEnable();  // a template with any mask gets black for those that it lacks
    const POCTemplate* GetTemplateByName(const std::string& name) const;
    bool IsTemplateAllowed(const std::string& name) const { return GetTemplateByName(name); }
    bool IsFontAvailable(const std::string& fontName) const;
    std::string GetFontExportName(const std::string& fontFamilyName) const;
};

}  // namespace ostrel
