#include "patches/rules/club_shop_patch_manager.h"

#include "engine/core/log.h"
#include "foundation/utilities/ostrel_utilities.h"
#include "patches/rules/services.h"
#include "patches/rules/submitted_patches.h"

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
        if (patch->Carries(area)) return patch;
    return nullptr;
}

std::shared_ptr<SerializedKitPatchData> ClubShopPatchManager::GetSerializedCSPatchData() const {
    if (const auto kit = KitInClubShop()) return SerializePatches(*kit, AllCSPatchesData);
    engine::LogError("Selected KIT IS NULL: this function is probably being called in the wrong place");
    return std::make_shared<SerializedKitPatchData>();
}

void ClubShopPatchManager::AddPatchLogo(const std::string& logoFilename, engine::Shared<engine::Texture> logo) {
    if (logo) patchLogos.try_emplace(logoFilename, std::move(logo));
}

engine::Shared<engine::Texture> ClubShopPatchManager::LoadLogo(const SavedataKit& kit,
                                                               const std::string& logoFilename) {
    auto* pictures = ISavePictures::Find();
    if (pictures && !logoFilename.empty() && !patchLogos.contains(logoFilename)) {
        const auto logo = pictures->LoadImage(kit, logoFilename);
        if (logo) logo->SetOptions({.mipmaps = true});  // shown far smaller than it is
        AddPatchLogo(logoFilename, logo);
    }
    return GetPatchLogo(logoFilename);
}

engine::Shared<engine::Texture> ClubShopPatchManager::GetPatchLogo(const std::string& logoFilename) const {
    const auto found = patchLogos.find(logoFilename);
    return found == patchLogos.end() ? nullptr : found->second;
}

}  // namespace ostrel
