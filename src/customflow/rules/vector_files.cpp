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
    for (const auto& custom : bundle.Customs)
        for (const auto& patch : custom->AllPatches()) ListFileOnce(names, patch->VectorFileName);
    const std::vector<std::string> extensions = VectorExtensions();
    for (const std::string& name : bundle.GetAllValidAttachmentsFileNames(false))
        for (const std::string& extension : extensions)
            if (engine::ToLower(engine::FileExtension(name)) == "." + extension) ListFileOnce(names, name);
    return names;
}

std::vector<std::string> VectorFilesAttached(const SavedataCustomBundle& bundle) {
    std::vector<std::string> names;
    for (const auto& custom : bundle.Customs)
        for (const auto& patch : custom->AllPatches()) {
            ListFileOnce(names, patch->VectorFileName);
            ListFileOnce(names, patch->ReplacedVectorFile);
        }
    return names;
}

void ClearAllReplacedVectorData(SavedataCustomBundle& bundle) {
    engine::Log("ClearAllReplacedVectorData");
    for (const auto& custom : bundle.Customs)
        for (const auto& patch : custom->AllPatches()) patch->ReplacedVectorFile.clear();
}

}  // namespace ostrel
