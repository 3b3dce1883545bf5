/*
 * Makes two kinds of copies of a custom. A duplicate gets a new ID, and file names that contain
 * the old ID are changed to match; a clone keeps the ID, the bundle and the file names. Only the
 * record is copied here, while the files on disk are left to the caller.
 */
#include <algorithm>

#include "engine/core/files/digest.h"
#include "engine/core/text/text.h"
#include "savedata/base/concerns.h"
#include "savedata/custom/savedata_custom.h"
#include "savedata/custom/savedata_custom_fields.h"

namespace ostrel {

// The list is new but the patches are shared, so a change made through it reaches the custom. The
// renaming in CreateNewCustomDuplicate relies on this.
std::vector<std::shared_ptr<CustomPatchInfo>> SavedataCustom::AllPatches() const {
    std::vector<std::shared_ptr<CustomPatchInfo>> patches;
    if (!CustomFlowInfo) return patches;
    for (const auto& product : CustomFlowInfo->ProductInfos)
        patches.insert(patches.end(), product->LogoInfos.begin(), product->LogoInfos.end());
    return patches;
}

// Older saves name files after the custom. Vector files keep their names in the record, so they must on disk.
std::string SavedataCustom::GetFileNameInDuplicate(const std::string& fileName, const std::string& newCustomID) const {
    // With customID "c1" and the new ID "c2", "c1_front.png" becomes "c2_front.png", while
    // "logo.png" stays as it is.
    if (customID.empty() || !engine::Contains(fileName, customID)) return fileName;
    const bool isVector =
        CustomFlowInfo && std::ranges::any_of(CustomFlowInfo->ProductInfos, [&](const auto& product) {
            return std::ranges::count(product->LogoInfos, fileName, &CustomPatchInfo::VectorFileName) > 0;
        });
    return isVector ? fileName : engine::Replace(fileName, customID, newCustomID);
}

std::shared_ptr<SavedataCustom> SavedataCustom::CreateNewCustomDuplicate() const {
    if (customID.empty()) return nullptr;
    auto copy = engine::json::CopyShared(*this);
    copy->customID = engine::NewGuid();

    // Runs on the source, not on the copy: it needs the old ID, and it looks for vector names in
    // patches that do not change during the renaming.
    const auto rename = [&](std::string& name) { name = GetFileNameInDuplicate(name, copy->customID); };
    for (const TextField field : AllScreenshotFields()) rename((*copy).*field);
    if (IsOldVersion()) {
        std::ranges::for_each(copy->ShirtLogoFilenames, rename);
        std::ranges::for_each(copy->ShortsLogoFilenames, rename);
        rename(copy->ShirtLoghiTexFilename);
        rename(copy->ShortsLoghiTexFilename);
    }
    // VectorFileName is left alone, in line with the exception in GetFileNameInDuplicate.
    for (const auto& patch : copy->AllPatches()) rename(patch->LogoFileName);
    Forget(*copy, {Concern::Round});
    return copy;
}

// Copies field by field into a fresh custom. A field that is not named here keeps its default, so
// a new field that clones need has to be added by hand.
std::shared_ptr<SavedataCustom> SavedataCustom::Clone() const {
    auto clone = std::make_shared<SavedataCustom>();
    clone->savedataVersion = savedataVersion;
    clone->customID = customID;
    // The clone still points to the source's bundle until it is put into another one.
    clone->parentBundle = parentBundle;
    clone->category = category;
    clone->numberByCategory = numberByCategory;
    clone->Details = Details;
    for (const TextField field :
         {&SavedataCustom::ShirtProductID, &SavedataCustom::ShortsProductID, &SavedataCustom::SocksProductID,
          &SavedataCustom::ShirtTemplateID, &SavedataCustom::SocksTemplateID})
        (*clone).*field = this->*field;
    for (const TextField field : AllScreenshotFields()) (*clone).*field = this->*field;
    for (const ListField field :
         {&SavedataCustom::ShirtBodyColors, &SavedataCustom::ShortsBodyColors, &SavedataCustom::SocksBodyColors,
          &SavedataCustom::ShirtNeckColors, &SavedataCustom::ShirtHeroColors, &SavedataCustom::ShortsHeroColors,
          &SavedataCustom::SocksHeroColors, &SavedataCustom::ShirtTemplateColors, &SavedataCustom::SocksTemplateColors,
          &SavedataCustom::ShirtAreaNames, &SavedataCustom::ShortsAreaNames, &SavedataCustom::SocksAreaNames})
        (*clone).*field = this->*field;
    // Patches hang on CustomFlowInfo, so it is cloned and not shared. If the source has none, the
    // clone keeps the one it was constructed with.
    if (CustomFlowInfo) clone->CustomFlowInfo = CustomFlowInfo->Clone();
    return clone;
}

}  // namespace ostrel
