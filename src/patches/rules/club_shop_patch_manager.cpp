#include "patches/rules/club_shop_patch_manager.h"

#include "engine/core/log.h"
#include "foundation/utilities/ostrel_utilities.h"
#include "patches/rules/services.h"
#include "patches/rules/submitted_patches.h"
#include "savedata/save_clock.h"

namespace ostrel {
namespace {

std::shared_ptr<SavedataKit> KitInClubShop() {
    auto* clubShop = IClubShopPatches::Find();
    return clubShop ? clubShop->GetSelectedKit() : nullptr;
}

}  // namespace

void ClubShopPatchManager::CompilePatchProcessingDataStructure(std::shared_ptr<SavedataKit> kit) {
    if (!kit) kit = KitInClubShop();
    AllCSPatchesData = kit ? GroupPatches(kit) : CSPatchList();
}

std::shared_ptr<CSPatchData> ClubShopPatchManager::FindPatchOf(const UniformAreaSaveData& area) const {
    for (const auto& patch : AllCSPatchesData)
        if (patch->IsEqual(*area.patchProcessingData, area.logoType)) return patch;
    return nullptr;
}

std::shared_ptr<SerializedKitPatchData> ClubShopPatchManager::GetSerializedCSPatchData() const {
    if (KitInClubShop()) return SerializePatches(AllCSPatchesData);
    engine::LogError("Selected KIT IS NULL: this function is probably being called in the wrong place");
    return SerializePatches({});
}

void ClubShopPatchManager::LoadLogos(const std::vector<std::shared_ptr<UniformAreaSaveData>>& areas,
                                     const SavedataKit& kit) {
    auto* pictures = ISavePictures::Find();
    for (const auto& area : areas) {
        if (area->IsEmpty() || area->logoType != Enums::PatchTypeEnum::logo) continue;
        if (patchLogos.contains(area->logoFileName)) continue;
        if (auto logo = pictures ? pictures->LoadImage(kit, area->logoFileName) : nullptr) {
            logo->SetOptions({.mipmaps = true});  // shown far smaller than it is
            patchLogos[area->logoFileName] = std::move(logo);
        } else {
            engine::Log(GetCurrentUTCTimeLogFormat() + " - Error in loading logo or screenshot");
        }
    }
}

engine::Shared<engine::Texture> ClubShopPatchManager::GetPatchLogo(const std::string& logoFilename) const {
    const auto found = patchLogos.find(logoFilename);
    return found == patchLogos.end() ? nullptr : found->second;
}

}  // namespace ostrel
