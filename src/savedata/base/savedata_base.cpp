#include "savedata/base/savedata_base.h"

#include <set>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "savedata/save_clock.h"
#include "savedata/services.h"

namespace ostrel {

void SavedataBase::SetCloudSyncStatus(Enums::CloudSyncStatus status) {
    if (status == Enums::CloudSyncStatus::Synced || Status != Enums::CloudSyncStatus::Locked) Status = status;
}

void SavedataBase::SetOwnerUserID(const std::string& id, bool overrideID) {
    if (overrideID || OwnerID.empty()) OwnerID = id;
}

void SavedataBase::SetCreationDate(bool overrideDate) {
    if (overrideDate || CreationDate.empty()) CreationDate = GetCurrentUTCTimeString();
}

void SavedataBase::SetModificationDate() {
    ModificationDate = GetCurrentUTCTimeString();
}

void SavedataBase::UpdateCloudSaveInfo(const std::string& user, const std::string& deviceID,
                                       const std::string& deviceName) {
    SetCreationDate(false);
    SetModificationDate();
    if (CreationUser.empty()) CreationUser = user;
    ModificationUser = user;
    if (CreationDeviceID.empty()) CreationDeviceID = deviceID;
    ModificationDeviceID = deviceID;
    ModificationDeviceName = deviceName;
}

std::string SavedataBase::WithCode(const std::string& name, bool ignoreSaveCode) const {
    return ignoreSaveCode || Code < 0 || CodeFormatted.empty() ? name : CodeFormatted + " - " + name;
}

bool SavedataBase::UpdateSavedataCodeInfo(const SavedataCodeManager::SavedataCodeDescriptor& descriptor) {
    bool changed = Code != descriptor.Code;
    Code = descriptor.Code;
    if (CodePrefix != descriptor.Prefix && !CodePrefix.empty() && !descriptor.Prefix.empty()) {
        CodePrefix = descriptor.Prefix;
        changed = true;
    }
    if (CodeFormatted != descriptor.FormattedCode) {
        CodeFormatted = descriptor.FormattedCode;
        changed = true;
    }
    return changed;
}

void SavedataBase::AddToMessageHistory(std::shared_ptr<MessageEntry> entry, bool setReadAll) {
    if (!MessageHistory) MessageHistory = std::make_shared<SaveMessageHistory>();
    const std::string sender = entry->SenderUsername;
    MessageHistory->MessageList.push_back(std::move(entry));
    if (!MessageHistory->FindReader(sender)) {
        auto reader = std::make_shared<MessageReaderEntry>();
        auto* user = ISignedInUser::Find();
        reader->ReaderUsername = user ? user->GetOwnUsername() : sender;
        MessageHistory->MessageReaders.push_back(std::move(reader));
    }
    if (setReadAll) MessageHistory->SetReadMessages(sender, int(MessageHistory->MessageList.size()));
}

engine::Instant SavedataBase::GetLatestWFStatusChangeDate() const {
    return GetLatestWorkflowChange(CreationDate, MessageHistory.get());
}

bool SavedataBase::RelatedFileInfoContains(const std::string& filename) const {
    return std::ranges::any_of(RelatedFileInfos, [&](const auto& entry) { return entry->FileName == filename; });
}

std::shared_ptr<RelatedFileInfo> SavedataBase::GetRelatedFileInfoByFilename(const std::string& filename) const {
    for (const auto& entry : RelatedFileInfos)
        if (entry->FileName == filename) return entry;
    return nullptr;
}

std::string SavedataBase::GetFingerprintFromFilename(const std::string& filename) const {
    for (const auto& entry : RelatedFileInfos) {
        if (entry->FileName != filename) continue;
        if (!entry->FingerPrintUpdated()) engine::LogError("Fingerprint is not updated for file " + filename);
        return entry->FingerPrint;
    }
    return {};
}

void SavedataBase::SetRelatedFileFingerprintUpdated(const std::string& filename, bool updated,
                                                    const std::string& fingerprint) {
    bool found = false;
    for (const auto& entry : RelatedFileInfos) {
        if (entry->FileName != filename) continue;
        found = true;
        if (updated) entry->FingerPrint = fingerprint;
    }
    if (!found)
        engine::LogError(engine::Format("{0} could not be found in {1} RelatedFileInfos", filename,
                                        engine::MemberName(GetCloudSaveType())));
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataBase::GetRelatedFileInfos(
    const std::vector<std::string>& extensions, bool filterOutDuplicates) const {
    std::vector<std::shared_ptr<RelatedFileInfo>> copies;
    for (const auto& entry : RelatedFileInfos) {
        auto copy = std::make_shared<RelatedFileInfo>(entry->FileName, entry->OriginalFileName);
        copy->FingerPrint = entry->FingerPrint;
        const std::string name = engine::ToLower(copy->FileName);
        const bool wanted = extensions.empty() || std::ranges::any_of(extensions, [&](const std::string& extension) {
                                return name.ends_with(engine::ToLower(extension));
                            });
        const bool repeated =
            filterOutDuplicates && std::ranges::any_of(copies, [&](const auto& other) { return *other == *copy; });
        if (wanted && !repeated) copies.push_back(std::move(copy));
    }
    return copies;
}

std::vector<std::string> SavedataBase::RebuildRelatedFileInfos(
    const std::vector<std::string>& names, const std::function<bool(const std::string&)>& isUsed,
    const std::function<std::string(const std::string&)>& originalNameOf) {
    std::set<std::string> removed;
    std::unordered_set<std::string_view> listed;
    std::erase_if(RelatedFileInfos, [&](const auto& entry) {
        if (isUsed(entry->FileName)) return listed.insert(entry->FileName), false;
        engine::Log("Remove " + entry->FileName + " from RelatedFileInfos");
        removed.insert(entry->FileName);
        return true;
    });
    for (const std::string& name : names)
        if (listed.insert(name).second)
            RelatedFileInfos.push_back(std::make_shared<RelatedFileInfo>(name, originalNameOf(name)));
    std::erase_if(removed, [&](const std::string& name) { return listed.contains(name); });
    return {removed.begin(), removed.end()};
}

void SavedataBase::DeleteUnusedFiles(const std::vector<std::string>& names) const {
    for (const std::string& name : names) {
        engine::Log("Delete Unused file " + name);
        if (auto* folders = ISaveFolders::Find()) folders->DeleteFile(*this, name);
    }
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataBase::FindLogoRFI(const std::vector<std::string>& names,
                                                                        std::string_view complaint) const {
    std::vector<std::shared_ptr<RelatedFileInfo>> entries;
    for (const std::string& name : names) {
        if (auto entry = GetRelatedFileInfoByFilename(name))
            entries.push_back(std::move(entry));
        else
            engine::LogError("Logo " + name + std::string(complaint));
    }
    return entries;
}

}  // namespace ostrel
