#include "patches/editor/club/patch_workflow_behaviour.h"

#include "central/manager/save_file_path.h"
#include "engine/ui/panels/panels.h"
#include "foundation/dialogs/dialogs.h"
#include "patches/editor/patch_configurator.h"
#include "patches/rules/patch_user.h"
#include "patches/rules/services.h"

namespace ostrel {

void PatchWorkflowBehaviour::OnWake() {
    confirmButton->onClick.Add(this, &PatchWorkflowBehaviour::OnSaveButtonPressed);
    resetPatchButton->onClick.Add(this, &PatchWorkflowBehaviour::OnResetButtonPressed);

    PatchConfiguratorContainer& form = *patchConfigContainer;
    form.OnPatchEdited.Add(this, &PatchWorkflowBehaviour::RefreshUI);
    form.vectorFileButton->onClick.Add(this, &PatchWorkflowBehaviour::LoadVectorFile);
    form.addColorButton->onClick.Add(this, [] { PatchConfigurator::Self()->ShowColorPickerModal(); });
    form.useVectorFileColorsToggle->onChanged.Add(this, [this](bool uses) { OnUseVectorFileColorsChanged(uses); });
    form.useVectorFileColorsInfo->onClick.Add(this, [this] {
        Tell(this, "CATALOG_PATCH_COLORS_FROM_VEC_CHECKBOX_INFO_TITLE",
             "CATALOG_PATCH_COLORS_FROM_VEC_CHECKBOX_INFO_MESSAGE", {}, "MODAL_SUGGESTION_OK_BUTTON");
    });
    form.notRecommendedButton->onClick.Add(
        this, [this] { warningPanel->ShowModalNoRecommended(GetWarningModalNotRecommendedData(*m_draft)); });
    form.tooLargeButton->onClick.Add(this, [this] { warningPanel->ShowModalSize(CheckIncompatibleSizes(*m_draft)); });
    for (size_t i = 0; i < form.code.size(); ++i) {
        PersonalizationCodeInputField& field = *form.code[i];
        field.OnCodeSelected.Add(this, [this, i](const std::string& code) { OnPersonalizationCodeConfirmed(i, code); });
        field.OnNeedUpdate.Add(this, [this, i](const std::string& filter, const engine::Owner& request) {
            RetrievePatchCodesListFromServer(i, filter, request);
        });
        field.OnGenericCodePressed.Add(this, [this, i] { OnPersonalizationCodeConfirmed(i, m_draft->GetTempSKU()); });
    }
}

void PatchWorkflowBehaviour::Setup(std::shared_ptr<CSPatchData> patch, std::optional<PatchPlace> singleArea) {
    engine::Object& editor = PatchConfigurator::Self()->GetObject();  // the dialog lies over all of it
    if (!warningPanel) warningPanel = engine::Panels::Self().Load<CSPatchWarningPanel>("PatchWarnings", editor);
    warningPanel->Dismiss();
    IClubShopPatches& clubShop = *IClubShopPatches::Find();
    const PatchRights rights{PatchUser().Type, clubShop.CanEditPatchDetails(), clubShop.CanEditPersonalizationCode()};
    m_draft = std::make_unique<PatchDraft>(std::move(patch), std::move(singleArea), rights);
    patchConfigContainer->SetupConfigContainer(m_draft.get());
    confirmButton->GetObject().SetActive(rights.canEditDetails);
    resetPatchButton->GetObject().SetActive(rights.IsLab() && rights.canEditDetails && m_draft->OpenedByPatch() &&
                                            clubShop.CSPatchEditedByLab(m_draft->Patch()));
}

void PatchWorkflowBehaviour::Release() {
    DropRequests();
    warningPanel->Dismiss();
    patchConfigContainer->SetupConfigContainer(nullptr);
    currentSuggestedPersonalizationCodes.clear();
    m_draft.reset();
}

void PatchWorkflowBehaviour::RefreshUI() {
    m_draft->Settle();
    PatchFormView view = DescribeForm(*m_draft);
    patchConfigContainer->Show(view);
    for (std::string& line : view.summary) line = engine::Replace(line, " ", "\u00A0");  // never broken in two
    summary->SetText(engine::Join(view.summary, "\u00A0\u00A0·  "));
    confirmButton->SetText(view.confirmText);
    confirmButton->SetInteractable(view.canConfirm);
    PatchConfigurator::Self()->OnPatchEdited();
}

void PatchWorkflowBehaviour::ApplyPatchProfile(const PatchProfile& profile) {
    if (!CanEditPatchDetails()) return;
    m_draft->ApplyPatchProfile(profile);
    RefreshUI();
    if (profile.colorPalette == Enums::PatchColorPalette::UseVectorFileColors) OnUseVectorFileColorsChanged(true);
}

void PatchWorkflowBehaviour::OnUseVectorFileColorsChanged(bool uses) {
    const auto apply = [this, uses] {
        m_draft->UseVectorFileColors(uses);
        RefreshUI();
    };
    if (!uses || m_draft->Record().usedColors.empty()) return apply();
    Ask(m_opening.Current(),
        {"CATALOG_PATCH_COLORS_FROM_VEC_CHECKBOX_WARNING_TITLE",
         "CATALOG_PATCH_COLORS_FROM_VEC_CHECKBOX_WARNING_MESSAGE", "CONTINUE", "CANCEL"},
        apply, [this] { RefreshUI(); });
}

// --- personalisation codes

// Junior and senior are numbered one after the other: an empty field takes the next free code.
void PatchWorkflowBehaviour::OnPersonalizationCodeConfirmed(size_t field, const std::string& code) {
    if (!m_draft) return;
    m_draft->TypeCode(PatchFormView::kCodeFields[field], code);
    const CodeField other = PatchFormView::kCodeFields[1 - field];
    const auto& suggested = currentSuggestedPersonalizationCodes;
    const auto chosen = std::ranges::find(suggested, code);
    if (m_draft->Record().size == Enums::PatchSize::JuniorAndSenior && OrEmpty(m_draft->Record().*other).empty() &&
        suggested.end() - chosen > 1)
        m_draft->TypeCode(other, chosen[1]);
    RefreshUI();
}

void PatchWorkflowBehaviour::RetrievePatchCodesListFromServer(size_t field, const std::string& filter,
                                                              const engine::Owner& request) {
    const std::string& hash = PatchConfigurator::Self()->Library().VectorFileHash();
    if (m_draft->IsLogo() && hash.empty()) return patchConfigContainer->code[field]->SetCodesList({});
    const SavedataKit& kit = m_draft->Kit();
    PersonalizationCodeManager::FetchSuggestedAndBookedCodes(
        request, {filter, hash, m_draft->GetTempSKU(), kit.ID, TeamIDOfSave(kit)},
        [this, field](PersonalizationCodes codes) {
            if (m_draft->Record().size == Enums::PatchSize::JuniorAndSenior) {
                const std::string taken = OrEmpty(m_draft->Record().*PatchFormView::kCodeFields[1 - field]);
                std::erase(codes.suggested, taken);
                std::erase(codes.booked, taken);
            }
            currentSuggestedPersonalizationCodes = codes.suggested;
            patchConfigContainer->code[field]->SetCodesList(codes);
        });
}

}  // namespace ostrel
