#include "savedata/savedata_team.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "foundation/configuration/app_config.h"
#include "foundation/not_implemented.h"
#include "savedata/base/find_by_id.h"

JSON_INSTANTIATE_SHARED(ostrel::SavedataTeam)

namespace ostrel {
namespace {

using Previews = std::vector<std::shared_ptr<PreviewSaveData>>;
bool ContainsPreview(const Previews& previews, const std::string& id) {
    return std::ranges::any_of(previews, [&](const auto& preview) { return preview->SaveID == id; });
}
void RemovePreview(Previews& previews, const std::string& id) {
    std::erase_if(previews, [&](const auto& preview) { return preview->SaveID == id; });
}

}  // namespace

SavedataTeam::SavedataTeam() {
    savedataVersion = AppConfig::Self().savedataVersion_team;
}
SavedataTeam::SavedataTeam(const std::string& id) : SavedataTeam() {
    ID = id;
}

std::string SavedataTeam::GetName(bool) const {
    return Name;
}

void SavedataTeam::SetCSPatchWorkflow(Enums::CSPatchWorkflow) {
    engine::LogError("Error: Why are we setting CSPatchWorkflow of a Team?");
}

std::shared_ptr<SendToStoreInfo> SavedataTeam::GetSTSInfo() const {
    throw NotImplemented("a team has no send-to-store data");
}
void SavedataTeam::SetSTSInfo(std::shared_ptr<SendToStoreInfo>) {
    throw NotImplemented("a team has no send-to-store data");
}
void SavedataTeam::SetDetail(const std::string&) {
    throw NotImplemented("a team has no detail");
}
std::string SavedataTeam::GetDetail() const {
    throw NotImplemented("a team has no detail");
}

std::shared_ptr<SavedataKit> SavedataTeam::GetKitByID(const std::string& kitID) const {
    return FindByID(Kits, kitID);
}

std::shared_ptr<SavedataCustomBundle> SavedataTeam::GetCustomBundleByID(const std::string& bundleID) const {
    return FindByID(CustomBundles, bundleID);
}

void SavedataTeam::AddKit(std::shared_ptr<SavedataKit> kit) {
    if (!Kits.empty()) {
        if (kit->ID.empty()) return engine::LogError("KIT ID IS NULL OR EMPTY STRING IN TEAM " + ID);
        if (const auto present = GetKitByID(kit->ID)) {
            engine::Log("<color=#1E56AF> Kit " + kit->ID + " was already present - OVERRIDE</color>");
            RemoveKit(present);
        }
    }
    RemovePreview(PreviewKits, kit->ID);
    Kits.push_back(std::move(kit));
}

void SavedataTeam::AddPreviewKit(std::shared_ptr<PreviewSaveData> kit) {
    if (kit->SaveID.empty()) return engine::LogError("KIT ID IS NULL OR EMPTY STRING IN TEAM " + ID);
    if (!GetKitByID(kit->SaveID) && !ContainsPreview(PreviewKits, kit->SaveID)) PreviewKits.push_back(std::move(kit));
}

void SavedataTeam::AddCustomBundle(std::shared_ptr<SavedataCustomBundle> bundle) {
    RemoveCustomBundle(GetCustomBundleByID(bundle->ID));
    RemovePreview(PreviewCustomBundles, bundle->ID);
    CustomBundles.push_back(std::move(bundle));
}

void SavedataTeam::AddSetup(std::shared_ptr<SavedataCustomBundle> setup) {
    if (RemoveCustomBundle(GetCustomBundleByID(setup->ID)))
        engine::Log("<color=#1E56AF> Setup " + setup->ID + " was already present - OVERRIDE</color>");
    CustomBundles.push_back(std::move(setup));
}

bool SavedataTeam::RemoveCustomBundle(std::shared_ptr<SavedataCustomBundle> bundle) {
    return std::erase(CustomBundles, bundle) > 0;
}

void SavedataTeam::AddPreviewCustomBundle(std::shared_ptr<PreviewSaveData> bundle) {
    if (!ContainsCustomBundleByID(bundle->SaveID) && !ContainsPreview(PreviewCustomBundles, bundle->SaveID))
        PreviewCustomBundles.push_back(std::move(bundle));
}

void SavedataTeam::ClearPreviews() {
    PreviewKits.clear();
    PreviewCustomBundles.clear();
}

std::vector<std::shared_ptr<ICloudSave>> SavedataTeam::GetAllSaves() const {
    std::vector<std::shared_ptr<ICloudSave>> saves(Kits.begin(), Kits.end());
    saves.insert(saves.end(), CustomBundles.begin(), CustomBundles.end());
    return saves;
}

// What a team's own file holds and a download brings.
void SavedataTeam::TakeOwnData(const SavedataTeam& team) {
    Name = team.Name;
    Info = team.Info;
    Logo = team.Logo;
    ID = team.ID;
    OwnerID = team.OwnerID;
    FingerPrint = team.FingerPrint;
    CreationDate = team.CreationDate;
    ModificationDate = team.ModificationDate;
    CreationUser = team.CreationUser;
    ModificationUser = team.ModificationUser;
    CreationDeviceID = team.CreationDeviceID;
    ModificationDeviceID = team.ModificationDeviceID;
    ModificationDeviceName = team.ModificationDeviceName;
    WFStatus = team.WFStatus;
    LastSyncFingerprint = team.LastSyncFingerprint;
    RelatedFileInfos = team.RelatedFileInfos;
    FromInbox = team.FromInbox;
    MessageHistory = team.MessageHistory;
    savedataVersion = team.savedataVersion;
    syncVersion = team.syncVersion;
    serverVersionAtLastSync = team.serverVersionAtLastSync;
    RecipientBPID = team.RecipientBPID;
}

void SavedataTeam::OverrideDataFromSync(const SavedataTeam& team) {
    TakeOwnData(team);
    Attachments = team.Attachments;
    Status = Enums::CloudSyncStatus::Synced;
}

std::shared_ptr<SavedataTeam> SavedataTeam::CloneTeamDataWithoutContents() const {
    auto clone = std::make_shared<SavedataTeam>();
    clone->TakeOwnData(*this);
    clone->LastFailedSyncDate = LastFailedSyncDate;
    clone->Status = Status;
    return clone;
}

std::vector<std::string> SavedataTeam::GetAssignedFileNames() const {
    std::vector<std::string> names = GetAllValidAttachmentsFileNames(false);
    if (!Logo.empty()) names.insert(names.begin(), Logo);
    return names;
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataTeam::GetAllLogoRFI() const {
    return FindLogoRFI(GetAssignedFileNames(), " assigned but not presente in RFI List");
}

void SavedataTeam::UpdateRelatedFileInfos(bool deleteRemovedFiles) {
    const std::vector<std::string> names = GetAssignedFileNames();
    const auto removed = RebuildRelatedFileInfos(
        names, [&](const std::string& name) { return std::ranges::count(names, name) > 0; },
        [](const std::string&) { return std::string(); });
    if (deleteRemovedFiles) DeleteUnusedFiles(removed);
}

std::string SavedataTeam::GetTextForFingerprint() const {
    const auto copy = CloneTeamDataWithoutContents();
    copy->ClearForFingerprint();
    return engine::json::Write(*copy);
}

}  // namespace ostrel
