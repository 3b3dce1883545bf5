#include "clubshop/rules/compatibility.h"

#include "clubshop/rules/kit_patches.h"
#include "clubshop/rules/workflow_kinds.h"
#include "foundation/text_catalog.h"
#include "patches/rules/cs_patch_data.h"
#include "patches/rules/patch_tables.h"
#include "patches/rules/patch_texts.h"
#include "savedata/kit/forbidden_areas.h"

namespace ostrel {

namespace {

// The colours in which the laboratory keeps letters and figures for club shops.
constexpr std::array<std::string_view, 6> kLabAvailableFontColorID{"01", "02", "03", "05", "07", "09"};

Enums::PatchProcessingTypeEnum ProcessingOfLettering(Enums::PatchTypeEnum type) {
    using enum Enums::PatchProcessingTypeEnum;
    if (type == Enums::PatchTypeEnum::text) return Name;
    return type == Enums::PatchTypeEnum::numbers ? Number : Initial;
}

bool OffersFont(Enums::CSPatchWorkflow workflow, Enums::PatchProcessingTypeEnum processing, int fontID) {
    return std::ranges::any_of(engine::AllMembers<Enums::PatchApplicationTypeEnum>(), [&](auto application) {
        const PatchWorkflowEntry* entry = GetPatchWorkflowEntry(workflow, application, processing);
        return entry && std::ranges::count(entry->AvailableFontID, static_cast<OstrelFontType>(fontID)) > 0;
    });
}

AreaIncompatibilityInfo ExamineLettering(const UniformAreaSaveData& area, Enums::CSPatchWorkflow workflow) {
    const bool isLab = IsLabWorkflow(workflow);
    const bool isLabColour = std::ranges::count(kLabAvailableFontColorID, area.fontColorId) > 0;
    return {.areaName = area.areaName,
            .fontId = area.fontId,
            .colorId = area.fontColorId,
            .areaType = area.logoType,
            .incompatibleFont = !OffersFont(workflow, ProcessingOfLettering(area.logoType), area.fontId),
            .incompatibleFontColor = isLab && area.areaType == AreaType::Variant && !isLabColour,
            .incompatibleNameCSLab = isLab && area.logoType == Enums::PatchTypeEnum::text};
}

}  // namespace

std::string AreaIncompatibilityInfo::Describe() const {
    if (needsLaboratory) return TextOf("NOCSHUB_IF_FREE_AREA_LAB_USED");
    if (incompatibleNameCSLab) return TextOf("INCOMPATIBILEMODAL_NAME_INCOMPATIBLE_CSLAB");
    const std::string type = NameOfLettering(areaType);
    if (incompatibleFontColor) return type + " - " + TextOf("COLOR") + ": " + colorId;
    return type + ": " + ClubShopFontName(fontId);
}

std::vector<ProductIncompatibilityInfo> FindIncompatibleProducts(const SavedataKit& kit) {
    std::vector<ProductIncompatibilityInfo> products;
    for (const auto& uniform : kit.GetAllUniforms()) {
        std::vector<AreaIncompatibilityInfo> areas;
        for (const auto& area : StandingPatches(kit, *uniform)) {
            if (area->areaType == AreaType::FreeAreaLab && IsHubWorkflow(kit.CSPatchWorkflow)) {
                areas.push_back({.areaName = area->areaName, .needsLaboratory = true});
                continue;
            }
            if (!IsLettering(area->logoType)) continue;
            const AreaIncompatibilityInfo found = ExamineLettering(*area, kit.CSPatchWorkflow);
            if (found.incompatibleFont || found.incompatibleFontColor || found.incompatibleNameCSLab)
                areas.push_back(found);
        }
        if (!areas.empty()) products.push_back({uniform, std::move(areas), kit.GetSubkitNameByUniformID(uniform->ID)});
    }
    return products;
}

bool AreFontCompatibleWithCSFlow(Enums::CSPatchWorkflow workflow, const SavedataKit& kit) {
    using enum Enums::PatchProcessingTypeEnum;
    for (const auto processing : {Name, Initial, Number})
        for (const int font : kit.GetAllKitFontType(processing))
            if (!OffersFont(workflow, processing, font)) return false;
    return true;
}

bool KitContainsFontIncompatibleCSLAB(const SavedataKit& kit, const std::vector<std::string>& colorIDs,
                                      const std::vector<int>& textAndNumberFontIDs,
                                      const std::vector<int>& initialsFontIDs) {
    const auto isIncompatible = [&](const auto& area) {
        if (!IsLettering(area->logoType)) return false;
        const auto& fonts = area->logoType == Enums::PatchTypeEnum::initials ? initialsFontIDs : textAndNumberFontIDs;
        return std::ranges::count(fonts, area->fontId) == 0 ||
               (area->areaType == AreaType::Variant && std::ranges::count(colorIDs, area->fontColorId) == 0);
    };
    return std::ranges::any_of(StandingPatches(kit), isIncompatible);
}

std::vector<int> GetInitialsAvailableFontIDs(Enums::CSPatchWorkflow workflow) {
    constexpr int kAthletic = static_cast<int>(OstrelFontType::ATHLETIC),
                  kLibel = static_cast<int>(OstrelFontType::LIBEL);
    return GoesThroughLaboratory(workflow) ? std::vector{kLibel} : std::vector{kAthletic, kLibel};
}

}  // namespace ostrel
