#include "clubshop/rules/kit_patches.h"

#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/patch_tables.h"
#include "patches/rules/submitted_patches.h"

namespace ostrel {

void SortPatches(CSPatchList& patches) {
    std::ranges::stable_sort(patches, {},
                             [](const auto& patch) { return std::pair(patch->LogoType(), patch->LogoFP()); });
}

std::string NameOfLettering(Enums::PatchTypeEnum type) {
    if (type == Enums::PatchTypeEnum::text) return TextOf("NAME");
    return type == Enums::PatchTypeEnum::numbers ? TextOf("NUMBERS") : TextOf("INITIALS");
}

bool HasSubmitSnapshot(const SavedataKit& kit) {
    return kit.SerializedPatchDataOnSubmit && kit.SerializedPatchDataOnSubmit->patchStatusSet;
}

bool CSPatchEditedByLab(const SavedataKit& kit, const CSPatchData& patch) {
    const auto isSame = [&](const auto& entry) { return patch.IsEqualToSerializedCSPatchData_LabEditCheck(*entry); };
    return HasSubmitSnapshot(kit) &&
           (!IsPlacedAsSubmitted(patch) ||
            std::ranges::none_of(kit.SerializedPatchDataOnSubmit->allSerializedCSPatchData, isSame));
}

bool LacksMandatoryInfo(const OstrelUserData& user, const SavedataKit& kit, const CSPatchData& patch) {
    if (user.Type == OstrelUserData::UserType::Store) return !HasAllMandatoryInfoForStoreSubmit(patch, false);
    return user.Type == OstrelUserData::UserType::Lab && kit.WFStatus == WorkflowStatus::REVIEW &&
           !HasAllMandatoryInfoForLabApprove(patch, false);
}

bool IsListed(const OstrelUserData& user, const SavedataKit& kit, const CSPatchData& patch) {
    return LacksMandatoryInfo(user, kit, patch) || std::ranges::any_of(patch.GetPlaces(), [&](const PatchPlace& place) {
               return ClubShopRights::CanSeePatch(user, kit, place.area->areaType);
           });
}

int QuantityRule::Read(std::string_view typed) const {
    const int quantity = engine::IntOrZero(typed);
    return quantity <= 0 ? 0 : std::max(quantity, minimum);
}

QuantityRule GetQuantityRule(const OstrelUserData& user, const SavedataKit& kit, const PatchInfoSavedata& patch) {
    if (kit.WFStatus == WorkflowStatus::PUBLISHED ||
        patch.patchApplicationType == Enums::PatchApplicationTypeEnum::None ||
        patch.patchProcessingType == Enums::PatchProcessingTypeEnum::None)
        return {};
    QuantityRule rule;
    const auto* entry =
        GetPatchWorkflowEntry(kit.CSPatchWorkflow, patch.patchApplicationType, patch.patchProcessingType);
    if (entry && IsAsked(entry->minQuantityRequirement))
        rule = {true, IsMandatory(entry->minQuantityRequirement), entry->minQuantity, patch.dimension};
    if (IsLabWorkflow(kit.CSPatchWorkflow)) rule.isShown = rule.isMandatory = true;
    const bool isOwnDraft = user.Type == OstrelUserData::UserType::Store && kit.WFStatus == WorkflowStatus::DEFAULT;
    if (!isOwnDraft && patch.quantity > 0) rule.isShown = true;
    return rule;
}

void ForgetPiecesWithoutField(const OstrelUserData& sender, const CSPatchList& patches) {
    for (const auto& patch : patches)
        if (!GetQuantityRule(sender, *patch->OwnerKit(), *patch->PatchInfo()).isShown)
            patch->SetQuantityFromPatchInfo(0);
}

std::string DescribePieces(const OstrelUserData& user, const SavedataKit& kit, CSPatchList patches) {
    SortPatches(patches);
    std::erase_if(patches, [&](const auto& patch) { return !IsListed(user, kit, *patch); });
    if (std::ranges::none_of(patches, [](const auto& patch) { return patch->GetQuantity() > 0; })) return {};
    std::vector<std::string> rows;
    for (const auto& patch : patches) {
        const auto type = patch->LogoType();
        rows.push_back(std::to_string(patch->GetQuantity()) + "\u00A0×\u00A0" +
                       (IsLettering(type) ? NameOfLettering(type) : TextOf("AREATYPE_LOGO")));
    }
    return TextOf("CS_PATCHES_TO_BE_MADE", engine::Join(rows, ", "));
}

void FixPatchColorPaletteDeprecatedValues(const SavedataKit& kit, const CSPatchList& patches) {
    using enum Enums::PatchColorPalette;
    if (kit.WFStatus > WorkflowStatus::REVIEW) return;
    for (const auto& patch : patches) {
        const auto palette = patch->PatchInfo()->patchColorPalette;
        if (palette != PantoneC && palette != Madeira) continue;
        engine::Log("Deprecated patch palette replaced in kit " + kit.ID);
        for (const auto& record : patch->GetAllRelatedPatchInfoSavedataList()) record->patchColorPalette = OstrelColor;
    }
}

}  // namespace ostrel
