#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel {

struct AttachmentDetails {
    std::string senderUserName;
    std::string sendingDate;
    std::string senderStoreName;
    std::string senderRole;
    std::string attachmentMessage;
    JSON_FIELDS(senderUserName, sendingDate, senderStoreName, senderRole, attachmentMessage)
};

struct AttachmentDeleteInfo {
    std::string deleterUserName;
    std::string deletionDate;
    std::string deleterStoreName;
    JSON_FIELDS(deleterUserName, deletionDate, deleterStoreName)
};

// A file sent with a save. Its identity is the digest of its content; removing only marks it.
struct AttachmentInfo {
    std::string attachmentFileName;          // digest and extension
    std::string attachmentOriginalFileName;  // as the user picked it
    std::string attachmentHash;              // empty for a missing or empty file
    AttachmentDetails attachmentDetails;
    bool isAttachmentDeleted = false;
    AttachmentDeleteInfo attachmentDeleteInfo;
    std::vector<std::string> logosGeneratedFromThisFile;

    AttachmentInfo() = default;
    // Sent now by the signed-in user.
    AttachmentInfo(std::string fileName, std::string originalFileName, const std::string& filePath,
                   const std::string& message);
    static std::string GenerateAttachmentHash(const std::string& filePath);

    bool IsAttachmentActiveAndUsable() const { return !isAttachmentDeleted; }
    bool IsAttachmentCorrupted() const;
    void DeleteAttachment(const std::string& userName, const std::string& storeName);
    void RestoreAttachment(const std::string& attachmentMessage);

    bool IsLogoGeneratedInsideLogosAttachmentsGeneratedFileList(const std::string& logoFileName) const;
    void AddGeneratedLogoFromAttachmentInsideGeneratedFileList(const std::string& logoFileName);
    void RemoveGeneratedLogoFromAttachmentInsideGeneratedFileList(const std::string& logoFileName);

    JSON_FIELDS(attachmentFileName, attachmentOriginalFileName, attachmentHash, attachmentDetails, isAttachmentDeleted,
                attachmentDeleteInfo, logosGeneratedFromThisFile)
};

}  // namespace ostrel
