#include <algorithm>
#include <map>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/optional_text.h"
#include "savedata/save_clock.h"
#include "savedata/services.h"

namespace ostrel {

std::vector<std::string> SavedataKit::GetAllUniformScreenshotsNames() const {
    std::vector<std::string> names;
    for (const auto& uniform : GetAllUniforms())
        for (const auto* name : {&uniform->ScreenshotFrontFileName, &uniform->ScreenshotBackFileName})
            if (!name->empty()) names.push_back(*name);
    return names;
}

std::vector<std::string> SavedataKit::GetAllUniformLogoFilenames() const {
    std::vector<std::string> names;
    for (const auto& area : GetAllAreas())
        if (!area->logoFileName.empty()) names.push_back(area->logoFileName);
    return names;
}

std::vector<std::string> SavedataKit::GetAllVectorFilenames() const {
    std::vector<std::string> names;
    for (const auto& area : GetAllAreas()) {
        if (area->IsEmpty() || area->logoType != Enums::PatchTypeEnum::logo) continue;
        for (const std::string& name : {area->vectorFileName, OrEmpty(area->patchProcessingData->vectorFileName)})
            if (!name.empty() && std::ranges::count(names, name) == 0) names.push_back(name);
    }
    return names;
}

std::vector<std::string> SavedataKit::GetAllAssignedFileNames() const {
    std::vector<std::string> names = GetAllUniformScreenshotsNames();
    for (const auto& more : {GetAllUniformLogoFilenames(), GetAllVectorFilenames()})
        names.insert(names.end(), more.begin(), more.end());
    return names;
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataKit::GetAllLogoRFI() const {
    return FindLogoRFI(GetAllUniformLogoFilenames(), " assigned but not presente in RFI List");
}

int SavedataKit::GetNumberOfRefToLogo(const std::string& filename) const {
    int count = 0;
    for (const auto& uniform : GetAllUniforms()) count += uniform->GetRefToLogoImage(filename);
    return count;
}

int SavedataKit::GetNumberOfRefToVector(const std::string& filename) const {
    int count = 0;
    for (const auto& uniform : GetAllUniforms()) count += uniform->GetRefToVector(filename);
    return count;
}

std::string SavedataKit::GetOriginalVectorFileNameFromHashFileName(const std::string& hashFileName) const {
    for (const auto& area : GetAllAreas())
        if (!area->TryGetOriginalVectorFileName().empty() && area->vectorFileName == hashFileName)
            return area->TryGetOriginalVectorFileName();
    return {};
}

void SavedataKit::UpdateRelatedFileInfos(bool deleteRemovedFiles) {
    std::vector<std::string> names = GetAllAssignedFileNames();
    const auto attachments = GetAllValidAttachmentsFileNames(false);
    names.insert(names.end(), attachments.begin(), attachments.end());
    // The laboratory can still go back to what was submitted, and needs its files for that.
    std::vector<std::string> kept = names;
    if (WFStatus == WorkflowStatus::REVIEW && SerializedPatchDataOnSubmit)
        for (const auto& patch : SerializedPatchDataOnSubmit->allSerializedCSPatchData)
            kept.insert(kept.end(),
                        {OrEmpty(patch->patchInfo->logoFilename), OrEmpty(patch->patchInfo->vectorFileName)});
    const auto removed = RebuildRelatedFileInfos(
        names, [&](const std::string& name) { return std::ranges::count(kept, name) > 0; },
        [&](const std::string& name) { return GetOriginalVectorFileNameFromHashFileName(name); });
    if (deleteRemovedFiles) DeleteUnusedFiles(removed);
}

void SavedataKit::OptimizeSameFPLogoFiles() {
    const size_t before = RelatedFileInfos.size();
    std::map<std::string, std::vector<std::string>> namesByFingerprint;  // a name once for each area
    for (const std::string& name : GetAllUniformLogoFilenames()) {
        const auto entry = GetRelatedFileInfoByFilename(name);
        if (entry && entry->FingerPrintUpdated())
            namesByFingerprint[entry->FingerPrint].push_back(name);
        else
            engine::LogError(GetCurrentUTCTimeLogFormat() + " - In Kit " + GetName(false) + " File " + name +
                             (entry ? " RelatedFileInfos Fingerprint is null or empty during optimization procedure"
                                    : " is missing from RelatedFileInfos"));
    }
    for (const auto& [fingerprint, names] : namesByFingerprint) {
        if (names.size() < 2) continue;
        for (const auto& area : GetAllAreas()) {
            if (std::ranges::count(names, area->logoFileName) == 0) continue;
            area->logoFileName = names.front();
            area->patchProcessingData->logoFilename = names.front();
        }
    }
    UpdateRelatedFileInfos(true);
    if (RelatedFileInfos.size() < before)
        engine::Log(engine::Format("{0} - <color=orange>Optimized RFI in Brochure \"{1}\" - {2} : {3} => {4}</color>",
                                   GetCurrentUTCTimeLogFormat(), GetName(false), ID, before, RelatedFileInfos.size()));
}

}  // namespace ostrel
