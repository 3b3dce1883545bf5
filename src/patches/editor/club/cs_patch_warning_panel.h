#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/group.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "patches/form/patch_problems.h"

namespace ostrel {

// Lists the products that advise against the patch, or on which it is too large.
class CSPatchWarningPanel : public engine::Component, public engine::TakesCancel {
public:
    void ShowModalNoRecommended(const std::vector<NotRecommendedProduct>& products);
    void ShowModalSize(const std::vector<SizeInfoIncompatibility>& problems);
    void Dismiss() { Get<engine::Group>()->SetOpen(false, 0); }

    void OnWake() override { continueButton->onClick.Add(this, &CSPatchWarningPanel::OnContinuePressed); }
    bool OnCancel() override { return OnContinuePressed(), true; }

private:
    void Show(const char* titleKey, const char* messageKey);
    void AddRow(const std::string& product, const std::vector<std::string>& lines);  // the lines are markup
    void Fit();
    void OnContinuePressed() { Get<engine::Group>()->Close(); }

    UI_PARTS(UI_Text, header, message);
    UI_PARTS(engine::Object, dialog);
    UI_PARTS(engine::ScrollView, mainContainer);
    UI_PARTS(UI_ButtonBase, continueButton);
    UI_PARTS(engine::Template, productRow);
};

}  // namespace ostrel
