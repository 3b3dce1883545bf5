#include "central/manager/gameplay_manager.h"
#include "central/manager/open_work.h"
#include "engine/core/log.h"
#include "engine/ui/interface.h"

namespace ostrel {
namespace {

bool IsSame(const std::shared_ptr<ICloudSave>& a, const std::shared_ptr<ICloudSave>& b) {
    return a && b && a->GetID() == b->GetID();
}

bool IsSending(const std::shared_ptr<ICloudSave>& save) {
    auto* sending = ISendToStore::Find();
    return sending && IsSame(sending->GetCurrentSave(), save);
}

}  // namespace

bool GameplayManager::IsUserEditingSave(const Save& save) const {
    auto* menu = ISideMenu::Find();
    if (!save || !menu) return false;
    if (menu->IsUserEditingSave(*save)) return true;
    auto* customs = ICustomEditor::Find();
    auto* kits = IKitEditor::Find();
    switch (save->GetCloudSaveType()) {
        case Enums::CloudSaveType::CUSTOMBUNDLE:
            return (customs && IsSame(customs->GetCurrentBundle(), save)) || IsSending(save);
        case Enums::CloudSaveType::KIT:
            return (kits && IsSame(kits->GetCurrentKit(), save)) || IsSending(save);
        default:
            return false;
    }
}

bool GameplayManager::IsSaveInZipCreation(const Save& save) const {
    auto* images = IImageExport::Find();
    return images && IsSame(images->GetSaveInExport(), save);
}

bool GameplayManager::IsSaveInPDFCreation(const Save& save) const {
    auto* panel = IPDFShare::Find();
    auto* menu = ISideMenu::Find();
    return save && panel && menu && (panel->IsSaveSelected(*save) || menu->IsSelectedForPDF(*save));
}

bool GameplayManager::IsSaveInSTS(const Save& save) const {
    return IsSending(save) && !ISendToStore::Find()->IsOnLastPanel();
}

bool GameplayManager::InClubShopWorkflow(const Save& save) const {
    auto* clubShop = IClubShop::Find();
    return save && clubShop && clubShop->IsEditingSave(*save);
}

bool GameplayManager::InCustomFlowPanel(const CustomBundle& bundle) const {
    auto* customFlow = ICustomFlow::Find();
    return bundle && customFlow && customFlow->IsEditingSave(*bundle);
}

void GameplayManager::ForceQuitEditingSave(const Save& save) {
    engine::Log("Force Quit Editing Save");
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);
    if (auto* menu = ISideMenu::Find()) {
        menu->Hide();
        menu->ResetSelectionMode();
        menu->ShowNoTab();
    }
    if (!save || save->GetCloudSaveType() == Enums::CloudSaveType::TEAM) return;
    if (auto* logos = ILogoBrowser::Find()) logos->OnCancelPressed();
    if (save->GetCloudSaveType() == Enums::CloudSaveType::KIT) {
        if (auto* kits = IKitEditor::Find()) kits->ForceQuitBecauseOfConflict();
    } else if (auto* customs = ICustomEditor::Find()) {
        customs->CloseConfigurator(false);
        if (customs->IsOpen()) customs->CloseConfigurator(false);  // now, not when its pictures are taken
    }
}

void GameplayManager::ForceQuitSTS() {
    if (auto* sending = ISendToStore::Find()) sending->ForceQuit();
}

void GameplayManager::StoreAndCloseOpenEditors() {
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);  // a field hands over what was typed
    IOpenWork::StoreAndCloseAll();
    if (auto* customFlow = ICustomFlow::Find()) customFlow->ForceQuit();
    if (auto* clubShop = IClubShop::Find()) clubShop->ForceQuit();
    auto* kits = IKitEditor::Find();
    if (const Kit kit = kits ? kits->GetCurrentKit() : nullptr) ForceQuitEditingSave(kit);
    auto* customs = ICustomEditor::Find();
    if (const CustomBundle bundle = customs ? customs->GetCurrentBundle() : nullptr) ForceQuitEditingSave(bundle);
    for (int pass = 0; pass < 2; ++pass)  // the first may only finish a first save
        if (customs && customs->IsOpen()) customs->CloseConfigurator(false);
    ForceQuitSTS();
}

}  // namespace ostrel
