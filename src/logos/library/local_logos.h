#pragma once
#include <memory>
#include <string>
#include <vector>

#include "refdata/colors/color_data.h"
#include "savedata/base/related_file_info.h"

namespace ostrel {

class ICloudSave;

// A logo that a save uses already, and that can be placed again without importing it.
struct LogoInfo {
    std::string FilePath;
    RelatedFileInfo RFI;
    int Score = 0;
    bool VectorOrigin = false;  // it was made from a vector file; an attachment: it is one
    bool AttachmentOrigin = false;
    std::string VectorFileName, OriginalVectorFileName, VectorPath;
    std::vector<ColorData> SuggestedColors;

    const std::string& TryGetOriginalVectorFileName() const {
        return OriginalVectorFileName.empty() ? VectorFileName : OriginalVectorFileName;
    }
};

// The logos of the save's team, or of the save alone while it has none, and the attachments of a bundle: one for each
// content. Those of the library are left out, and those whose vector file is gone.
std::vector<LogoInfo> CompileLogoToViewList(ICloudSave& target, const std::string& latestUsedFingerprint);

// The best twenty of those whose file is small enough, best first. A limit of 0 is the built-in one.
std::vector<LogoInfo> SelectRecentLogos(std::vector<LogoInfo> logos, int maximumSizeKB);

}  // namespace ostrel
