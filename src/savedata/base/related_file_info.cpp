#include "savedata/base/related_file_info.h"

#include "engine/core/files/files.h"

namespace ostrel {

RelatedFileInfo::RelatedFileInfo(const std::string& fileName, const std::string& originalFileName)
    : FileName(fileName), OriginalFileName(originalFileName.empty() ? fileName : originalFileName) {}

std::string RelatedFileInfo::TryGetOriginalFileNamePlusHash() const {
    if (OriginalFileName.empty()) return FileName;
    return engine::FileStem(OriginalFileName) + "_" + engine::FileStem(FileName) + engine::FileExtension(FileName);
}

}  // namespace ostrel
