#include "clubshop/rules/publishing/registered_clubs.h"

#include "clubshop/rules/workflow_kinds.h"

namespace ostrel {

bool HasTargetClub(const SavedataKit& kit) {
    return kit.CSTargetClubInfo && !kit.CSTargetClubInfo->club_id.empty();
}

const InfoClubZaruvev* FindTargetClub(const SavedataKit& kit, const RegisteredClubs& clubs) {
    if (!HasTargetClub(kit)) return nullptr;
    const auto found = std::ranges::find(clubs, kit.CSTargetClubInfo->club_id, &InfoClubZaruvev::club_id);
    return found == clubs.end() ? nullptr : &*found;
}

RegisteredClubs GetClubsToPublishFor(const SavedataKit& kit, const RegisteredClubs& clubs) {
    RegisteredClubs offered;
    if (!EndsInClubShop(kit.CSPatchWorkflow)) return offered;
    const std::string_view throughLaboratory = IsLabWorkflow(kit.CSPatchWorkflow) ? "1" : "0";
    for (const InfoClubZaruvev& club : clubs)
        if (club.shop_name == kit.OwnerID && club.lab_ostrel == throughLaboratory) offered.push_back(club);
    return offered;
}

bool IsClubFixed(const SavedataKit& kit) {
    return HasTargetClub(kit) && (kit.IsRevision() || kit.WFStatus == WorkflowStatus::PATCHES_AVAILABLE);
}

std::optional<bool> IsTargetClubVisible(const SavedataKit& kit, const RegisteredClubs& clubs) {
    const InfoClubZaruvev* club = FindTargetClub(kit, clubs);
    if (!club) return std::nullopt;
    return club->is_visible != "0";
}

std::optional<bool> IsListedAsPublished(const SavedataKit& kit, const RegisteredClubs& clubs) {
    const InfoClubZaruvev* club = FindTargetClub(kit, clubs);
    if (!club) return std::nullopt;
    const auto entry = std::ranges::find(club->brochure, kit.ID, &ClubBrochureInfo::id);
    return entry != club->brochure.end() && entry->status == 1;
}

}  // namespace ostrel
