// What a press on a kit, a custom bundle or a design does.
#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "central/outdated/outdated_manager.h"
#include "engine/ui/interface.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/side_menu/side_menu_extention_manager.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "review/wants_folder.h"
#include "startup/content/connection.h"

namespace ostrel {

namespace {

void CloseMorePanel() {
    if (auto* more = SideMenuExtentionManager::Self()) more->Close();
}

}  // namespace

void SideMenuManager::SelectKit(Kit kit, EntryButton button, Action onComplete) {
    if (kit && WantsFolder(GetWorld())) return GameplayManager::Self()->ShowKitInExplorer(kit);
    if (!kit) return Unselect(button, std::move(onComplete));
    if (m_selectionMode == SelectionMode::PDF) return SavedKitsSelectedForPdf(kit);
    if (IsSelectionMode()) return;
    const auto fill = [this, kit] {
        CompileKitForm(kit);
        EnableSelectionPanel(m_parts->SetupTab_KitPanel.Get());
    };
    OpenForm(kit, button, fill, std::move(onComplete));
}

void SideMenuManager::SelectCustom(Custom custom, EntryButton button, Action onComplete) {
    if (m_copies.custom) return;
    if (custom && WantsFolder(GetWorld())) return GameplayManager::Self()->ShowCustomInExplorer(custom);
    if (!custom) return Unselect(button, std::move(onComplete));
    if (m_selectionMode == SelectionMode::PDF) return SavedCustomSelectForPdf(custom);
    if (IsSelectionMode()) return;
    const auto fill = [this, custom] {
        CompileCustomProductForm(custom);
        EnableSelectionPanel(m_parts->SetupTab_SetupPanel.Get());
    };
    OpenForm(custom, button, fill, std::move(onComplete));
}

void SideMenuManager::OpenForm(Entry entry, EntryButton button, const Action& fill, Action onComplete) {
    CurrentSelectedSaveData = std::move(entry);
    CurrentSelectedButton = std::move(button);
    UpdateSelectedButton();
    AnimateSelectionPanel(true, fill, std::move(onComplete));
    CloseMorePanel();
}

void SideMenuManager::SelectCustomBundle(CustomBundle bundle, EntryButton button, Action onComplete) {
    if (m_copies.bundle) return;
    if (bundle && WantsFolder(GetWorld())) return GameplayManager::Self()->ShowCustomBundleInExplorer(bundle);
    if (!bundle) return Unselect(button, std::move(onComplete));
    if (m_selectionMode == SelectionMode::PDF) return SavedCustomBundleSelectForPdf(bundle);
    if (IsSelectionMode()) return;
    CloseMorePanel();
    const bool wasUpdated = OutdatedManager::WasUpdateApplied(*bundle);
    const bool hasUpdate = bundle->WFStatus == WorkflowStatus::DEFAULT && IsFullyCompatible(*bundle) && !wasUpdated &&
                           !Connection::Self().HasNewerContent() && bundle->ContainsUpdateAvailableCustom();
    if (!hasUpdate) return OpenCustomBundle(bundle, false);
    const auto update = [this, bundle] {
        if (IsStored(bundle)) OpenCustomBundle(bundle, true);
    };
    Ask(this, {"CUSTOM_UPDATE_AVAILABLE_MODAL_TITLE", "CUSTOM_UPDATE_AVAILABLE_MODAL_BODY", "CONTINUE", "CANCEL"},
        update);
}

void SideMenuManager::OpenCustomBundle(const CustomBundle& bundle, bool applyAutomaticUpdate) {
    CurrentSelectedSaveData = bundle;
    CurrentSelectedButton = {};
    CompileCustomBundleContentPanel(bundle, false, applyAutomaticUpdate);
    if (m_copies.custom) CopyCustomToBundle(m_copies.custom, bundle);
}

void SideMenuManager::Unselect(EntryButton button, Action onComplete) {
    CurrentSelectedSaveData = {};
    CurrentSelectedButton = std::move(button);
    AnimateSelectionPanel(false, [this] { EnableSelectionPanel(nullptr); }, std::move(onComplete));
    UpdateSelectedButton();
    CloseMorePanel();
}

// --- selection modes

void SideMenuManager::SetSelectionMode(SelectionMode mode) {
    if (std::exchange(m_selectionMode, mode) == mode) return;
    m_picking.Drop();
    m_parts->PDFButton->GetObject().SetActive(mode != SelectionMode::AddToKit);
    m_parts->SetupTab_MultiSelectionPanel->SetActive(mode == SelectionMode::PDF);
    Unselect({}, {});
    CurrentTab == Tab::CUSTOMBUNDLE_CONTENT ? UpdateCustomBundleSelectionPanel() : UpdateSelectedTeamContentPanel();
}

void SideMenuManager::EnableSelectionModeForAddToKit(bool enable) {
    SetSelectionMode(enable ? SelectionMode::AddToKit : SelectionMode::None);
}

void SideMenuManager::ResetSelectionMode() {
    SetSelectionMode(SelectionMode::None);
}

}  // namespace ostrel
