/*
 * Answers which files a custom uses and reads or writes the fields that hold their names.
 * Screenshot fields are found through the product table by position, with a separate list for the
 * shots of the complete outfit. The collecting methods build on each other: screenshots, logos and
 * vector files are gathered separately and then merged without duplicates. A bundle uses the
 * merged list to decide which file records stay, so a name left out of it can cost the file. Old
 * customs keep logo names in lists of their own, newer ones in their patches.
 */
#include <algorithm>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "savedata/base/file_name_comparison.h"
#include "savedata/base/unique_names.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/custom/savedata_custom_fields.h"
#include "savedata/services.h"

// The screenshots and other files of a custom. All lie in the folder of its bundle.
namespace ostrel {
namespace {

std::vector<std::string> WithoutEmpty(std::vector<std::string> names) {
    std::erase(names, "");
    return names;
}

}  // namespace

// Null means that the product has no fields or no screenshot for this position; callers must test
// it before they use this->*.
TextField SavedataCustom::ScreenshotField(CustomProductType productType, ScreenshotPosition position) {
    const auto* fields = FieldsOf(productType);
    if (!fields) return nullptr;
    // Socks look the same from both sides.
    if (productType == CustomProductType::SOCKS && position == ScreenshotPosition::OTHERSIDE)
        position = ScreenshotPosition::SIDE;
    const size_t index = static_cast<size_t>(position);
    return index < fields->screenshots.size() ? fields->screenshots[index] : nullptr;
}

std::string SavedataCustom::GetScreenshotName(CustomProductType productType, ScreenshotPosition position) const {
    // NONE stands for the complete outfit here.
    if (productType == CustomProductType::NONE) return GetCompleteScreenshotName(position);
    const TextField field = ScreenshotField(productType, position);
    return field ? this->*field : std::string();
}

// Prefers the complete outfit, then takes the first product in the order of kCustomProducts that
// has a front shot. The result is empty if there is none.
std::string SavedataCustom::GetFirstFrontScreenshotName() const {
    std::string name = GetCompleteScreenshotName(ScreenshotPosition::FRONT);
    for (const CustomProductType type : kCustomProducts)
        if (name.empty()) name = GetScreenshotName(type, ScreenshotPosition::FRONT);
    return name;
}

void SavedataCustom::SetScreenshotName(CustomProductType productType, ScreenshotPosition position,
                                       const std::string& screenshotName) {
    // Without a matching field nothing is stored. For socks, writing OTHERSIDE replaces the name
    // of SIDE, since both share one field.
    if (const TextField field = ScreenshotField(productType, position)) this->*field = screenshotName;
}

std::string SavedataCustom::GetCompleteScreenshotName(ScreenshotPosition position) const {
    const size_t index = static_cast<size_t>(position);
    return index < kCompleteScreenshots.size() ? this->*kCompleteScreenshots[index] : std::string();
}

void SavedataCustom::SetCompleteScreenshotName(ScreenshotPosition position, const std::string& screenshotName) {
    const size_t index = static_cast<size_t>(position);
    if (index < kCompleteScreenshots.size()) this->*kCompleteScreenshots[index] = screenshotName;
}

// Covers only products that the custom has. Names may be empty here, because fields without a
// screenshot are not filtered out.
std::vector<std::string> SavedataCustom::GetAllScreenshotNames() const {
    std::vector<std::string> names;
    for (const CustomProductType type : kCustomProducts) {
        const auto& fields = *FieldsOf(type);
        if ((this->*fields.productID).empty()) continue;
        for (const TextField field : fields.screenshots) names.push_back(this->*field);
    }
    // A complete outfit needs at least two products; a single one has no such shots.
    if (CountProducts() >= 2)
        for (const TextField field : kCompleteScreenshots) names.push_back(this->*field);
    return names;
}

// Returns true if a needed screenshot is missing, not if all are there. Without a bundle or a
// folder service no file counts as present.
bool SavedataCustom::CheckScreenshots() const {
    auto* folders = ISaveFolders::Find();
    const auto bundle = GetBundle();
    const auto isPresent = [&](TextField field) {
        const std::string& name = this->*field;
        return !name.empty() && bundle && folders && folders->FileExists(*bundle, name);
    };
    // The other side may have been left out.
    const auto areMissing = [&](const std::vector<TextField>& views) {
        // The first three views must exist. The fourth is missing only if it has a name but no
        // file: an empty name passes, a name without its file does not.
        for (size_t i = 0; i < views.size(); ++i)
            if (!isPresent(views[i]) && (i < 3 || !(this->*views[i]).empty())) return true;
        return false;
    };
    for (const CustomProductType type : kCustomProducts) {
        const auto& fields = *FieldsOf(type);
        if (!(this->*fields.productID).empty() && areMissing(fields.screenshots)) return true;
    }
    return CountProducts() >= 2 && areMissing(kCompleteScreenshots);
}

// Takes the fields of all products, including those the custom does not have, so names left over
// from a removed product are found too.
std::vector<TextField> SavedataCustom::AllScreenshotFields() {
    std::vector<TextField> all;
    for (const CustomProductType type : kCustomProducts) {
        const auto& fields = FieldsOf(type)->screenshots;
        all.insert(all.end(), fields.begin(), fields.end());
    }
    all.insert(all.end(), kCompleteScreenshots.begin(), kCompleteScreenshots.end());
    return all;
}

std::vector<std::string> SavedataCustom::GetAssignedScreenshotNames() const {
    std::vector<std::string> names;
    // Stored names may contain a folder; only the file name is compared with the records.
    for (const TextField field : AllScreenshotFields()) names.push_back(engine::FileName(this->*field));
    return WithoutEmpty(names);
}

std::vector<std::string> SavedataCustom::GetAssignedLogoFilenames() const {
    std::vector<std::string> names;
    if (IsOldVersion()) {
        names = ShirtLogoFilenames;
        names.insert(names.end(), ShortsLogoFilenames.begin(), ShortsLogoFilenames.end());
    } else {
        // Patches of other types are passed over here, but their vector files still count in
        // GetAllAssignedVectorFileNames.
        for (const auto& patch : AllPatches())
            if (patch->LogoType == Enums::PatchTypeEnum::logo) names.push_back(patch->LogoFileName);
    }
    return WithoutEmpty(names);
}

// Only for old customs; others get an error in the log and an empty list, which is why
// GetAllAssignedFileNames checks the version first. Names may be empty.
std::vector<std::string> SavedataCustom::GetAssignedLoghiTexFilenames() const {
    std::vector<std::string> names;
    if (!IsOldVersion()) {
        engine::LogError("LoghiTex does not exist for Customs created with QVD6.0+");
        return names;
    }
    if (HasProductShirt()) names.push_back(ShirtLoghiTexFilename);
    if (HasProductShorts()) names.push_back(ShortsLoghiTexFilename);
    return names;
}

// Patches that share a vector file yield its name once.
std::vector<std::string> SavedataCustom::GetAllAssignedVectorFileNames() const {
    UniqueNames names;
    for (const auto& patch : AllPatches()) names.Add(patch->VectorFileName);
    return WithoutEmpty(names.Take());
}

// A new kind of file has to be added here, or UpdateRelatedFileInfos of the bundle will treat it
// as unused.
std::vector<std::string> SavedataCustom::GetAllAssignedFileNames() const {
    UniqueNames names;
    names.Add(GetAssignedScreenshotNames());
    names.Add(GetAssignedLogoFilenames());
    if (IsOldVersion()) names.Add(WithoutEmpty(GetAssignedLoghiTexFilenames()));
    names.Add(GetAllAssignedVectorFileNames());
    return names.Take();
}

std::vector<std::string> SavedataCustom::GetAllLogoTexturesAndVectorFileNames() const {
    UniqueNames names;
    names.Add(GetAssignedLogoFilenames());
    names.Add(GetAllAssignedVectorFileNames());
    return names.Take();
}

// Gives pointers to the names themselves, so that a caller can change them in place; empty ones
// are included. They are valid only while the logo lists and the patches stay as they are.
std::vector<std::string*> SavedataCustom::FieldsWithFileNames() {
    std::vector<std::string*> fields{&ShirtLoghiTexFilename, &ShortsLoghiTexFilename};
    for (const TextField field : AllScreenshotFields()) fields.push_back(&(this->*field));
    for (auto* logos : {&ShirtLogoFilenames, &ShortsLogoFilenames})
        for (std::string& name : *logos) fields.push_back(&name);
    for (const auto& patch : AllPatches())
        for (auto* name : {&patch->LogoFileName, &patch->VectorFileName, &patch->ReplacedVectorFile})
            fields.push_back(name);
    return fields;
}

std::string SavedataCustom::RemoveDateFromFilename(const std::string& filename) {
    // The namespace is needed: without it the method would call itself.
    return ostrel::RemoveDateFromFilename(filename);
}

// Drops the time stamp from a patch's logo name if the bundle has a record under the plain name:
// "crest_20230105143000.png" becomes "crest.png" when that record exists. Other names stay, and
// without a bundle nothing happens.
void SavedataCustom::UpdatePatchInfoFileNames() {
    const auto bundle = GetBundle();
    if (!bundle) return;
    for (const auto& patch : AllPatches())
        for (const auto& file : bundle->GetAllLogoRFI())
            if (RemoveDateFromFilename(patch->LogoFileName) == file->FileName) patch->LogoFileName = file->FileName;
}

}  // namespace ostrel
