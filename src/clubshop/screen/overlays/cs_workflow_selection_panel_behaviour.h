#pragma once
#include "clubshop/rules/workflow_choice.h"
#include "engine/core/fields.h"
#include "engine/ui/pointer.h"
#include "foundation/screens/screen.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class SavedataKit;

// Where a shop chooses the patch workflow of a kit.
class CSWorkflowSelectionPanelBehaviour : public Screen<CSWorkflowSelectionPanelBehaviour>, public engine::TakesCancel {
public:
    using Chosen = std::function<void(Enums::CSPatchWorkflow)>;
    // One of the two is told, once. Confirming the workflow that the kit has counts as going back.
    void Show(const OstrelUserData& user, const SavedataKit& kit, Chosen onChosen, std::function<void()> onBack);
    void Dismiss();  // nobody is told

    void OnWake() override;
    bool OnCancel() override { return OnBackPressed(), true; }

private:
    void CompilePanel();
    void OnContinueButtonPressed();
    void OnBackPressed();

    UI_PARTS(UI_ButtonBase, clubShopPurpose, supplyPurpose, laboratoryWay, hubWay, confirmWorkflow, leaveWorkflows);
    UI_PARTS(engine::Object, ways, kitDisclaimer, wfLabNoLongerAvailableDisclaimer);
    UI_PARTS(UI_Text, kitDisclaimerText);

    WorkflowChoice m_choice;
    Enums::CSPatchWorkflow m_previous = Enums::CSPatchWorkflow::NONE;
    bool m_isShop = false;
    Chosen m_onChosen;
    std::function<void()> m_onBack;
};

}  // namespace ostrel
