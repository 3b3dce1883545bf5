#include "devtools/authoring/drawing_import.h"

#include <algorithm>
#include <array>

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using engine::Contains;
using engine::Format;
using engine::LogError;
using engine::ToUpper;
using PatchType = Enums::PatchTypeEnum;

constexpr const char* kNoCode = "The name has no code";
// Designs that run the other way on the back.
constexpr std::array FrontBackWarningTemplates{"SASH"};

std::optional<std::string> CodeOf(const std::string& name) {
    const std::vector<std::string> parts = engine::Split(ToUpper(name), "_");
    return parts.size() > 1 ? std::optional(parts[1]) : std::nullopt;
}

bool IsNumberArea(const std::string& name) {
    return Contains(ToUpper(name), "NUMERO");
}

bool IsNameArea(const std::string& name) {
    return Contains(ToUpper(name), "NOME");
}

std::vector<CustomMetadata::HeroMeta> HeroesNamed(const std::string& word, const CustomMetaFromIllustrator& drawing) {
    std::vector<CustomMetadata::HeroMeta> heroes;
    for (const HeroMetaFromIllustrator& drawn : drawing.heroes) {
        if (!Contains(ToUpper(drawn.heroName), ToUpper(word))) continue;
        CustomMetadata_Hero& hero = *heroes.emplace_back(std::make_shared<CustomMetadata_Hero>());
        hero.Name = drawn.heroName;
        hero.Position = drawn.position;
        hero.Size = drawn.size;
        hero.DefaultActive = true;
        hero.DefaultColorID = "09";
        hero.ColorPaletteID = "05";
    }
    return heroes;
}

void InitDefaultHeroData(CustomMetadata& description, const CustomMetaFromIllustrator& drawing) {
    const auto earlier = std::exchange(description.DefaultHeroesData, HeroesNamed("DEFAULT", drawing));
    for (const auto& hero : description.DefaultHeroesData)
        for (const auto& before : earlier) {
            if (!engine::EqualIgnoringCase(before->Name, hero->Name)) continue;
            hero->DefaultActive = before->DefaultActive;
            hero->DefaultColorID = before->DefaultColorID;
            hero->ColorPaletteID = before->ColorPaletteID;
            hero->Camera = before->Camera;
        }
}

void InitAreeColoreFromIllustrator(CustomMetadata& description, const CustomMetaFromIllustrator& drawing) {
    for (const auto& [name] : drawing.areeColore) {
        auto area = description.GetAreaColoreMeta(name);
        if (!area) {
            area = description.AreeColore.emplace_back(std::make_shared<CustomMetadata_AreaColore>());
            area->Name = name;
            area->DefaultColorID = "01";
            area->ColorPaletteID = "05";
        }
        area->SetIsConfigurable(!Contains(name, "NonConfigurabile"));
    }
    std::erase_if(description.AreeColore, [&](const auto& area) {
        return std::ranges::count(drawing.areeColore, area->Name, &AreaColoreMetaFromIllustrator::areaColoreName) == 0;
    });
}

Enums::TemplateCategory CategoryOf(const TemplateMetaFromIllustrator& drawn) {
    const auto category = Enums::TemplateCategory(drawn.categoryValue);
    if (std::ranges::count(engine::AllMembers<Enums::TemplateCategory>(), category) > 0) return category;
    LogError(Format("Error during parsing of Template \"{0}\" Category Value : {1} cannot be parsed", drawn.templateID,
                    drawn.categoryValue));
    return Enums::TemplateCategory::NONE;
}

std::vector<std::string> DefaultColorsOf(const TemplateMetaFromIllustrator& drawn) {
    std::vector<std::string> colors{"02", "03", "04", "05", "06"};
    const int known = int(colors.size());
    for (int slot = known; slot < drawn.numberOfColors; ++slot)
        LogError(Format("Il template {0} ha più colori di quanti dovrebbero essere possibili: {1} > {2}. {3}",
                        drawn.templateID, drawn.numberOfColors, known, "There is no default colour for it"));
    colors.resize(std::max(drawn.numberOfColors, 0), "09");
    return colors;
}

void ChooseDefaultTemplate(CustomMetadata& description) {
    if (description.Templates.empty())
        return LogError("ERROR: " + description.productID +
                        " does not contain any template. Each product must containt AT LEAST one template");
    std::string& chosen = description.defaultTemplateID;
    const std::string& first = description.Templates.front()->ID;
    if (!chosen.empty() && description.GetTemplateMeta(chosen)) return;
    if (!chosen.empty())
        engine::LogWarning(
            Format("WARNING: {0} default template ID was \"{1}\" but it is not longer available for "
                   "this product. Default TemplateID is now set to: \"{2}\"",
                   description.productID, chosen, first));
    chosen = first;
}

