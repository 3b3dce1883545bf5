/*
 * Gathers the file names that a kit's uniforms and areas refer to, and brings RelatedFileInfos
 * into line with them. The getters walk the uniforms or areas anew on each call and keep nothing
 * between calls. UpdateRelatedFileInfos joins their lists with the attachments, has the entries
 * rebuilt and can have the dropped files deleted. OptimizeSameFPLogoFiles first points areas whose
 * logos share a fingerprint at one file, then relies on that update to drop the copies.
 */
#include <map>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "savedata/base/unique_names.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/optional_text.h"
#include "savedata/save_clock.h"
#include "savedata/services.h"

namespace ostrel {
namespace {

using NamesByFile = std::unordered_map<std::string, std::string>;

// As the user knows them.
NamesByFile OriginalNamesOfVectors(const std::vector<std::shared_ptr<UniformAreaSaveData>>& areas) {
    NamesByFile names;
    // emplace keeps an existing entry, so when two areas use the same vector file the original
    // name of the earlier area wins.
    for (const auto& area : areas) names.emplace(area->vectorFileName, area->TryGetOriginalVectorFileName());
    return names;
}

}  // namespace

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
    UniqueNames names;
    for (const auto& area : GetAllAreas()) {
        // A logo area without a logo file counts as empty, so its vectors are left out as well.
        if (area->IsEmpty() || area->logoType != Enums::PatchTypeEnum::logo) continue;
        for (const std::string& name : {area->vectorFileName, OrEmpty(area->patchProcessingData->vectorFileName)})
            if (!name.empty()) names.Add(name);
    }
    return names.Take();
}

// Screenshots come first, then logos, then vectors. A logo used on two areas is listed twice.
std::vector<std::string> SavedataKit::GetAllAssignedFileNames() const {
    std::vector<std::string> names = GetAllUniformScreenshotsNames();
    for (const auto& more : {GetAllUniformLogoFilenames(), GetAllVectorFilenames()})
        names.insert(names.end(), more.begin(), more.end());
    return names;
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataKit::GetAllLogoRFI() const {
    return FindLogoRFI(GetAllUniformLogoFilenames(), " assigned but not presente in RFI List");
}

// Counts areas, not uniforms: one uniform with the logo on two areas adds 2.
int SavedataKit::GetNumberOfRefToLogo(const std::string& filename) const {
    int count = 0;
    for (const auto& uniform : GetAllUniforms()) count += uniform->GetRefToLogoImage(filename);
    return count;
}

// Looks at the vector name of each area's patch. A name that stands only in the area's own
// vectorFileName gives 0.
int SavedataKit::GetNumberOfRefToVector(const std::string& filename) const {
    int count = 0;
    for (const auto& uniform : GetAllUniforms()) count += uniform->GetRefToVector(filename);
    return count;
}

std::string SavedataKit::GetOriginalVectorFileNameFromHashFileName(const std::string& hashFileName) const {
    // operator[] gives an empty string for a name that is not the vectorFileName of an area, which
    // includes names held only by a patch.
    return OriginalNamesOfVectors(GetAllAreas())[hashFileName];
}

void SavedataKit::UpdateRelatedFileInfos(bool deleteRemovedFiles) {
    std::vector<std::string> names = GetAllAssignedFileNames();
    const auto attachments = GetAllValidAttachmentsFileNames(false);
    names.insert(names.end(), attachments.begin(), attachments.end());
    // The laboratory can still go back to what was submitted, and needs its files for that.
    std::unordered_set<std::string> kept(names.begin(), names.end());
    // Submitted names go into kept alone, so the rebuild meets them through its first callback and
    // not in the list of assigned names.
    if (WFStatus == WorkflowStatus::REVIEW && SerializedPatchDataOnSubmit)
        for (const auto& patch : SerializedPatchDataOnSubmit->allSerializedCSPatchData)
            kept.insert({OrEmpty(patch->patchInfo->logoFilename), OrEmpty(patch->patchInfo->vectorFileName)});
    NamesByFile originalNames = OriginalNamesOfVectors(GetAllAreas());
    const auto removed = RebuildRelatedFileInfos(
        names, [&](const std::string& name) { return kept.contains(name); },
        [&](const std::string& name) { return originalNames[name]; });
    if (deleteRemovedFiles) DeleteUnusedFiles(removed);
}

void SavedataKit::OptimizeSameFPLogoFiles() {
    const size_t before = RelatedFileInfos.size();
    NamesByFile fingerprints;
    for (const auto& file : RelatedFileInfos) fingerprints.emplace(file->FileName, file->FingerPrint);
    // Areas stay in walking order within a group, so the first one visited decides which file the
    // group keeps.
    std::map<std::string, std::vector<std::shared_ptr<UniformAreaSaveData>>> areasByFingerprint;
    for (const auto& area : GetAllAreas()) {
        if (area->logoFileName.empty()) continue;
        const auto file = fingerprints.find(area->logoFileName);
        const bool isListed = file != fingerprints.end();
        if (isListed && !file->second.empty())
            areasByFingerprint[file->second].push_back(area);
        else
            engine::LogError(GetCurrentUTCTimeLogFormat() + " - In Kit " + GetName(false) + " File " +
                             area->logoFileName +
                             (isListed ? " RelatedFileInfos Fingerprint is null or empty during optimization procedure"
                                       : " is missing from RelatedFileInfos"));
    }
    // With a.png and b.png both at fingerprint AA, both areas end up with a.png. The assignment
    // runs from right to left, so area and patch get the same name; the first area keeps its own,
    // and its patch is matched to it.
    for (const auto& [fingerprint, areas] : areasByFingerprint)
        if (areas.size() > 1)
            for (const auto& area : areas)
                area->patchProcessingData->logoFilename = area->logoFileName = areas.front()->logoFileName;
    // Has to follow the renaming, because only then do the spare logos no longer count as
    // assigned.
    UpdateRelatedFileInfos(true);
    if (RelatedFileInfos.size() < before)
        engine::Log(engine::Format("{0} - <color=orange>Optimized RFI in Brochure \"{1}\" - {2} : {3} => {4}</color>",
                                   GetCurrentUTCTimeLogFormat(), GetName(false), ID, before, RelatedFileInfos.size()));
}

}  // namespace ostrel
