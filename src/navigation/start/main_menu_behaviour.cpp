#include "navigation/start/main_menu_behaviour.h"

#include "accounts/users/user_menu_behaviour.h"
#include "central/manager/kit_builder.h"
#include "configurator2d/configurator_2d.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "foundation/configuration/build_settings.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/texts/catalog_manager.h"
#include "kitbuilder/kit_builder_behaviour.h"
#include "navigation/app_mode.h"
#include "navigation/start/main_menu_parts.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/connection.h"

namespace ostrel {

using engine::Tween;

MainMenuBehaviour::MainMenuBehaviour() : m_parts(std::make_unique<Parts>()) {
    AddParts(*m_parts);
}
MainMenuBehaviour::~MainMenuBehaviour() = default;

void MainMenuBehaviour::OnWake() {
    Parts& parts = *m_parts;
    parts.BackButton->onClick.AddPersistent(this, [this] { OnBackButtonPressed(); });
    parts.guide->GetObject().SetActive(!BuildSettings::Self().GuidePage.empty());
    parts.guide->onClick.AddPersistent(this, [this] { OnGuideButtonPressed(); });
    parts.notifications->onClick.AddPersistent(this, [this] { OnNotificationsButtonPressed(); });
    parts.settings->onClick.AddPersistent(this, [this] { NavigateToPanel(MenuPanels::SETTINGS); });
    parts.sportsScroll->onScrolled.AddPersistent(this, [this] { ShowArrow(); });
    for (const auto& panel : parts.panel) {
        panel->SetAll(0, false, false);
        panel->GetObject().SetActive(false);
    }
    ShowBackButton(false, true);
    parts.arrowFadeGroup->SetAll(0, false, false);
}

void MainMenuBehaviour::OnStart() {
    m_parts->versionLabel->GetObject().SetActive(false);
    ShowVersion();
    CatalogManager::LanguageChanged().Add(this, [this] { ShowVersion(); });
}

void MainMenuBehaviour::ShowVersion() {
    const Connection& connection = Connection::Self();
    m_parts->versionLabel->SetText(
        engine::Join({engine::Application::Current().version, connection.CurrentDatabaseVersion,
                      connection.CurrentCSVVersion, engine::MemberName(BuildSettings::Self().Environment),
                      engine::MemberName(CatalogManager::currentLanguage()), CatalogManager::Catalog().catalogVersion},
                     "-"));
}

// Beside the user's button, which is as wide as the user's name.
void MainMenuBehaviour::PlaceTools() {
    if (!m_parts->userButton)
        if (auto* user = UserMenuBehaviour::Self()) m_parts->userButton = user->GetObject().FindDeep("userButton");
    const float width = m_parts->userButton ? m_parts->userButton->GetRect().Size().x + 16 : 0;
    engine::Rect& rect = m_parts->tools->GetRect();
    const glm::vec2 place{-48 - width, rect.Position().y};
    if (place != rect.Position()) rect.SetPosition(place);
}

void MainMenuBehaviour::StartAnimation(Action onComplete) {
    Parts& parts = *m_parts;
    constexpr float kMove = 0.5f;
    // Each logo comes in from its side while it appears.
    const auto appear = [](engine::Group& logo, float from) {
        engine::Rect& rect = logo.GetRect();
        const glm::vec2 place = rect.Position();
        const auto apply = [&logo, &rect, place, from](float amount) {
            rect.SetPosition(place + glm::vec2(from * (1 - amount), 0));
            logo.SetOpacity(amount);
        };
        apply(0);
        return Tween(kMove, apply);
    };
    engine::Group& ring = *parts.SportImage;
    ring.SetOpacity(0);
    Tween intro;
    Tween hero = appear(*parts.HeroLogo, -100), text = appear(*parts.TextLogo, 150);
    intro.Interval(1.5f).Append(std::move(hero)).Interval(0.1f).Append(std::move(text)).Interval(0.15f);
    intro.Join(Tween(kMove, [&ring](float amount) { ring.SetOpacity(amount); })).Interval(0.1f);
    intro.Of(this).OnDone([this, onComplete = std::move(onComplete)] {
        m_parts->versionLabel->GetObject().SetActive(true);
        if (onComplete) onComplete();
    });
    GetWorld().GetTweens().Play(std::move(intro));
}

// --- from one panel to another

void MainMenuBehaviour::NavigateToPanel(MenuPanels panel, bool immediate, Action onComplete,
                                        Action onHidePreviousPanel) {
    CompleteNavigation();
    const auto goOn = [this, panel, onComplete = std::move(onComplete), onHide = std::move(onHidePreviousPanel)] {
        if (onHide) onHide();
        PrevPanel = CurrentPanel;
        if (panel != MenuPanels::NONE) return Open(panel, onComplete);
        if (onComplete) onComplete();
    };
    // What lies beside the panels goes with the one that it belongs to.
    const bool isModes = panel == MenuPanels::MODESELECTION;
    if (auto* user = UserMenuBehaviour::Self(); user && !isModes) user->ShowLoginButton(false, immediate);
    if (!isModes && panel != MenuPanels::SETTINGS) m_parts->TextLogo->FadeTo(0, immediate ? 0 : TransitionTimeOUT);
    Close(immediate, goOn);
}

void MainMenuBehaviour::CompleteNavigation() {
    while (m_fade.IsRunning()) {
        engine::TweenHandle fade = m_fade;  // its callback may begin the next one
        fade.Complete();
    }
}

void MainMenuBehaviour::Close(bool immediate, Action onHidden) {
    engine::Group* group = m_parts->Panel(CurrentPanel);
    if (!group) return onHidden();
    ShowBackButton(false, immediate);
    if (auto* kitBuilder = KitBuilderBehaviour::Self()) kitBuilder->SetOpen(false, immediate);
    group->SetTakesHits(false);
    group->SetInteractive(false);
    if (immediate) {
        m_parts->HeroLogo->FadeTo(0, 0);
        group->SetOpacity(0);
        group->GetObject().SetActive(false);
        SetAppMode(Enums::AppMode::NONE);
        return onHidden();
    }
    m_parts->HeroLogo->FadeTo(0, TransitionTimeOUT);
    m_fade = group->FadeTo(0, TransitionTimeOUT, [group = engine::Ref(group), onHidden = std::move(onHidden)] {
        group->GetObject().SetActive(false);
        onHidden();
    });
}

void MainMenuBehaviour::Open(MenuPanels panel, Action onComplete) {
    CurrentPanel = panel;
    engine::Group& group = *m_parts->Panel(panel);
    group.GetObject().SetActive(true);
    group.SetTakesHits(true);
    ShowSurroundings(panel);
    m_fade = group.FadeTo(1, TransitionTimeIN, [&group, onComplete = std::move(onComplete)] {
        group.SetInteractive(true);
        if (onComplete) onComplete();
    });
}

void MainMenuBehaviour::ShowSurroundings(MenuPanels panel) {
    Parts& parts = *m_parts;
    const bool isModes = panel == MenuPanels::MODESELECTION;
    const bool isInside = panel == MenuPanels::SPORT3D || panel == MenuPanels::PRODUCTS3D;
    const bool isKitBuilder = panel == MenuPanels::KITBUILDER;
    if (isInside) ShowBackButton(true);
    parts.versionLabel->GetObject().SetActive(true);                                 // the 2D configurator hides it
    parts.versionGroup->FadeTo(panel != MenuPanels::PRODUCTS3D, TransitionTimeOUT);  // the products need its place
    FadeArrows(isInside);
    if (isKitBuilder) {
        if (auto* kitBuilder = KitBuilderBehaviour::Self()) kitBuilder->Open();
        parts.SportImage->SetOpacity(0);
    } else {
        parts.SportImage->FadeTo(1, TransitionTimeOUT);
    }
    if (isInside || isKitBuilder) {
        parts.TextLogo->SetOpacity(0);
        parts.HeroLogo->FadeTo(0, TransitionTimeOUT);
    } else {
        parts.HeroLogo->FadeTo(1, TransitionTimeOUT);
        parts.TextLogo->FadeTo(1, TransitionTimeIN);
    }
    SetAppMode(isInside ? Enums::AppMode::CUSTOM : isKitBuilder ? Enums::AppMode::UNIFORMS : Enums::AppMode::NONE);
    if (auto* user = UserMenuBehaviour::Self()) user->ShowLoginButton(isModes);
    if (isModes) OnModeSelectionPanelOpen();
    if (panel == MenuPanels::SPORT3D) CompileSports();
    if (isInside) ShowArrow();
}

void MainMenuBehaviour::GoToMainMenu() {
    NavigateToPanel(PrevPanel);
    m_parts->SportImage->FadeTo(1, TransitionTimeIN);
    m_parts->TextLogo->FadeTo(1, TransitionTimeIN);
    m_parts->versionLabel->GetObject().SetActive(true);
}

void MainMenuBehaviour::OnBackButtonPressed() {
    if (CurrentPanel == MenuPanels::SPORT3D) NavigateToPanel(MenuPanels::MODESELECTION);
    if (CurrentPanel != MenuPanels::PRODUCTS3D) return;
    // The tiles hold the bundle of their pictures, and give it back when they go.
    NavigateToPanel(MenuPanels::SPORT3D, false,
                    Guard(m_products.Current(), [this] { m_parts->ProductsContainer().DestroyChildren(); }));
}

bool MainMenuBehaviour::OnCancel() {
    const bool canGoBack = (CurrentPanel == MenuPanels::SPORT3D || CurrentPanel == MenuPanels::PRODUCTS3D) &&
                           m_parts->backGroup->IsInteractive();
    if (canGoBack) OnBackButtonPressed();
    return canGoBack;
}

void MainMenuBehaviour::ShowBackButton(bool show, bool immediate) {
    engine::Group& group = *m_parts->backGroup;
    group.SetInteractive(false);
    if (show) group.GetObject().SetActive(true);
    const auto done = [&group, show] {
        group.SetInteractive(show);
        if (!show) group.GetObject().SetActive(false);
    };
    if (!immediate) return void(group.FadeTo(show, show ? TransitionTimeIN : TransitionTimeOUT, done));
    group.SetOpacity(show);
    done();
}

// --- other screens

void MainMenuBehaviour::CompileKitBuilder(Action onComplete) {
    m_parts->arrowFadeGroup->SetAll(0, false, false);
    auto* kitBuilder = IKitBuilder::Find();
    if (!kitBuilder) return;
    kitBuilder->CompileBlankKitBuilder([onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
    });
}

void MainMenuBehaviour::GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniformToEdit, Action onClose) {
    if (!IConfigurator2D::Find()) return;
    NavigateToPanel(MenuPanels::NONE);
    m_parts->versionLabel->GetObject().SetActive(false);
    const auto show = [this](bool isLoaded) {
        SetAppMode(Enums::AppMode::UNIFORMS);
        if (isLoaded) return IConfigurator2D::Find()->ShowHideConfigurator(true, false, {});
        Tell(this, "LOADING", "LOADING_ERROR", [this] {
            NavigateToPanel(MenuPanels::KITBUILDER);
            m_parts->SportImage->FadeTo(1, TransitionTimeIN);
            m_parts->TextLogo->FadeTo(0, TransitionTimeIN);
            m_parts->versionLabel->GetObject().SetActive(true);
        });
    };
    // Its pictures load while the last screen fades.
    const auto isLoaded = std::make_shared<bool>(false);
    IConfigurator2D::Find()->CompileNewProductFromSaveData(
        std::move(uniformToEdit), [isLoaded](bool loaded) { *isLoaded = loaded; }, std::move(onClose));
    m_parts->SportImage->FadeTo(0, TransitionTimeOUT, [show, isLoaded] { show(*isLoaded); });
}

void MainMenuBehaviour::OnGuideButtonPressed() {
    Ask(this, {"OSTREL_CUSTOM", "GUIDE_REQUEST", "CONTINUE", "CANCEL"},
        [] { engine::Application::Current().GetBrowser().Open(BuildSettings::Self().GuidePage); });
}

}  // namespace ostrel
