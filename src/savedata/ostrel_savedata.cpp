#include "savedata/ostrel_savedata.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/text.h"
#include "savedata/base/find_by_id.h"
#include "savedata/services.h"

JSON_INSTANTIATE_SHARED(ostrel::OstrelSavedata)

namespace ostrel {
namespace {

using Teams = std::vector<std::shared_ptr<SavedataTeam>>;

// The first thing that `find` gives for a team.
template <class Find>
auto FirstOf(const Teams& teams, const Find& find) -> decltype(find(*teams.front())) {
    for (const auto& team : teams)
        if (auto found = find(*team)) return found;
    return nullptr;
}

template <class Predicate>
std::shared_ptr<SavedataTeam> FirstTeam(const Teams& teams, const Predicate& predicate) {
    const auto found = std::ranges::find_if(teams, [&](const auto& team) { return predicate(*team); });
    return found == teams.end() ? nullptr : *found;
}

std::shared_ptr<PreviewSaveData> FindPreview(const std::vector<std::shared_ptr<PreviewSaveData>>& previews,
                                             const std::string& id) {
    for (const auto& preview : previews)
        if (preview->SaveID == id) return preview;
    return nullptr;
}

template <class List, class More>
void Append(List& list, const More& more) {
    list.insert(list.end(), more.begin(), more.end());
}

template <class Save>
void SortByID(std::vector<std::shared_ptr<Save>>& saves) {
    const engine::Culture& culture = engine::Culture::Current();
    std::ranges::sort(saves, [&](const auto& a, const auto& b) { return culture.Less(a->ID, b->ID); });
}

void RefreshPreviews(const SavedataTeam& team) {
    if (auto* cloud = ICloudSync::Find()) cloud->FillTeamWithRelatedPreviewSaveData(team.ID);
}

}  // namespace

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamByID(const std::string& id) const {
    return FindByID(GetAllTeams(), id);
}

std::shared_ptr<SavedataKit> OstrelSavedata::GetKitByID(const std::string& id) const {
    return FirstOf(GetAllTeams(), [&](const SavedataTeam& team) { return team.GetKitByID(id); });
}

std::shared_ptr<SavedataCustomBundle> OstrelSavedata::GetCustomBundleByID(const std::string& id) const {
    return FirstOf(GetAllTeams(), [&](const SavedataTeam& team) { return team.GetCustomBundleByID(id); });
}

std::shared_ptr<SavedataSetup_Legacy> OstrelSavedata::GetSetupByID(const std::string& id) const {
    return FirstOf(GetAllTeams(), [&](const SavedataTeam& team) { return FindByID(team.Setups, id); });
}

std::shared_ptr<ICloudSave> OstrelSavedata::GetSaveByID(const std::string& id) const {
    if (auto bundle = GetCustomBundleByID(id)) return bundle;
    if (auto kit = GetKitByID(id)) return kit;
    return GetTeamByID(id);
}

std::shared_ptr<ICloudSave> OstrelSavedata::GetSaveByID(const std::string& saveID,
                                                        Enums::CloudSaveType cloudSaveType) const {
    switch (cloudSaveType) {
        case Enums::CloudSaveType::TEAM:
            return GetTeamByID(saveID);
        case Enums::CloudSaveType::CUSTOMBUNDLE:
            return GetCustomBundleByID(saveID);
        case Enums::CloudSaveType::KIT:
            return GetKitByID(saveID);
    }
    return nullptr;
}

std::shared_ptr<SavedataKit> OstrelSavedata::GetKitBySubkitID(const std::string& subkitID) const {
    for (const auto& kit : GetAllKits())
        if (kit->GetSubkitByID(subkitID)) return kit;
    return nullptr;
}

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamByKitID(const std::string& kitID) const {
    return FirstTeam(GetAllTeams(), [&](const SavedataTeam& team) { return team.GetKitByID(kitID) != nullptr; });
}

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamByCustomBundleID(const std::string& bundleID) const {
    return FirstTeam(GetAllTeams(), [&](const SavedataTeam& team) { return team.ContainsCustomBundleByID(bundleID); });
}

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamBySetupID(const std::string& setupID) const {
    engine::Log(
        "<color=orange>GetTeamBySetupID is for the conversion of old saves: use GetTeamByCustomBundleID</color>");
    return FirstTeam(GetAllTeams(),
                     [&](const SavedataTeam& team) { return FindByID(team.Setups, setupID) != nullptr; });
}

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamByPreviewCustomBundleID(const std::string& bundleID) const {
    return FirstTeam(GetAllTeams(), [&](const SavedataTeam& team) {
        return FindPreview(team.GetPreviewCustomBundles(), bundleID) != nullptr;
    });
}

std::shared_ptr<SavedataTeam> OstrelSavedata::GetTeamBySaveID(const std::string& saveID) const {
    if (auto team = GetTeamByCustomBundleID(saveID)) return team;
    if (auto team = GetTeamByKitID(saveID)) return team;
    return GetTeamByID(saveID);
}

std::shared_ptr<PreviewSaveData> OstrelSavedata::GetCustomBundlePreviewByID(const std::string& id) const {
    return FirstOf(GetAllTeams(), [&](const SavedataTeam& team) {
        RefreshPreviews(team);
        return FindPreview(team.GetPreviewCustomBundles(), id);
    });
}

std::shared_ptr<PreviewSaveData> OstrelSavedata::GetKitPreviewByID(const std::string& id) const {
    return FirstOf(GetAllTeams(), [&](const SavedataTeam& team) {
        RefreshPreviews(team);
        return FindPreview(team.GetPreviewKits(), id);
    });
}

bool OstrelSavedata::HasUnsentSaves() const {
    const auto isUnsent = [](const auto& save) {
        return save->GetCloudSyncStatus() == Enums::CloudSyncStatus::EditedLocally;
    };
    return std::ranges::any_of(GetAllTeams(), [&](const auto& team) {
        const bool isInbox = team->WFStatus == WorkflowStatus::INBOX;  // which is never sent
        return (!isInbox && isUnsent(team)) || std::ranges::any_of(team->GetAllSaves(), isUnsent);
    });
}

std::vector<std::shared_ptr<ICloudSave>> OstrelSavedata::GetAllSaves() const {
    std::vector<std::shared_ptr<ICloudSave>> saves;
    for (const auto& team : GetAllTeams()) {
        saves.push_back(team);
        Append(saves, team->GetCustomBundles());
        Append(saves, team->Kits);
    }
    return saves;
}

std::vector<std::shared_ptr<SavedataSetup_Legacy>> OstrelSavedata::GetAllSetups() const {
    std::vector<std::shared_ptr<SavedataSetup_Legacy>> setups;
    for (const auto& team : GetAllTeams()) Append(setups, team->Setups);
    return setups;
}

std::vector<std::shared_ptr<SavedataCustomBundle>> OstrelSavedata::GetAllCustomBundles() const {
    std::vector<std::shared_ptr<SavedataCustomBundle>> bundles;
    for (const auto& team : GetAllTeams()) Append(bundles, team->GetCustomBundles());
    return bundles;
}

std::vector<std::shared_ptr<SavedataKit>> OstrelSavedata::GetAllKits() const {
    std::vector<std::shared_ptr<SavedataKit>> kits;
    for (const auto& team : GetAllTeams()) Append(kits, team->Kits);
    return kits;
}

std::vector<std::shared_ptr<SavedataKit>> OstrelSavedata::GetAllKitsByTeamID(const std::string& teamID) const {
    const auto team = GetTeamByID(teamID);
    return team ? team->Kits : std::vector<std::shared_ptr<SavedataKit>>();
}

std::vector<std::shared_ptr<SavedataUniform>> OstrelSavedata::GetAllUniforms() const {
    std::vector<std::shared_ptr<SavedataUniform>> uniforms;
    for (const auto& kit : GetAllKits()) Append(uniforms, kit->GetAllUniforms());
    return uniforms;
}

std::vector<std::shared_ptr<PreviewSaveData>> OstrelSavedata::GetAllBundlePreviews() const {
    std::vector<std::shared_ptr<PreviewSaveData>> previews;
    for (const auto& team : GetAllTeams()) {
        RefreshPreviews(*team);
        Append(previews, team->GetPreviewCustomBundles());
    }
    return previews;
}

std::vector<std::shared_ptr<PreviewSaveData>> OstrelSavedata::GetAllKitPreviews() const {
    std::vector<std::shared_ptr<PreviewSaveData>> previews;
    for (const auto& team : GetAllTeams()) {
        RefreshPreviews(*team);
        Append(previews, team->GetPreviewKits());
    }
    return previews;
}

void OstrelSavedata::SortAllSavedataByID() {
    for (const auto& team : GetAllTeams()) {
        SortByID(team->Setups);
        SortByID(team->Kits);
        SortByID(team->GetCustomBundles());
    }
    SortByID(GetAllTeams());
}

void OstrelSavedata::RemoveSave(const std::shared_ptr<ICloudSave>& save) {
    const std::string& id = save->GetID();
    std::shared_ptr<SavedataTeam> owner;
    std::string kind;
    bool removed = false;
    switch (save->GetCloudSaveType()) {
        case Enums::CloudSaveType::KIT:
            kind = "KIT";
            owner = GetTeamByKitID(id);
            removed = owner && std::erase(owner->Kits, save) > 0;
            break;
        case Enums::CloudSaveType::CUSTOMBUNDLE:
            kind = "CustomBundle";
            owner = GetTeamByCustomBundleID(id);
            removed = owner && std::erase(owner->GetCustomBundles(), save) > 0;
            break;
        case Enums::CloudSaveType::TEAM:
            kind = "TEAM";
            owner = GetTeamByID(id);
            removed = std::erase(GetAllTeams(), save) > 0;
            break;
        default:
            return engine::LogError(
                engine::Format("SAVETYPE {0} NOT SUPPORTED", engine::MemberName(save->GetCloudSaveType())));
    }
    if (removed) return;
    const bool isOrphan = !owner && save->GetCloudSaveType() != Enums::CloudSaveType::TEAM;
    engine::LogError("Error removing " + kind + " " + save->GetName(false) + " from CurrentSavedata" +
                     (isOrphan ? " - Owner Team is NULL" : ""));
}

}  // namespace ostrel
