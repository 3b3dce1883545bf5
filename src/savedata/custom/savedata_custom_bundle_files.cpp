/*
 * Ties the file records of a bundle to the names its customs and attachments use. The customs
 * supply the names, and the base class matches them with RelatedFileInfos. UpdateRelatedFileInfos
 * must run after customs or attachments change, since lookups see only the records that are in the
 * list.
 */
#include <map>
#include <unordered_set>

#include "savedata/base/file_name_comparison.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

std::shared_ptr<RelatedFileInfo> SavedataCustomBundle::GetRelatedFileInfoByFilename(const std::string& filename) const {
    if (filename.empty()) return nullptr;
    // "crest.pdf" and "crest.svg" are two files, although the looser comparison cannot tell them apart.
    if (auto entry = SavedataBase::GetRelatedFileInfoByFilename(filename)) return entry;
    // The first loose match in list order wins, so the order of the records matters here.
    for (const auto& entry : RelatedFileInfos)
        if (!entry->FileName.empty() && AreFileNamesEqualIgnoreAdditionalInformations(filename, entry->FileName))
            return entry;
    return nullptr;
}

std::vector<std::shared_ptr<RelatedFileInfo>> SavedataCustomBundle::GetAllLogoRFI() const {
    std::vector<std::string> names;
    for (const auto& custom : Customs) {
        const auto logos = custom->GetAssignedLogoFilenames();
        names.insert(names.end(), logos.begin(), logos.end());
    }
    return FindLogoRFI(names, " assigned but not present in RFI List");
}

void SavedataCustomBundle::UpdateRelatedFileInfos(bool deleteRemovedFiles) {
    std::vector<std::string> names;
    std::map<std::string, std::string> originalNames;
    // An empty original name leaves the slot open, so a later logo or attachment with the same
    // file can still fill it; once filled, it stays.
    const auto noteOriginalName = [&](const std::string& name, const std::string& originalName) {
        std::string& noted = originalNames[name];
        if (noted.empty()) noted = originalName;
    };
    for (const auto& custom : Customs) {
        const auto files = custom->GetAllAssignedFileNames();
        names.insert(names.end(), files.begin(), files.end());
        for (const auto& logo : custom->GetAllPatchLogos(CustomProductType::NONE, ""))
            noteOriginalName(logo->GetVectorFilename(), logo->TryGetOriginalVectorFilename());
    }
    for (const auto& attachment : Attachments)
        noteOriginalName(attachment->attachmentFileName, attachment->attachmentOriginalFileName);
    const auto attachments = GetAllValidAttachmentsFileNames(false);
    names.insert(names.end(), attachments.begin(), attachments.end());

    // The files of old customs are not all known by name.
    const bool keepAll = ContainsOldVersionCustom();
    // A stamped record also counts as used under its plain name: "logo_20230105143000.png" stays
    // while "logo.png" is assigned. The reverse does not hold, so "crest.png" goes when only a
    // stamped crest is assigned.
    const std::unordered_set<std::string> used(names.begin(), names.end());
    const auto isUsed = [&](const std::string& name) {
        return keepAll || used.contains(name) || used.contains(RemoveDateFromFilename(name));
    };
    const auto removed =
        RebuildRelatedFileInfos(names, isUsed, [&](const std::string& name) { return originalNames[name]; });
    // The record list is rebuilt in either case; the flag decides only about the files.
    if (deleteRemovedFiles) DeleteUnusedFiles(removed);
}

}  // namespace ostrel
