#include "savedata/base/attachment_info.h"

#include <algorithm>

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "savedata/save_clock.h"
#include "savedata/services.h"

namespace ostrel {
namespace {

AttachmentDetails SentNow(const std::string& message) {
    AttachmentDetails details;
    if (auto* user = ISignedInUser::Find()) {
        details.senderUserName = user->GetOwnUsername();
        details.senderStoreName = user->GetOwnStoreName();
        details.senderRole = user->GetOwnSenderRole();
    }
    details.sendingDate = GetCurrentUTCTimeString();
    details.attachmentMessage = message;
    return details;
}

}  // namespace

AttachmentInfo::AttachmentInfo(std::string fileName, std::string originalFileName, const std::string& filePath,
                               const std::string& message)
    : attachmentFileName(std::move(fileName)),
      attachmentOriginalFileName(std::move(originalFileName)),
      attachmentHash(GenerateAttachmentHash(filePath)),
      attachmentDetails(SentNow(message)) {}

std::string AttachmentInfo::GenerateAttachmentHash(const std::string& filePath) {
    return engine::Md5UpperOfFile(filePath);
}

bool AttachmentInfo::IsAttachmentCorrupted() const {
    return attachmentHash.empty() || attachmentDetails.senderUserName.empty() || attachmentDetails.sendingDate.empty();
}

void AttachmentInfo::DeleteAttachment(const std::string& userName, const std::string& storeName) {
    isAttachmentDeleted = true;
    attachmentDeleteInfo = {userName, GetCurrentUTCTimeString(), storeName};
}

void AttachmentInfo::RestoreAttachment(const std::string& attachmentMessage) {
    if (engine::ParseDate(attachmentDetails.sendingDate).value_or(engine::Instant{}) < UtcNow())
        attachmentDetails = SentNow(attachmentMessage);
    isAttachmentDeleted = false;
    attachmentDeleteInfo = {};
}

bool AttachmentInfo::IsLogoGeneratedInsideLogosAttachmentsGeneratedFileList(const std::string& logoFileName) const {
    return std::ranges::count(logosGeneratedFromThisFile, logoFileName) > 0;
}

void AttachmentInfo::AddGeneratedLogoFromAttachmentInsideGeneratedFileList(const std::string& logoFileName) {
    const std::string name = logoFileName.substr(0, logoFileName.rfind('_'));
    if (IsLogoGeneratedInsideLogosAttachmentsGeneratedFileList(name)) {
        engine::Log("il logo generato è già presente nella lista di loghi generati da questo allegato");
        return;
    }
    logosGeneratedFromThisFile.push_back(name);
    engine::Log("logo generato aggiunto alla lista di loghi generati da questo allegato");
}

void AttachmentInfo::RemoveGeneratedLogoFromAttachmentInsideGeneratedFileList(const std::string& logoFileName) {
    if (logosGeneratedFromThisFile.empty()) return;
    const auto found = std::ranges::find(logosGeneratedFromThisFile, logoFileName);
    if (found == logosGeneratedFromThisFile.end()) {
        engine::Log("il logo generato da eliminare non è presente nella lista di loghi generati da questo allegato");
        return;
    }
    logosGeneratedFromThisFile.erase(found);
    engine::Log("logo generato eliminato dalla lista di loghi generati da questo allegato");
}

}  // namespace ostrel
