#include "patches/editor/patch_configurator_logo_library_panel.h"

#include "foundation/dialogs/dialogs.h"
#include "logos/library/logo_library_manager.h"

namespace ostrel {

void PatchConfiguratorLogoLibraryPanel::Compile(PatchSubForm& form) {
    m_form = &form;
    CompileLogoLibraryPanel();
}

void PatchConfiguratorLogoLibraryPanel::Clear() {
    m_request.Drop();
    m_form = nullptr;
    list->ShowNoResult();
}

void PatchConfiguratorLogoLibraryPanel::OnPatchEdited() {
    if (m_form->VectorFilePath() != m_vectorFilePath) CompileLogoLibraryPanel();
    FindMatchingPatchProfilesWithCurrentEditings();
}

void PatchConfiguratorLogoLibraryPanel::CompileLogoLibraryPanel() {
    const engine::Owner request = m_request.Begin();
    m_vectorFilePath = m_form->VectorFilePath();
    m_answer.reset();
    m_hash.clear();
    if (m_form->Picture().type != Enums::PatchTypeEnum::logo) return list->ShowPatchTypeNotCompatible();
    if (!m_vectorFilePath.empty()) m_hash = LogoLibraryManager::GetHashOfFile(m_vectorFilePath);
    if (m_hash.empty()) return list->ShowNoResult();
    list->ShowLoading();
    LogoLibraryManager::Self()->GetLogoByHash(m_hash,
                                              Guard(request, [this](const LogoDataPtr& logo) { OnLogo(logo); }));
}

void PatchConfiguratorLogoLibraryPanel::OnLogo(const LogoDataPtr& logo) {
    m_answer = logo;
    onAnswered.Raise();
    const PatchProfiles profiles = logo ? m_form->OfferedProfiles(*logo) : PatchProfiles();
    if (profiles.empty()) return list->ShowNoResult();
    LogoLibraryManager& library = *LogoLibraryManager::Self();
    library.GetLogoPreview(logo->id, library.DefaultPreviewQuality(),
                           Guard(m_request.Current(), [this, profiles](const engine::Shared<engine::Texture>& preview) {
                               CompileScroller(profiles, preview);
                           }));
}

void PatchConfiguratorLogoLibraryPanel::CompileScroller(PatchProfiles profiles,
                                                        const engine::Shared<engine::Texture>& preview) {
    list->CompileScroller(std::move(profiles), preview, [this](const PatchProfile& profile) {
        ApplySelectedPatchProfileToCurrentEditingPatch(profile);
    });
    for (size_t i = 0; i < list->Profiles().size(); ++i) {
        list->Card(i).ShowApplicability(m_form->GetQuantityProductsPatchProfileCanBeApplied(list->Profiles()[i]));
        list->Card(i).ShowNotRecommended(m_form->IsNotRecommended(list->Profiles()[i]));
    }
    FindMatchingPatchProfilesWithCurrentEditings();
}

void PatchConfiguratorLogoLibraryPanel::FindMatchingPatchProfilesWithCurrentEditings() {
    list->MarkMatch(m_form->FindMatchingPatchProfile(list->Profiles()), m_form->CanEditPatchDetails());
}

void PatchConfiguratorLogoLibraryPanel::ApplySelectedPatchProfileToCurrentEditingPatch(const PatchProfile& profile) {
    if (!m_form->Accepts(profile)) return Tell("TOBEIMPLEMENTED_TITLE", "ERROR_PATCH_PROFILE_NOT_COMPATIBLE");
    Ask(m_request.Current(),
        {"PATCHPROFILE_APPLICATION_WARNING_TITLE", "PATCHPROFILE_APPLICATION_WARNING_MESSAGE", "CONFIRM", "CANCEL"},
        [this, profile] { m_form->ApplyPatchProfile(profile); });
}

}  // namespace ostrel
