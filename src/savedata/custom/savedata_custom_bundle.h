#pragma once
#include <deque>

#include "savedata/base/revision_data.h"
#include "savedata/base/savedata_base.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {

class SavedataSetup_Legacy;

// A team's group of customs that travels as one order.
class SavedataCustomBundle : public SavedataBase {
public:
    std::string Name;
    std::string Details;
    std::vector<std::shared_ptr<SavedataCustom>> Customs;  // each at most once; change it through AddCustom
    bool FromInbox = false;
    std::shared_ptr<SendToStoreInfo> STSInfo = std::make_shared<SendToStoreInfo>();
    bool FollowSuggestions = false;  // the custom department may complete missing patch details
    std::shared_ptr<ostrel::RevisionData> RevisionData;

    SavedataCustomBundle();
    explicit SavedataCustomBundle(const SavedataSetup_Legacy& setupLegacy);  // without customs

    const std::vector<std::shared_ptr<SavedataCustom>>& GetCustoms() const { return Customs; }
    std::vector<std::shared_ptr<CustomPatchInfo>> AllPatches() const;  // of all customs
    // By value: it may be an element of the list that changes.
    void AddCustom(std::shared_ptr<SavedataCustom> customToAdd);
    void RemoveCustom(std::shared_ptr<SavedataCustom> customToRemove);
    void LinkCustoms();  // after reading: each custom knows its bundle
    bool HasName() const { return !Name.empty(); }

    // Asks the customs one after the other; every caller who waits gets the one answer.
    void ContainsOutdatedCustom(std::function<void(bool)> onComplete, bool forcePerformOutdatedCheck);
    bool ContainsUpdateAvailableCustom();
    bool ContainsOldVersionCustom() const;
    bool ContainsOnlyVectorForPatchLogos() const;
    bool IsScreenshotNameInMoreCustom(const std::string& screenshotName) const;
    bool GetFollowSuggestions() const { return FollowSuggestions; }
    void SetFollowSuggestions(bool value) { FollowSuggestions = value; }

    bool IsRevision() const { return ostrel::IsRevision(RevisionData); }
    std::string GetSaveCodeToShow() const;
    std::string GetRealSaveCode() const;                   // only of a revision
    void OverrideData(const SavedataCustomBundle& newer);  // designs that are no longer in it belong to no bundle
    std::shared_ptr<SavedataCustomBundle> CreateNewBundleDuplicate() const;
    std::shared_ptr<SavedataCustomBundle> CreateNewCustomBundleRevision(const std::string& newSaveID,
                                                                        bool overrideCreationDate) const;

    std::vector<std::shared_ptr<RelatedFileInfo>> GetAllLogoRFI() const override;
    Enums::CloudSaveType GetCloudSaveType() const override { return Enums::CloudSaveType::CUSTOMBUNDLE; }
    std::string GetName(bool ignoreSaveCode) const override { return WithCode(Name, ignoreSaveCode); }
    // Also finds a file whose name differs only by extension, time stamp or text marker.
    std::shared_ptr<RelatedFileInfo> GetRelatedFileInfoByFilename(const std::string& filename) const override;
    Enums::CSPatchWorkflow GetCSPatchWorkflow() const override { return Enums::CSPatchWorkflow::NONE; }
    void SetCSPatchWorkflow(Enums::CSPatchWorkflow patchWorkflow) override;  // bundles have none: fails
    void SetFromInbox(bool value) override { FromInbox = value; }
    bool IsFromInbox() const override { return FromInbox; }
    std::shared_ptr<SendToStoreInfo> GetSTSInfo() const override { return STSInfo; }
    void SetSTSInfo(std::shared_ptr<SendToStoreInfo> stsInfo) override { STSInfo = std::move(stsInfo); }
    void SetName(const std::string& newName) override { Name = newName; }
    void SetDetail(const std::string& newDetail) override { Details = newDetail; }
    std::string GetDetail() const override { return Details; }
    void UpdateRelatedFileInfos(bool deleteRemovedFiles) override;

    JSON_FIELDS_WITH_BASE(SavedataBase, Name, Details, Customs, FromInbox, STSInfo, FollowSuggestions, RevisionData)

protected:
    std::string GetTextForFingerprint() const override;

private:
    std::shared_ptr<SavedataCustomBundle> GetShared();
    void CheckNextCustom(int run, bool forcePerformOutdatedCheck);
    void AnswerOutdatedCheck(bool outdated);

    // The running outdated check. A new check replaces the queue; answers of earlier runs then count no more.
    std::deque<std::shared_ptr<SavedataCustom>> m_outdatedCheckCustomQueue;
    std::vector<std::function<void(bool)>> m_onContainsOutdatedCustom;
    int m_outdatedCheckRun = 0;
};

}  // namespace ostrel
