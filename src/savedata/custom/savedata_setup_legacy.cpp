#include "savedata/custom/savedata_setup_legacy.h"

#include <algorithm>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/routine.h"
#include "foundation/not_implemented.h"
#include "savedata/services.h"

JSON_INSTANTIATE_SHARED(ostrel::SavedataSetup_Legacy)

namespace ostrel {

void SavedataSetup_Legacy::SetCSPatchWorkflow(Enums::CSPatchWorkflow) {
    engine::LogError("ERROR: Why are you setting the CSPatchWorkflow of a Custom/Setup?");
}
void SavedataSetup_Legacy::SetDetail(const std::string&) {
    throw NotImplemented("a setup has no detail");
}
std::string SavedataSetup_Legacy::GetDetail() const {
    throw NotImplemented("a setup has no detail");
}

engine::Routine SavedataSetup_Legacy::UpdateFingerprint(std::shared_ptr<ICloudSave> savedata,
                                                        std::function<void()> onComplete) {
    co_await engine::NextFrame();
    if (auto* cloud = ICloudSync::Find()) cloud->RemoveFingerprintCoroutineFromRunningDictionary(savedata->GetID());
    if (onComplete) onComplete();
}

std::vector<std::string SavedataSetup_Legacy::*> SavedataSetup_Legacy::AllScreenshotFields() {
    using S = SavedataSetup_Legacy;
    return {&S::SetupScreenshotFRONTSHIRT,    &S::SetupScreenshotBACKSHIRT,    &S::SetupScreenshotSIDESHIRT,
            &S::SetupScreenshotFRONTSHORTS,   &S::SetupScreenshotBACKSHORTS,   &S::SetupScreenshotSIDESHORTS,
            &S::SetupScreenshotFRONTSOCKS,    &S::SetupScreenshotBACKSOCKS,    &S::SetupScreenshotSIDESOCKS,
            &S::SetupScreenshotFRONTCOMPLETE, &S::SetupScreenshotBACKCOMPLETE, &S::SetupScreenshotSIDECOMPLETE};
}

void SavedataSetup_Legacy::ReplaceScreenshotsPathWithFilenames() {
    engine::Log("<color=orange>Replace Screenshots Paths with Filenames </color>");
    for (const auto field : AllScreenshotFields()) this->*field = engine::FileName(this->*field);
}

std::vector<std::string> SavedataSetup_Legacy::GetAssignedScreenshotNames() const {
    std::vector<std::string> names;
    for (const auto field : AllScreenshotFields()) names.push_back(engine::FileName(this->*field));
    std::erase(names, "");
    return names;
}

std::vector<std::string> SavedataSetup_Legacy::GetAssignedLogoAndLoghiTexNames(bool excludeLoghiTex) const {
    std::vector<std::string> names = ShirtLogoFilenames;
    if (!excludeLoghiTex) names.push_back(ShirtLoghiTexFilename);
    names.insert(names.end(), ShortsLogoFilenames.begin(), ShortsLogoFilenames.end());
    if (!excludeLoghiTex) names.push_back(ShortsLoghiTexFilename);
    std::erase(names, "");
    return names;
}

std::vector<std::string> SavedataSetup_Legacy::GetAllAssignVectorFileNames() const {
    std::vector<std::string> names;
    if (!CustomFlowInfo) return names;
    for (const auto& product : CustomFlowInfo->ProductInfos)
        for (const auto& patch : product->LogoInfos)
            if (!patch->VectorFileName.empty() && std::ranges::count(names, patch->VectorFileName) == 0)
                names.push_back(patch->VectorFileName);
    return names;
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataSetup_Legacy::GetAllLogoRFI() const {
    return FindLogoRFI(GetAssignedLogoAndLoghiTexNames(true), " assigned but not presente in RFI List");
}

void SavedataSetup_Legacy::UpdateRelatedFileInfos(bool deleteRemovedFiles) {
    std::vector<std::string> names = GetAssignedScreenshotNames();
    for (const auto& more : {GetAssignedLogoAndLoghiTexNames(false), GetAllAssignVectorFileNames()})
        names.insert(names.end(), more.begin(), more.end());
    const auto removed = RebuildRelatedFileInfos(
        names, [&](const std::string& name) { return std::ranges::count(names, name) > 0; },
        [](const std::string&) { return std::string(); });
    if (!deleteRemovedFiles) return;
    for (const std::string& name : removed) engine::Log("The file stays on the device: " + name);
}

}  // namespace ostrel
