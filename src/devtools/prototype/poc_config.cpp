#include "devtools/prototype/poc_config.h"

#include "devtools/parts/tool_data.h"
#include "devtools/parts/tool_parts.h"
#include "engine/core/text/text.h"

namespace ostrel {

bool POCTemplate::HasMask() const {
    return std::ranges::any_of(templateMasks, [](const auto& mask) { return bool(mask); });
}

PocConfig& PocConfig::Self() {
    static PocConfig config = [] {
        PocConfig read;
        ReadToolData("PocConfig", read);
        read.blackTexture = engine::MakeShared<engine::Texture>(engine::Picture(1, 1, engine::ToPixel(engine::kBlack)));
        for (POCTemplate& design : read.AllowedTemplates)
            for (size_t i = 0; i < std::min(design.maskFiles.size(), design.templateMasks.size()); ++i)
                if (!design.maskFiles[i].empty()) design.templateMasks[i] = ShippedTexture(design.maskFiles[i]);
        read.OnEnable();
        return read;
    }();
    return config;
}

void PocConfig::OnEnable() {
    for (POCTemplate& design : AllowedTemplates) {
        if (!design.HasMask()) continue;
        for (auto& mask : design.templateMasks)
            if (!mask) mask = blackTexture;
    }
}

const POCTemplate* PocConfig::GetTemplateByName(const std::string& name) const {
    for (const POCTemplate& design : AllowedTemplates)
        if (engine::EqualIgnoringCase(design.Name(), name)) return &design;
    return nullptr;
}

bool PocConfig::IsFontAvailable(const std::string& fontName) const {
    return std::ranges::any_of(availableFonts,
                               [&](const auto& font) { return engine::EqualIgnoringCase(font, fontName); });
}

std::string PocConfig::GetFontExportName(const std::string& fontFamilyName) const {
    const auto found = std::ranges::find(fontExportNames, fontFamilyName, &FontExportName::fontFamilyName);
    if (found != fontExportNames.end()) return found->exportName;
    engine::LogError("Font " + fontFamilyName + " not found - return AgencyFB-Bold instead");
    return "AgencyFB-Bold";
}

}  // namespace ostrel
