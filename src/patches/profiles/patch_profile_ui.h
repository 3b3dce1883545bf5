#pragma once
#include <functional>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/gfx/texture.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/shape.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "patches/profiles/patch_color_chips.h"
#include "patches/profiles/patch_compatibility_manager.h"

namespace ostrel {

// The card of one profile.
class PatchProfileUI : public engine::Component {
public:
    using Apply = std::function<void(const PatchProfile&)>;

    void CompileUI(engine::Shared<engine::Texture> preview, const PatchProfile& profile, Apply onApplyPatch);
    void ShowApplicability(const PatchProfileApplicationResult& areas);
    void ShowNotRecommended(bool isNotRecommended) { notRecommendedIcon->GetObject().SetActive(isNotRecommended); }
    void SetMatchStatus(bool status, bool canApplyPatchProfile);
    void SetNotInteractable();  // it is too large

private:
    void ShowClubShopDetails(const PatchProfile& profile);
    void AddDetail(const std::string& title, const std::string& value);
    void AddSize(const char* titleKey, const std::string& size);

    UI_PARTS(engine::Shape, frame);
    UI_PARTS(engine::Image, imagePreview);
    UI_PARTS(engine::Badge, counterApplicability, notRecommendedIcon);
    UI_PARTS(UI_ButtonBase, confirmButton);
    UI_PARTS(engine::Object, details);
    UI_PARTS(PatchColorChips, colorGroup);
    UI_PARTS(engine::Template, detail);
};

}  // namespace ostrel
