#pragma once
#include <string>

#include "engine/core/records/record.h"

namespace ostrel {

// A file that belongs to a save and travels with it.
struct RelatedFileInfo {
    std::string FileName;  // in the save's folder: the digest of its bytes and the extension
    std::string OriginalFileName;
    std::string FingerPrint;  // empty until computed

    RelatedFileInfo() = default;
    explicit RelatedFileInfo(const std::string& fileName, const std::string& originalFileName = {});
    bool FingerPrintUpdated() const { return !FingerPrint.empty(); }
    const std::string& TryGetOriginalFileName() const { return OriginalFileName.empty() ? FileName : OriginalFileName; }
    // For downloads: the user's name for the file and the digest, "crest_A1B2.svg".
    std::string TryGetOriginalFileNamePlusHash() const;

    bool operator==(const RelatedFileInfo&) const = default;
    JSON_FIELDS(FileName, OriginalFileName, FingerPrint)
};

}  // namespace ostrel
