#include "customflow/rules/vector_files.h"

#include <algorithm>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/app_config.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {
namespace {

void ListFileOnce(std::vector<std::string>& names, const std::string& name) {
    if (!name.empty() && std::ranges::count(names, name) == 0) names.push_back(name);
}

}  // namespace

std::vector<std::string> VectorExtensions() {
    return AppConfig::Self().GetAvailableExtensions(false, true, true, false, false);
}

std::vector<std::string> PopulateVectorFileNames(const SavedataCustomBundle& bundle) {
    std::vector<std::string> names;
    for (const auto& patch : bundle.AllPatches()) ListFileOnce(names, patch->VectorFileName);
    const std::vector<std::string> extensions = VectorExtensions();
    for (const std::string& name : bundle.GetAllValidAttachmentsFileNames(false))
        for (const std::string& extension : extensions)
            if (engine::ToLower(engine::FileExtension(name)) == "." + extension) ListFileOnce(names, name);
    return names;
}

std::vector<VectorFileLabel> LabelVectorFiles(const SavedataCustomBundle& bundle) {
    std::vector<VectorFileLabel> labels;
    const std::vector<std::string> names = PopulateVectorFileNames(bundle);
    for (const std::string& name : names) {
        const std::string original = DescribeVectorFile(bundle, name).originalName;
        const bool isTaken =
            std::ranges::count(names, original) > 0 || std::ranges::count(labels, original, &VectorFileLabel::text) > 0;
        labels.push_back({name, isTaken ? name : original});
    }
    return labels;
}

std::string LabelOfVectorFile(const SavedataCustomBundle& bundle, const CustomPatchInfo& patch) {
    for (const VectorFileLabel& label : LabelVectorFiles(bundle))
        if (label.fileName == patch.VectorFileName) return label.text;
    return patch.TryGetOriginalVectorFilename();
}

std::vector<std::string> VectorFilesAttached(const SavedataCustomBundle& bundle) {
    std::vector<std::string> names;
    for (const auto& patch : bundle.AllPatches()) {
        ListFileOnce(names, patch->VectorFileName);
        ListFileOnce(names, patch->ReplacedVectorFile);
    }
    return names;
}

void ClearAllReplacedVectorData(SavedataCustomBundle& bundle) {
    engine::Log("ClearAllReplacedVectorData");
    for (const auto& patch : bundle.AllPatches()) patch->ReplacedVectorFile.clear();
}

VectorFile DescribeVectorFile(const SavedataCustomBundle& bundle, const std::string& name) {
    VectorFile file{name, name, {}, {}};
    for (const auto& attachment : bundle.Attachments)
        if (attachment->attachmentFileName == name && !attachment->attachmentOriginalFileName.empty())
            file.originalName = attachment->attachmentOriginalFileName;
    for (const auto& patch : PatchesWithVectorFile(bundle, name)) {
        if (file.originalName == name) file.originalName = patch->TryGetOriginalVectorFilename();
        if (file.suggestedColors.empty()) file.suggestedColors = patch->GetSuggestedColors();
        if (!file.mask) file.mask = patch->GetMaskCropData();
    }
    return file;
}

std::vector<std::shared_ptr<CustomPatchInfo>> PatchesWithVectorFile(const SavedataCustomBundle& bundle,
                                                                    const std::string& name) {
    if (name.empty()) return {};
    std::vector<std::shared_ptr<CustomPatchInfo>> patches = bundle.AllPatches();
    std::erase_if(patches, [&](const auto& patch) { return patch->VectorFileName != name; });
    return patches;
}

bool IsOrKeepsVectorFile(const SavedataCustomBundle& bundle, const std::string& name, const std::string& replaced) {
    return name == replaced || std::ranges::any_of(bundle.Attachments, [&](const auto& attachment) {
               return attachment->attachmentFileName == name && attachment->attachmentOriginalFileName == replaced;
           });
}

std::string NameOfReplacedVectorFile(const SavedataCustomBundle& bundle, const CustomPatchInfo& patch) {
    if (patch.ReplacedVectorFile.empty() || patch.ReplacedVectorFile == patch.VectorFileName) return {};
    return DescribeVectorFile(bundle, patch.ReplacedVectorFile).originalName;
}

}  // namespace ostrel
