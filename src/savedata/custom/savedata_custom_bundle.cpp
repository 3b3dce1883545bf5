#include "savedata/custom/savedata_custom_bundle.h"

#include <algorithm>

#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"
#include "foundation/configuration/app_config.h"
#include "foundation/not_implemented.h"
#include "savedata/base/concerns.h"
#include "savedata/custom/savedata_setup_legacy.h"
#include "savedata/services.h"

JSON_INSTANTIATE_SHARED(ostrel::SavedataCustomBundle)

namespace ostrel {

SavedataCustomBundle::SavedataCustomBundle() {
    ID = engine::NewGuid();
    savedataVersion = AppConfig::Self().savedataVersion_customBundle;
}

SavedataCustomBundle::SavedataCustomBundle(const SavedataSetup_Legacy& setupLegacy) {
    const SavedataSetup_Legacy& setup = setupLegacy;
    ID = setup.ID;
    OwnerID = setup.OwnerID;
    FingerPrint = setup.FingerPrint;
    CreationDate = setup.CreationDate;
    ModificationDate = setup.ModificationDate;
    CreationUser = setup.CreationUser;
    ModificationUser = setup.ModificationUser;
    CreationDeviceID = setup.CreationDeviceID;
    ModificationDeviceID = setup.ModificationDeviceID;
    ModificationDeviceName = setup.ModificationDeviceName;
    LastSyncFingerprint = setup.LastSyncFingerprint;
    LastFailedSyncDate = setup.LastFailedSyncDate;
    AvoidDeletionIfLocalOnly = setup.AvoidDeletionIfLocalOnly;
    Code = setup.Code;
    CodePrefix = setup.CodePrefix;
    CodeFormatted = setup.CodeFormatted;
    WFStatus = setup.WFStatus;
    RelatedFileInfos = setup.RelatedFileInfos;
    Status = setup.Status;
    MessageHistory = setup.GetMessageHistory();
    FromInbox = setup.FromInbox;
    STSInfo = setup.GetSTSInfo();
    Name = setup.GetName(true);
    FollowSuggestions = setup.FollowSuggestions;
}

void SavedataCustomBundle::SetCSPatchWorkflow(Enums::CSPatchWorkflow) {
    throw NotImplemented("a custom bundle has no patch workflow");
}

void SavedataCustomBundle::AddCustom(std::shared_ptr<SavedataCustom> customToAdd) {
    if (std::ranges::count(Customs, customToAdd) > 0) RemoveCustom(customToAdd);
    customToAdd->SetBundle(GetShared());
    Customs.push_back(std::move(customToAdd));
    SetModificationDate();
}

void SavedataCustomBundle::RemoveCustom(std::shared_ptr<SavedataCustom> customToRemove) {
    if (!customToRemove) return;
    std::erase(Customs, customToRemove);
    customToRemove->SetBundle(nullptr);
    UpdateRelatedFileInfos(false);
    SetModificationDate();
}

void SavedataCustomBundle::LinkCustoms() {
    for (const auto& custom : Customs) custom->SetBundle(GetShared());
}

void SavedataCustomBundle::OverrideData(const SavedataCustomBundle& newer) {
    for (const auto& custom : Customs) custom->SetBundle(nullptr);
    engine::json::Update(*this, newer);
    LinkCustoms();
    for (const auto& custom : Customs) custom->outdateHandler = nullptr;
    if (!m_onContainsOutdatedCustom.empty()) ContainsOutdatedCustom({}, false);
}

std::shared_ptr<SavedataCustomBundle> SavedataCustomBundle::GetShared() {
    return std::static_pointer_cast<SavedataCustomBundle>(shared_from_this());
}

void SavedataCustomBundle::ContainsOutdatedCustom(std::function<void(bool)> onComplete,
                                                  bool forcePerformOutdatedCheck) {
    m_outdatedCheckCustomQueue.assign(Customs.begin(), Customs.end());
    if (onComplete) m_onContainsOutdatedCustom.push_back(std::move(onComplete));
    CheckNextCustom(++m_outdatedCheckRun, forcePerformOutdatedCheck);
}

void SavedataCustomBundle::CheckNextCustom(int run, bool forcePerformOutdatedCheck) {
    if (m_outdatedCheckCustomQueue.empty()) return AnswerOutdatedCheck(false);
    const std::shared_ptr<SavedataCustom> custom = m_outdatedCheckCustomQueue.front();
    m_outdatedCheckCustomQueue.pop_front();
    // The answer may come in a later frame: after a newer check has begun, or after this bundle is gone.
    auto onAnswer = [this, alive = weak_from_this(), run, forcePerformOutdatedCheck](bool outdated) {
        const auto self = alive.lock();
        if (!self || run != m_outdatedCheckRun) return;
        outdated ? AnswerOutdatedCheck(true) : CheckNextCustom(run, forcePerformOutdatedCheck);
    };
    if (const auto handler = custom->GetOutdatedHandler())
        handler->IsOutdated(std::move(onAnswer), forcePerformOutdatedCheck);
    else
        onAnswer(false);
}

void SavedataCustomBundle::AnswerOutdatedCheck(bool outdated) {
    ++m_outdatedCheckRun;
    m_outdatedCheckCustomQueue.clear();
    const auto waiting = std::exchange(m_onContainsOutdatedCustom, {});
    for (const auto& onComplete : waiting) onComplete(outdated);
}

bool SavedataCustomBundle::ContainsUpdateAvailableCustom() {
    bool available = false;
    for (const auto& custom : Customs)
        if (const auto handler = custom->GetOutdatedHandler()) available |= handler->HasUpdateAvailable();
    return available;
}

std::vector<std::shared_ptr<CustomPatchInfo>> SavedataCustomBundle::AllPatches() const {
    std::vector<std::shared_ptr<CustomPatchInfo>> patches;
    for (const auto& custom : Customs) std::ranges::copy(custom->AllPatches(), std::back_inserter(patches));
    return patches;
}

bool SavedataCustomBundle::ContainsOldVersionCustom() const {
    return std::ranges::any_of(Customs, [](const auto& custom) { return custom->IsOldVersion(); });
}

bool SavedataCustomBundle::ContainsOnlyVectorForPatchLogos() const {
    return std::ranges::none_of(AllPatches(), [](const auto& patch) {
        return patch->LogoType == Enums::PatchTypeEnum::logo && !patch->GeneratedFromVectorFile &&
               !patch->GeneratedFromLogoLibrary;
    });
}

bool SavedataCustomBundle::IsScreenshotNameInMoreCustom(const std::string& screenshotName) const {
    return std::ranges::any_of(Customs, [&](const auto& custom) {
        return std::ranges::count(custom->GetAllScreenshotNames(), screenshotName) > 0;
    });
}

std::string SavedataCustomBundle::GetSaveCodeToShow() const {
    if (!IsRevision()) return GetFormattedCode();
    return RevisionData->RootParentCodeFormatted + "-" + std::to_string(RevisionData->RevisionNumber);
}

std::string SavedataCustomBundle::GetRealSaveCode() const {
    return IsRevision() ? std::to_string(Code) : std::string();
}

std::shared_ptr<SavedataCustomBundle> SavedataCustomBundle::CreateNewBundleDuplicate() const {
    auto copy = std::make_shared<SavedataCustomBundle>();
    copy->Name = "copy " + GetName(true);
    copy->Details = Details;
    copy->SetCloudSyncStatus(Enums::CloudSyncStatus::EditedLocally);
    copy->duplicationOriginalSaveCode = GetSaveCodeToShow();
    copy->PDFNotes = PDFNotes;
    return copy;
}

std::shared_ptr<SavedataCustomBundle> SavedataCustomBundle::CreateNewCustomBundleRevision(
    const std::string& newSaveID, bool overrideCreationDate) const {
    const auto copy = engine::json::CopyShared(*this);
    Forget(*copy, {Concern::Attachments, Concern::Round, Concern::Identity});
    copy->ID = newSaveID;
    copy->RevisionData = std::make_shared<ostrel::RevisionData>(*this, RevisionData.get());
    if (!overrideCreationDate) copy->CreationDate = CreationDate;
    copy->SetCreationDate(overrideCreationDate);
    copy->SetModificationDate();
    copy->LinkCustoms();
    return copy;
}

std::string SavedataCustomBundle::GetTextForFingerprint() const {
    return WriteForFingerprint(*this);
}

}  // namespace ostrel
