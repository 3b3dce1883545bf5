#pragma once
#include "savedata/savedata_team.h"

namespace ostrel {

struct OstrelSavedataDescriptor {
    std::vector<std::shared_ptr<SavedataTeam>> Teams;
    JSON_FIELDS(Teams)
};

// Every save of the signed-in user. Searches go through the teams in order and give the first match, or nothing.
class OstrelSavedata {
public:
    OstrelSavedataDescriptor SavedataDatabase;

    std::shared_ptr<SavedataTeam> GetTeamByID(const std::string& id) const;
    std::shared_ptr<SavedataKit> GetKitByID(const std::string& id) const;
    std::shared_ptr<SavedataCustomBundle> GetCustomBundleByID(const std::string& id) const;
    std::shared_ptr<SavedataSetup_Legacy> GetSetupByID(const std::string& id) const;
    std::shared_ptr<ICloudSave> GetSaveByID(const std::string& id) const;  // bundle, then kit, then team
    std::shared_ptr<ICloudSave> GetSaveByID(const std::string& saveID, Enums::CloudSaveType cloudSaveType) const;
    std::shared_ptr<SavedataKit> GetKitBySubkitID(const std::string& subkitID) const;
    std::shared_ptr<SavedataTeam> GetTeamByKitID(const std::string& kitID) const;
    std::shared_ptr<SavedataTeam> GetTeamByCustomBundleID(const std::string& bundleID) const;
    std::shared_ptr<SavedataTeam> GetTeamBySetupID(const std::string& setupID) const;
    std::shared_ptr<SavedataTeam> GetTeamByPreviewCustomBundleID(const std::string& bundleID) const;
    // The team that owns the bundle or kit, or the team itself.
    std::shared_ptr<SavedataTeam> GetTeamBySaveID(const std::string& saveID) const;
    // Searches for previews refresh each team's previews from the cloud's table of contents first.
    std::shared_ptr<PreviewSaveData> GetCustomBundlePreviewByID(const std::string& id) const;
    std::shared_ptr<PreviewSaveData> GetKitPreviewByID(const std::string& id) const;

    std::vector<std::shared_ptr<SavedataTeam>>& GetAllTeams() { return SavedataDatabase.Teams; }
    const std::vector<std::shared_ptr<SavedataTeam>>& GetAllTeams() const { return SavedataDatabase.Teams; }
    std::vector<std::shared_ptr<ICloudSave>> GetAllSaves() const;  // each team, its bundles, its kits
    bool HasUnsentSaves() const;                                   // some of what was done is on this device only
    std::vector<std::shared_ptr<SavedataSetup_Legacy>> GetAllSetups() const;
    std::vector<std::shared_ptr<SavedataCustomBundle>> GetAllCustomBundles() const;
    std::vector<std::shared_ptr<SavedataKit>> GetAllKits() const;
    std::vector<std::shared_ptr<SavedataKit>> GetAllKitsByTeamID(const std::string& teamID) const;
    std::vector<std::shared_ptr<SavedataUniform>> GetAllUniforms() const;
    std::vector<std::shared_ptr<PreviewSaveData>> GetAllBundlePreviews() const;
    std::vector<std::shared_ptr<PreviewSaveData>> GetAllKitPreviews() const;

    void SortAllSavedataByID();
    // Takes that very save out; its files stay.
    void RemoveSave(const std::shared_ptr<ICloudSave>& save);

    JSON_FIELDS(SavedataDatabase)
};

}  // namespace ostrel
