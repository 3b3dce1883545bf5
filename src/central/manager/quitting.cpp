#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/services.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/open_work.h"
#include "engine/platform/application.h"
#include "engine/ui/interface.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

namespace {

Question BeforeClosing(const char* message) {
    return {"QUIT_APPLICATION", message, "CONTINUE", "CANCEL", true};
}

// An agent's next start is in his own profile, from where nothing of the shop is sent.
bool LeavesShop() {
    const auto* accounts = OstrelUserManager::Self();
    return accounts && accounts->WorksForShop();
}

}  // namespace

bool GameplayManager::WouldLoseWork() {
    const auto* dialogs = ModalManager::Self();
    return (dialogs && dialogs->HasTypedText()) || IOpenWork::WouldAnyLoseWork();
}

bool GameplayManager::ShowModalBeforeClosing() {
    if (!ModalManager::Self()) return true;                        // nobody could ever answer
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);  // what is being typed counts
    const auto goOn = [this] { CheckIfIsSynchBeforeClose(); };
    if (WouldLoseWork())
        AskBeforeDeleting(this, BeforeClosing("QUIT_APPLICATION_MESSAGE__UNSAVED"), goOn);
    else
        Ask(this, BeforeClosing("QUIT_APPLICATION_MESSAGE"), goOn);
    unwrittenSaves.OnQuestion();
    return false;
}

void GameplayManager::CheckIfIsSynchBeforeClose() {
    auto* cloud = ISynchronisation::Find();
    auto* sync = IUserSync::Find();
    // An edit that is stored only then counts, too. What would be lost by that stays for whoever cancels.
    if (LeavesShop() && !WouldLoseWork()) StoreAndCloseOpenEditors();
    const bool hasUnsent = CurrentSavedata().HasUnsentSaves(), leavesUnsent = hasUnsent && LeavesShop();
    // What was handed over a moment ago waits for the table of contents before it is an operation.
    const bool isPending =
        leavesUnsent || (cloud && cloud->GetTotalOperationCount() > 0) || (hasUnsent && sync && sync->IsBusy());
    if (!isPending) return CloseApplication();
    if (sync) sync->SyncUserSavedata();  // it may be sent while he reads
    const char* message = leavesUnsent ? "LEAVE_SHOP_UNSENT" : "QUIT_APPLICATION_MESSAGE__PENDINGSYNCH";
    Ask(this, BeforeClosing(message), [this] { CloseApplication(); });
}

void GameplayManager::CloseApplication() {
    unwrittenSaves.BeginClosing();
    StoreAndCloseOpenEditors();
    if (unwrittenSaves.MustTell()) return;  // the user hears of it, and may ask again
    engine::Application::Current().RemoveQuitHandler(this);
    engine::Application::Current().Quit();
}

void GameplayManager::CloseApplicationWithoutModal() {
    CloseApplication();
}

}  // namespace ostrel
