#include "central/manager/gameplay_manager.h"
#include "central/manager/open_work.h"
#include "central/manager/opening.h"
#include "engine/core/log.h"
#include "engine/ui/interface.h"
#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

bool GameplayManager::IsUserEditingSave(const Save& save) const {
    return save && IOpenWork::IsHeld(*save, SaveUse::Editing);
}

bool GameplayManager::IsSaveInZipCreation(const Save& save) const {
    return save && IOpenWork::IsHeld(*save, SaveUse::Pictures);
}

bool GameplayManager::IsSaveInPDFCreation(const Save& save) const {
    return save && IOpenWork::IsHeld(*save, SaveUse::Brochure);
}

bool GameplayManager::IsSaveInSTS(const Save& save) const {
    return save && IOpenWork::IsHeld(*save, SaveUse::Sending);
}

bool GameplayManager::InClubShopWorkflow(const Save& save) const {
    return save && IOpenWork::IsHeld(*save, SaveUse::ClubShop);
}

bool GameplayManager::InCustomFlowPanel(const CustomBundle& bundle) const {
    return bundle && IOpenWork::IsHeld(*bundle, SaveUse::CustomFlow);
}

void GameplayManager::ForceQuitEditingSave(const Save& save) {
    engine::Log("Force Quit Editing Save");
    Opening::CallOff();
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);
    if (auto* menu = ISideMenu::Find()) {
        menu->Hide();
        menu->ResetSelectionMode();
        menu->ShowNoTab();
    }
    if (save) IOpenWork::StoreAndCloseAll(*save);
}

void GameplayManager::ForceQuitSTS() {
    if (auto* sending = ISendToStore::Find()) sending->ForceQuit();
}

void GameplayManager::StoreAndCloseOpenEditors() {
    Opening::CallOff();
    if (auto* dialogs = ModalManager::Self()) dialogs->HideLoadingPanel();  // and any question about what closes
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);           // a field hands over what was typed
    IOpenWork::StoreAndCloseAll();
}

}  // namespace ostrel