void InitTemplateFromIllustrator(CustomMetadata& description, const CustomMetaFromIllustrator& drawing) {
    const CustomProductType type = description.productType;
    if (type == CustomProductType::NONE)
        LogError(drawing.productID + " product type is set to NONE. Following actions may fail");
    description.Templates.clear();
    if (type == CustomProductType::SHIRT || type == CustomProductType::SHORTS)
        description.Templates.push_back(std::make_shared<CustomMetadata_Template>("SOLID"));
    for (const TemplateMetaFromIllustrator& drawn : drawing.templates) {
        auto& design = *description.Templates.emplace_back(std::make_shared<CustomMetadata_Template>(drawn.templateID));
        design.NumberOfColors = drawn.numberOfColors;
        design.Category = CategoryOf(drawn);
        design.TemplateCenterPositionInIllustrator = drawn.position;
        design.TemplateSizeInIllustrator = drawn.size;
        design.DefaultColors = DefaultColorsOf(drawn);
        design.HeroOverrides = HeroesNamed(drawn.templateID, drawing);
        design.FrontBackWarning = std::ranges::count(FrontBackWarningTemplates, drawn.templateID) > 0;
    }
    ChooseDefaultTemplate(description);
}

void SetDataFromIllustratorMeta(CustomMetadata_AreaPatch& area, const AreaPatchMetaFromIllustrator& drawn,
                                const CustomMetaFromIllustrator& drawing) {
    area.Name = drawn.GetAreaName();
    area.Position = drawn.position;
    area.Size = drawn.size;
    area.PatchType = GetTypeFromName(drawn.areaPatchName);
    const bool isLettered = area.PatchType != PatchType::NONE && area.PatchType != PatchType::logo;
    area.PatchAlignment = isLettered ? GetPatchAlignmentFromName(drawn.areaPatchName) : Enums::PatchAlignment::NONE;
    area.NumberOfSupportedPatches = GetSupportedLogoNumberFromName(drawn.areaPatchName);
    area.SizeMM = area.Size * drawing.cartamodelloSizeMM;
}

void InitPatchAreasFromIllustrator(CustomMetadata& description, const CustomMetaFromIllustrator& drawing) {
    std::erase_if(description.AreePatch, [&](const auto& area) { return !drawing.GetAreaPatch(area->Name); });
    for (const AreaPatchMetaFromIllustrator& drawn : drawing.areePatch) {
        auto area = description.GetAreaPatchMeta(drawn.GetAreaName());
        if (!area) area = description.AreePatch.emplace_back(std::make_shared<CustomMetadata_AreaPatch>());
        SetDataFromIllustratorMeta(*area, drawn, drawing);
    }
}

}  // namespace

void CompileFromIllustratorMeta(CustomMetadata& description, const CustomMetaFromIllustrator& drawing) {
    description.productID = drawing.productID;
    description.illustratorMD5 = drawing.illustratorMD5;
    description.cartamodelloSizeMM = drawing.cartamodelloSizeMM;
    InitDefaultHeroData(description, drawing);
    InitAreeColoreFromIllustrator(description, drawing);
    InitTemplateFromIllustrator(description, drawing);
    InitPatchAreasFromIllustrator(description, drawing);
    engine::Log("<color=orange>" + drawing.productID + "</color> updated from Illustrator Metadata # " +
                drawing.illustratorMD5);
}

PatchType GetTypeFromName(const std::string& name) {
    if (IsNumberArea(name)) return PatchType::numbers;
    if (IsNameArea(name)) return PatchType::text;
    const auto code = CodeOf(name);
    if (code && Contains(*code, "L")) return PatchType::logo;
    if (code && Contains(*code, "N")) return PatchType::numbers;
    if (code && Contains(*code, "T")) return PatchType::text;
    LogError(code ? "Patch Type not supported: " + name : Format("{0} - Patch Type not supported: {1}", kNoCode, name));
    return PatchType::NONE;
}

Enums::PatchAlignment GetPatchAlignmentFromName(const std::string& name) {
    using enum Enums::PatchAlignment;
    const auto code = CodeOf(name);
    if (!code) engine::Log(std::string("Caught Exception - PatchAlignment set NONE. ") + kNoCode);
    return code == "L" ? LEFT : code == "C" ? CENTER : code == "R" ? RIGHT : NONE;
}

int GetSupportedLogoNumberFromName(const std::string& name) {
    if (IsNumberArea(name) || IsNameArea(name)) return 1;
    static const engine::Pattern digits(R"(\d+)");
    const auto code = CodeOf(name);
    const auto found = digits.Find(code.value_or(""));
    if (const auto number = found ? engine::ParseInt(found->groups[0]) : std::nullopt) return *number;
    LogError(code ? "Error Parsing " + name + " - Invalid Number of supported Patches" : kNoCode);
    return 0;
}

}  // namespace ostrel
