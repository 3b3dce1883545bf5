#include "patches/profiles/ui_patch_profiles_panel.h"

#include "logos/library/logo_library_manager.h"
#include "patches/rules/patch_size_utils.h"
#include "savedata/services.h"

namespace ostrel {
namespace {

glm::vec2 SizeOfProfile(const PatchProfile& profile) {
    return {PatchSizeUtils::OrZero(profile.width), PatchSizeUtils::OrZero(profile.height)};
}

bool IsLargerThanArea(const PatchProfile& profile, CustomProductType product, glm::vec2 maxSize) {
    constexpr float kMillimetres = 10;
    auto* papers = IPaperSizes::Find();
    if (!papers) return false;
    const glm::vec2 size = SizeOfProfile(profile) * kMillimetres / papers->GetPaperSize(product);
    return size.x > maxSize.x || size.y > maxSize.y;
}

}  // namespace

void UIPatchProfilesPanel::Fetch(Logo logo, bool keepsEmptyList, std::function<void(const PatchProfiles&)> then) {
    if (currentCustomPatchInfo != logo.patchInfo) {
        m_request.Drop();
        list->ShowNoResult();
    }
    currentCustomPatchInfo = logo.patchInfo;
    const auto report = Guard(m_request.Current(), [this, then](const PatchProfiles& profiles) {
        OnLogoLibraryPatchProfilesUpdated.Raise(static_cast<int>(profiles.size()));
        if (then) then(profiles);
    });
    const std::string& path = logo.vectorFilePath;
    if (const auto known = downloadedPatchProfiles.find(path); known != downloadedPatchProfiles.end())
        return report(known->second);
    const std::string hash = LogoLibraryManager::GetHashOfFile(path);
    if (hash.empty()) return report(PatchProfiles());
    LogoLibraryManager::Self()->GetLogoByHash(hash, engine::Guard(this, [=, this](const LogoDataPtr& found) {
                                                  PatchProfiles profiles =
                                                      GetProfilesOfType(found.get(), PatchProfile::kOfCustomFlow);
                                                  std::erase_if(profiles, [](const PatchProfile& profile) {
                                                      const glm::vec2 size = SizeOfProfile(profile);
                                                      return size.x <= 0 || size.y <= 0;
                                                  });
                                                  if (found && (keepsEmptyList || !profiles.empty()))
                                                      downloadedPatchProfiles.emplace(path, profiles);
                                                  report(profiles);
                                              }));
}

void UIPatchProfilesPanel::LoadCustomPatchProfiles(Logo logo) {
    Fetch(std::move(logo), true, {});
}

void UIPatchProfilesPanel::Compile(Logo logo, PatchProfileUI::Apply onProfileSelected,
                                   engine::Shared<engine::Texture> preview, glm::vec2 maxSize, bool wasProfileApplied) {
    m_request.Drop();
    currentCustomPatchInfo = logo.patchInfo;
    list->ShowLoading();
    Fetch(std::move(logo), false, [=, this](const PatchProfiles& profiles) {
        list->CompileScroller(profiles, preview, onProfileSelected);
        for (size_t i = 0; i < profiles.size(); ++i)
            if (IsLargerThanArea(profiles[i], currentCustomPatchInfo->ProductType, maxSize))
                list->Card(i).SetNotInteractable();
        list->MarkMatch(FindMatchingProfile(*currentCustomPatchInfo, profiles, !wasProfileApplied), true);
    });
}

std::optional<PatchProfile> UIPatchProfilesPanel::GetMatchingProfile() const {
    const int index =
        currentCustomPatchInfo ? FindMatchingProfile(*currentCustomPatchInfo, list->Profiles(), true) : -1;
    if (index < 0) return std::nullopt;
    return list->Profiles()[static_cast<size_t>(index)];
}

}  // namespace ostrel
