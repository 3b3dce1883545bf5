#pragma once
#include "engine/ui/controls/scroll_view.h"
#include "patches/profiles/patch_profile_ui.h"

namespace ostrel {

// The cards of a logo's profiles, or why there are none: <include file="PatchProfileList"/>.
class PatchProfileList : public engine::Component {
public:
    void CompileScroller(PatchProfiles profiles, const engine::Shared<engine::Texture>& preview,
                         const PatchProfileUI::Apply& onApply);
    void ShowLoading() { ShowReason("LOADING"); }
    void ShowNoResult() { ShowReason("PATCHPROFILE_NO_RESULT"); }
    void ShowPatchTypeNotCompatible() { ShowReason("PATCHPROFILE_PATCH_TYPE_NOT_COMPATIBLE"); }

    const PatchProfiles& Profiles() const { return m_profiles; }
    PatchProfileUI& Card(size_t index) const { return *patchUIProfiles[index]; }
    void MarkMatch(int index, bool canApplyPatchProfile);  // -1: none; a new match is scrolled to the top

private:
    void ShowReason(const char* key);
    void ScrollTo(const engine::Object& card);

    UI_PARTS(engine::ScrollView, patchScroller);
    UI_PARTS(engine::Object, noResult);
    UI_PARTS(UI_Text, noResultText);
    UI_PARTS(engine::Template, card);
    PatchProfiles m_profiles;
    std::vector<engine::Ref<PatchProfileUI>> patchUIProfiles;
    int m_match = -1;
};

void RegisterPatchProfilePanels();  // this list, the 3D configurator's, the badge and the chips

}  // namespace ostrel
