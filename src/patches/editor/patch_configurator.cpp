#include "patches/editor/patch_configurator.h"

#include "foundation/text_catalog.h"
#include "patches/editor/club/patch_workflow_behaviour.h"
#include "patches/editor/custom/patch_configurator_custom_flow.h"

namespace ostrel {

void PatchConfigurator::OnWake() {
    backButton->onClick.Add(this, [this] { OnCancel(); });
    expandButton->onClick.Add(this, [this] { SetExpanded(!isExpanded); });
    logoLibraryPanel->onAnswered.Add(this, &PatchConfigurator::CompilePatchStatusIcon);
    SetExpanded(false);
}

void PatchConfigurator::Prepare() {
    Open();
    ResetTabs();
    PatchConfiguratorClubShop->SetActive(false);
    PatchConfiguratorCustom->SetActive(false);
}

void PatchConfigurator::Compile(std::shared_ptr<CSPatchData> patch, std::optional<PatchPlace> singleArea) {
    Prepare();
    PatchConfiguratorClubShop->SetActive(true);
    auto& form = *PatchConfiguratorClubShop->Get<PatchWorkflowBehaviour>();
    form.Setup(std::move(patch), std::move(singleArea));
    ShowForm(form);
}

void PatchConfigurator::Compile(std::shared_ptr<CFPatchData> patch) {
    Prepare();
    PatchConfiguratorCustom->SetActive(true);
    auto& form = *PatchConfiguratorCustom->Get<PatchConfiguratorCustomFlow>();
    form.Setup(std::move(patch));
    ShowForm(form);
}

void PatchConfigurator::ShowForm(PatchSubForm& form) {
    m_form = &form;
    pageTitle->SetText(form.Title());
    picture->Show(form.Picture());
    productsPanel->Compile(form.Products());
    logoLibraryPanel->Compile(form);
    form.RefreshUI();
}

void PatchConfigurator::OnPatchEdited() {
    logoLibraryPanel->OnPatchEdited();
    productsPanel->RefreshCompatibilityIcons();
    CompilePatchStatusIcon();
}

void PatchConfigurator::CompilePatchStatusIcon() {
    statusIcon->SetStatus(m_form->Status(logoLibraryPanel->Answer()));
}

void PatchConfigurator::ShowColorPickerModal() {
    colorpickerController->Show(m_form->ColorAdapter(), m_form->Picture().texture, [this] { m_form->RefreshUI(); });
}

void PatchConfigurator::SetExpanded(bool expanded) {
    isExpanded = expanded;
    const float left = expanded ? 1 - formWidth : productsWidth;
    productColumn->GetRect().SetAnchors({0, 0}, {left, 1});
    formColumn->GetRect().SetAnchors({left, 0}, {left + formWidth, 1});
    logoLibraryPanel->GetRect().SetAnchors({left + formWidth, 0}, {1, 1});
    logoLibraryPanel->GetObject().SetActive(!expanded);
    expandButton->SetIcon(expanded ? "arrow-compress" : "arrow-expand");
}

std::string PatchConfigurator::UnsavedWork() const {
    return m_form && m_form->HasChanges() ? TextOf("EXIT_CONFIGURATOR_CONFIRM") : std::string();
}

bool PatchConfigurator::OnCancel() {
    AskToLeave([this] { ClosePanel(); });
    return true;
}

void PatchConfigurator::ClosePanel() {
    if (!m_form) return;
    EndTyping();
    m_form->RefreshOwner();
    Close(engine::Guard(this, [this] {
        productsPanel->Clear();
        picture->Show({});
    }));
}

void PatchConfigurator::ForceQuit() {
    if (!m_form) return;
    SetOpen(false, true);
    productsPanel->Clear();
    picture->Show({});
}

void PatchConfigurator::ResetTabs() {
    colorpickerController->Dismiss();
    logoLibraryPanel->Clear();
    if (const auto form = std::exchange(m_form, nullptr)) form->Release();
}

}  // namespace ostrel
