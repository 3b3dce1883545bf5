// The news: fetched each time the modes are shown.
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/net/http_wait.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "navigation/start/main_menu_parts.h"
#include "startup/content/connection.h"

namespace ostrel {

void MainMenuBehaviour::OnModeSelectionPanelOpen() {
    Start(DownloadNotificationFile());
}

engine::Routine MainMenuBehaviour::DownloadNotificationFile() {
    ShowNotificationsNumber({});
    engine::HttpRequest request;
    request.address = engine::Replace(Connection::Self().notificationsServiceURL, "%lang%",
                                      engine::MemberName(CatalogManager::currentLanguage()));
    if (request.address.empty()) {
        engine::Log("Notifications URL Error: URL Null");
        co_return ShowNotificationsNumber("0");
    }
    const engine::HttpReply reply = co_await engine::ReplyTo(engine::Application::Current().Http(), std::move(request));
    if (!reply.Succeeded()) {
        engine::LogWarning("Error downloading notifications: " + reply.error);
        co_return ShowNotificationsNumber("0");
    }
    TakeNotifications(reply.body);
}

void MainMenuBehaviour::TakeNotifications(std::string document) {
    m_notifications = ParseNotifications(document);
    for (const Notification& item : m_notifications) PriorityNotifications |= item.Priority == 1;
    ShowNotificationsNumber(std::to_string(m_notifications.size()));
    const bool isNew = document != PrevNotificationsText;
    PrevNotificationsText = std::move(document);
    if (isNew && PriorityNotifications) ShowNotificationsWindow();
}

void MainMenuBehaviour::ShowNotificationsNumber(const std::string& number) {
    m_parts->notificationsNumber->SetText(number);
    m_parts->notificationsNumber->GetObject().SetActive(!number.empty());
}

void MainMenuBehaviour::ShowNotificationsWindow() {
    if (m_notifications.empty()) return;
    std::vector<std::string> texts;
    for (const Notification& item : m_notifications) texts.push_back(engine::TrimEnd(item.DisplayText));
    // They come when the service answers, whatever the user has begun in the meantime.
    Announce([text = engine::Join(texts, "\n\n")](ModalManager& dialogs) {
        dialogs.ShowNotifications(TextOf("NOTIFY_WIN_TITLE"), text, TextOf("NOTIFY_WIN_CONTINUE_BUTTON"), {});
    });
}

}  // namespace ostrel
