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

}  // namespace

bool GameplayManager::ShowModalBeforeClosing() {
    if (!ModalManager::Self()) return true;                        // nobody could ever answer
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);  // what is being typed counts
    const auto goOn = [this] { CheckIfIsSynchBeforeClose(); };
    if (ModalManager::Self()->HasTypedText() || IOpenWork::WouldAnyLoseWork())
        AskBeforeDeleting(this, BeforeClosing("QUIT_APPLICATION_MESSAGE__UNSAVED"), goOn);
    else
        Ask(this, BeforeClosing("QUIT_APPLICATION_MESSAGE"), goOn);
    return false;
}

void GameplayManager::CheckIfIsSynchBeforeClose() {
    auto* cloud = ISynchronisation::Find();
    if (!cloud || cloud->GetTotalOperationCount() < 1) return CloseApplication();
    Ask(this, BeforeClosing("QUIT_APPLICATION_MESSAGE__PENDINGSYNCH"), [this] { CloseApplication(); });
}

void GameplayManager::CloseApplication() {
    m_failureNotice.Stop();
    StoreAndCloseOpenEditors();
    if (m_failureNotice.IsRunning()) return;  // the user hears of it, and may ask again
    engine::Application::Current().RemoveQuitHandler(this);
    engine::Application::Current().Quit();
}

void GameplayManager::CloseApplicationWithoutModal() {
    CloseApplication();
}

// One notice for all that fails together. It waits for an open question, whose answer would be lost.
void GameplayManager::OnWriteFailed(const std::string&, bool isDiskFull) {
    if (m_failureNotice.IsRunning()) return;
    m_failureNotice = Start([isDiskFull]() -> engine::Routine {
        const auto isBusy = [] {
            auto* dialogs = ModalManager::Self();
            return !dialogs || dialogs->IsAsking() || dialogs->IsLoading();
        };
        do co_await engine::RealSeconds(0.5);
        while (isBusy());
        Tell("SAVE_FAILED", isDiskFull ? "SAVE_FAILED_DISK_FULL" : "SAVE_FAILED_MESSAGE");
        do co_await engine::RealSeconds(0.5);
        while (isBusy());
    });
}

}  // namespace ostrel
