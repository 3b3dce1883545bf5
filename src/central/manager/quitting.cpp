#include "central/manager/gameplay_manager.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {

bool GameplayManager::ShowModalBeforeClosing() {
    auto* dialogs = ModalManager::Self();
    if (!dialogs) return true;  // nobody could ever answer
    dialogs->ShowModal(TextOf("QUIT_APPLICATION"), TextOf("QUIT_APPLICATION_MESSAGE"), TextOf("CONTINUE"),
                       [self = engine::Ref<GameplayManager>(this)] {
                           if (self) self->CheckIfIsSynchBeforeClose();
                       },
                       TextOf("CANCEL"), {});
    return false;
}

void GameplayManager::CheckIfIsSynchBeforeClose() {
    auto* cloud = ISynchronisation::Find();
    if (!cloud || cloud->GetTotalOperationCount() < 1) return CloseApplication();
    ModalManager::Self()->ShowModal(TextOf("QUIT_APPLICATION"), TextOf("QUIT_APPLICATION_MESSAGE__PENDINGSYNCH"),
                                    TextOf("CONTINUE"),
                                    [self = engine::Ref<GameplayManager>(this)] {
                                        if (self) self->CloseApplication();
                                    },
                                    TextOf("CANCEL"), {});
}

void GameplayManager::CloseApplication() {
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
        ModalManager::Self()->ShowModal(TextOf("SAVE_FAILED"),
                                        TextOf(isDiskFull ? "SAVE_FAILED_DISK_FULL" : "SAVE_FAILED_MESSAGE"),
                                        TextOf("CONTINUE"));
        do co_await engine::RealSeconds(0.5);
        while (isBusy());
    });
}

}  // namespace ostrel
