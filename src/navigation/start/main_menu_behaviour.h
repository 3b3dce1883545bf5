#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/core/records/named_enum.h"
#include "engine/core/tween.h"
#include "engine/ui/pointer.h"
#include "foundation/product_enums.h"
#include "navigation/start/notification.h"

namespace ostrel {

struct SavedataUniform;

// The start screen: modes, sports and the products of a sport, one full-screen panel at a time, with the news and the
// version. It also says what is being worked on (`Enums::AppMode`).
class MainMenuBehaviour : public engine::Component, public engine::TakesCancel {
public:
    using Action = std::function<void()>;
    NAMED_MEMBER_ENUM(MenuPanels, NONE = -1, MODESELECTION = 0, SPORT3D = 1, PRODUCTS3D = 2, KITBUILDER = 3,
                      SETTINGS = 4)

    MainMenuBehaviour();
    ~MainMenuBehaviour() override;

    // --- between the panels
    // Closes the panel that is shown and opens another; NONE leaves the place to a full-screen editor. A navigation
    // that is still fading is completed first, callbacks included.
    void NavigateToPanel(MenuPanels panel, bool immediate = false, Action onComplete = {},
                         Action onHidePreviousPanel = {});
    MenuPanels GetCurrentPanel() const { return CurrentPanel; }
    void SetPrevPanel(MenuPanels panel) { PrevPanel = panel; }
    void GoToMainMenu();  // back to the panel before the last navigation
    void OnBackButtonPressed();

    void StartAnimation(Action onComplete);
    void CompileSportProducts(OstrelSport sport, Action onComplete);
    void CompileKitBuilder(Action onComplete);  // on an empty kit
    void GoToConfigurator2D(std::shared_ptr<SavedataUniform> uniformToEdit, Action onClose);

    // --- controls
    void ScrollViewMovement(int direction);  // 0: stop
    void ScrollByTiles(int count);
    void ShowArrow();
    void OnGuideButtonPressed();

    // --- news
    void OnModeSelectionPanelOpen();
    void ShowNotificationsWindow();
    void OnNotificationsButtonPressed() { ShowNotificationsWindow(); }

    float TransitionTimeOUT = 0.2f;
    float TransitionTimeIN = 0.2f;

    void OnWake() override;
    void OnStart() override;
    void OnFrame() override;
    bool OnCancel() override;

private:
    struct Parts;

    void Close(bool immediate, Action onHidden);
    void Open(MenuPanels panel, Action onComplete);
    void CompleteNavigation();
    void ShowSurroundings(MenuPanels panel);
    void ShowBackButton(bool show, bool immediate = false);
    void FadeArrows(bool show);
    void CompileSports();
    void ShowVersion();
    void PlaceTools();
    engine::Routine DownloadNotificationFile();
    void TakeNotifications(std::string document);
    void ShowNotificationsNumber(const std::string& number);

    std::unique_ptr<Parts> m_parts;
    engine::LatestRequest m_products{this};  // the listing of a sport
    MenuPanels CurrentPanel = MenuPanels::NONE;
    MenuPanels PrevPanel = MenuPanels::NONE;
    engine::TweenHandle m_fade;  // of the navigation under way
    OstrelSport currentOpenedSport = OstrelSport::NONE;
    int m_scrollDirection = 0;
    std::vector<Notification> m_notifications;
    std::string PrevNotificationsText;
    bool PriorityNotifications = false;  // one was seen in this run
};

}  // namespace ostrel
