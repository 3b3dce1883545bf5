#include "clubshop/screen/overlays/cs_workflow_selection_panel_behaviour.h"

#include "clubshop/rules/compatibility.h"
#include "foundation/dialogs/dialogs.h"

namespace ostrel {

void CSWorkflowSelectionPanelBehaviour::OnWake() {
    const auto onPress = [this](UI_ButtonBase& button, auto choose) {
        button.onClick.Add(this, [this, choose] {
            choose();
            CompilePanel();
        });
    };
    onPress(*clubShopPurpose, [this] { m_choice.ChoosePurpose(WorkflowChoice::Purpose::ClubShop); });
    onPress(*supplyPurpose, [this] { m_choice.ChoosePurpose(WorkflowChoice::Purpose::Supply); });
    onPress(*laboratoryWay, [this] { m_choice.ChooseLaboratory(); });
    onPress(*hubWay, [this] { m_choice.ChooseHub(); });
    confirmWorkflow->onClick.Add(this, &CSWorkflowSelectionPanelBehaviour::OnContinueButtonPressed);
    leaveWorkflows->onClick.Add(this, [this] { Close(); });
}

void CSWorkflowSelectionPanelBehaviour::Show(const OstrelUserData& user, const SavedataKit& kit, Chosen onChosen) {
    using enum Enums::CSPatchWorkflow;
    m_previous = kit.CSPatchWorkflow;
    m_isShop = user.Type == OstrelUserData::UserType::Store;
    m_choice = WorkflowChoice(user, m_previous,
                              {.hasFreeAreas = kit.KitContainsFreeCustomizationAreas(),
                               .hasLaboratoryFreeAreas = kit.KitContainsFreeCustomizationAreasLab(),
                               .hasNamePatch = kit.KitContainsNamePatch(),
                               .fontsSuitClubShopLab = AreFontCompatibleWithCSFlow(CSLAB, kit),
                               .fontsSuitSupplyLab = AreFontCompatibleWithCSFlow(FORNITURA, kit)});
    m_onChosen = std::move(onChosen);
    Open();
    CompilePanel();
}

void CSWorkflowSelectionPanelBehaviour::CompilePanel() {
    const auto show = [](UI_ButtonBase& button, const WorkflowChoice::Way& way) {
        button.GetObject().SetActive(way.isShown);
        button.SetInteractable(way.takesInput);
        button.SetStyle(way.isChosen ? "tile chosen" : "tile");
    };
    show(*clubShopPurpose, {true, m_isShop, m_choice.GetPurpose() == WorkflowChoice::Purpose::ClubShop});
    show(*supplyPurpose, {true, m_isShop, m_choice.GetPurpose() == WorkflowChoice::Purpose::Supply});
    ways->SetActive(m_choice.Hub().isShown);
    show(*laboratoryWay, m_choice.Laboratory());
    show(*hubWay, m_choice.Hub());

    std::vector<std::string> reasons = m_choice.DisclaimerKeys();
    for (std::string& reason : reasons) reason = TextOf(reason);
    kitDisclaimer->SetActive(!reasons.empty());
    kitDisclaimerText->SetText(engine::Join(reasons, "\n"));
    wfLabNoLongerAvailableDisclaimer->SetActive(m_choice.HasLostLaboratory());
    confirmWorkflow->SetInteractable(m_isShop && m_choice.CanConfirm());
}

void CSWorkflowSelectionPanelBehaviour::OnContinueButtonPressed() {
    if (m_choice.Chosen() == m_previous) return Close();
    const auto confirm = [this] {
        const Chosen onChosen = m_onChosen;
        Close();
        if (onChosen) onChosen(m_choice.Chosen());
    };
    if (m_previous == Enums::CSPatchWorkflow::NONE) return confirm();
    AskBeforeDeleting(this, {"CS_PATCH_WF_CHANGED_TITLE", "CS_PATCH_WF_CHANGED_MESSAGE", "CONFIRM", "CANCEL"}, confirm);
}

}  // namespace ostrel
