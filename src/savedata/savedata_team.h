#pragma once
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/custom/savedata_setup_legacy.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/preview_save_data.h"

namespace ostrel {

// A club of a shop, and all that the shop made for it. Its own file holds the club alone.
class SavedataTeam : public SavedataBase {
public:
    std::string Name;
    std::string Info;
    std::string Logo;                                           // file name, empty: none
    std::vector<std::shared_ptr<SavedataSetup_Legacy>> Setups;  // only in the file of the oldest layout
    std::vector<std::shared_ptr<SavedataKit>> Kits;
    bool FromInbox = false;
    std::string RecipientBPID;

    SavedataTeam();
    explicit SavedataTeam(const std::string& id);

    // A kit of the same ID gives way.
    void AddKit(std::shared_ptr<SavedataKit> kit);
    std::shared_ptr<SavedataKit> GetKitByID(const std::string& kitID) const;
    void RemoveKit(std::shared_ptr<SavedataKit> kit) { std::erase(Kits, kit); }
    void AddPreviewKit(std::shared_ptr<PreviewSaveData> kit);
    std::vector<std::shared_ptr<PreviewSaveData>> GetPreviewKits() const { return PreviewKits; }

    void AddCustomBundle(std::shared_ptr<SavedataCustomBundle> bundle);
    void AddSetup(std::shared_ptr<SavedataCustomBundle> setup);  // a bundle made from one
    std::shared_ptr<SavedataCustomBundle> GetCustomBundleByID(const std::string& bundleID) const;
    bool ContainsCustomBundleByID(const std::string& bundleID) const {
        return GetCustomBundleByID(bundleID) != nullptr;
    }
    std::vector<std::shared_ptr<SavedataCustomBundle>>& GetCustomBundles() { return CustomBundles; }
    const std::vector<std::shared_ptr<SavedataCustomBundle>>& GetCustomBundles() const { return CustomBundles; }
    bool RemoveCustomBundle(std::shared_ptr<SavedataCustomBundle> bundle);
    void ClearCustomBundles() { CustomBundles.clear(); }
    void AddPreviewCustomBundle(std::shared_ptr<PreviewSaveData> bundle);
    std::vector<std::shared_ptr<PreviewSaveData>> GetPreviewCustomBundles() const { return PreviewCustomBundles; }
    void ClearPreviews();

    std::vector<std::shared_ptr<ICloudSave>> GetAllSaves() const;  // the kits, then the bundles
    void OverrideDataFromSync(const SavedataTeam& team);
    std::shared_ptr<SavedataTeam> CloneTeamDataWithoutContents() const;

    std::vector<std::shared_ptr<RelatedFileInfo>> GetAllLogoRFI() const override;
    Enums::CloudSaveType GetCloudSaveType() const override { return Enums::CloudSaveType::TEAM; }
    std::string GetName(bool ignoreSaveCode) const override;
    Enums::CSPatchWorkflow GetCSPatchWorkflow() const override { return Enums::CSPatchWorkflow::NONE; }
    void SetCSPatchWorkflow(Enums::CSPatchWorkflow patchWorkflow) override;
    void SetFromInbox(bool value) override { FromInbox = value; }
    bool IsFromInbox() const override { return FromInbox; }
    // A team has no detail and no request of its own: these four fail.
    std::shared_ptr<SendToStoreInfo> GetSTSInfo() const override;
    void SetSTSInfo(std::shared_ptr<SendToStoreInfo> stsInfo) override;
    void SetDetail(const std::string& newDetail) override;
    std::string GetDetail() const override;
    void SetName(const std::string& newName) override { Name = newName; }
    void UpdateRelatedFileInfos(bool deleteRemovedFiles) override;
    bool UpdateSavedataCodeInfo(const SavedataCodeManager::SavedataCodeDescriptor&) override { return false; }

    JSON_FIELDS_WITH_BASE(SavedataBase, Name, Info, Logo, Setups, Kits, FromInbox, RecipientBPID)

protected:
    std::string GetTextForFingerprint() const override;

private:
    void TakeOwnData(const SavedataTeam& team);
    std::vector<std::string> GetAssignedFileNames() const;

    std::vector<std::shared_ptr<SavedataCustomBundle>> CustomBundles;
    std::vector<std::shared_ptr<PreviewSaveData>> PreviewCustomBundles;
    std::vector<std::shared_ptr<PreviewSaveData>> PreviewKits;
};

}  // namespace ostrel
