#include "export/brochure/theme_choice.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/net/http_wait.h"
#include "engine/platform/application.h"
#include "export/brochure/pdf_service.h"
#include "export/payload/ostrel_pdf.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "startup/content/connection.h"
#include "startup/content/probes.h"

namespace ostrel {
namespace {

struct ThemePayload {
    struct List {
        std::vector<ThemeChoice::Theme> Themes;
        JSON_FIELDS(Themes)
    };
    List Payload;
    JSON_FIELDS(Payload)
};

}  // namespace

void ThemeChoice::OnWake() {
    RefreshThemeListButton->onClick.Add(this, &ThemeChoice::GetThemesList);
}

void ThemeChoice::Show() {
    Stop();
    m_themes.empty() ? GetThemesList() : ShowState(State::Filled);
}

int ThemeChoice::ChosenThemeId() const {
    const int index = ThemeSelectionDropdown->Index();
    return index >= 0 && index < std::ssize(m_themes) ? m_themes[static_cast<size_t>(index)].id
                                                      : OstrelPDF::kDefaultTheme;
}

void ThemeChoice::GetThemesList() {
    if (!m_fetching.IsRunning()) m_fetching = Start(Fetch());
}

engine::Routine ThemeChoice::Fetch() {
    constexpr double kPause = 5;
    ShowState(State::Fetching);
    const auto isConnected = ProbeConnection();
    if (!co_await isConnected) {
        co_await engine::Seconds(0.5);
        ShowState(State::Failed);
        // A brochure that is under way will say the same.
        if (!ModalManager::Self()->IsLoading()) Tell("OSTREL_CUSTOM", "PDFTHEMES_CONNECTION_ERROR");
        co_return;
    }
    engine::HttpReply reply;
    for (int attempt = 1;; ++attempt) {
        engine::HttpRequest request = RequestToPDFService(Connection::Self().PDFThemesServiceURL);
        reply = co_await engine::ReplyTo(engine::Application::Current().Http(), std::move(request));
        if (reply.Succeeded() || attempt == kMostAttempts) break;
        engine::Log(reply.error);
        co_await engine::Seconds(kPause);
    }
    if (reply.Succeeded())
        if (auto list = engine::json::Read<ThemePayload>(reply.body, &reply.error)) m_themes = list->Payload.Themes;
    if (m_themes.empty()) engine::LogWarning("No PDF themes: " + reply.error);
    ShowState(m_themes.empty() ? State::Failed : State::Filled);
}

void ThemeChoice::ShowState(State state) {
    noThemes->SetActive(state != State::Filled);
    RefreshThemeListSpinner->SetActive(state == State::Fetching);
    GetThemeListErrorText->SetActive(state == State::Failed);
    ThemeSelectionDropdown->GetObject().SetActive(state == State::Filled);
    ThemeSelectionDropdown->ClearOptions();
    for (const Theme& theme : m_themes) ThemeSelectionDropdown->AddOption(theme.name);
    ThemeSelectionDropdown->SetIndexWithoutNotify(0);
    ThemeSelectionDropdown->RefreshCaption();
}

}  // namespace ostrel
