#pragma once
#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/shape.h"
#include "engine/ui/controls/toggle.h"
#include "review/frame/cs_ui_panel_base.h"

namespace ostrel {

class SavedataBase;

// What the screens of the custom flow and the club shop have in common: header, tabs, the rail with the status, and the
// overlays for progress and revisions. A screen includes data/ui/ReviewFrame.xml and fills its places: "tools" in the
// header, "pages" (a tab for each CSUIPanelBase there), "facts" and "actions" in the rail, "overlays" above all.
class ReviewFrame : public engine::Component, public engine::TakesCancel {
public:
    using Save = std::shared_ptr<SavedataBase>;

    engine::Event<> onBack;                     // also Escape
    engine::Event<ReviewPanels> onTabPressed;   // the screen answers with PanelNavigation
    engine::Event<const Save&> onViewRevision;  // an older one, chosen in the timeline

    // Team, title, revision and status; again after any of them has changed. An older revision offers no timeline.
    void ShowSave(Save save, const std::string& saveTitle, bool isPreviousRevision);
    // Tabs and overlays, when the screen closes or turns to another save.
    void CloseAll();

    ReviewPanels CurrentPanelType() const { return m_current; }
    CSUIPanelBase* CurrentPanel() const { return Page(m_current); }
    // Nothing happens, not even `onComplete`, for the tab on the screen.
    void PanelNavigation(ReviewPanels panel, std::function<void()> onComplete = {});
    void ShowTab(ReviewPanels panel, bool isOffered);
    void ShowUnreadMessages(int count);
    void ShowMissingData(bool isMissing);  // on the details' tab

    void OnWake() override;
    bool OnCancel() override;

private:
    CSUIPanelBase* Page(ReviewPanels panel) const;
    engine::Toggle* TabOf(ReviewPanels panel) const;
    void ShowTeam();

    UI_PARTS(engine::Button, back, progressButton, timelineButton);
    UI_PARTS(engine::Image, teamLogo);
    UI_PARTS(engine::Label, teamLabel, titleLabel, workflowStatusText);
    UI_PARTS(engine::Badge, revisionLabel);
    UI_PARTS(engine::Shape, workflowStatusLabel);
    UI_PARTS(engine::Icon, workflowStatusIcon);
    UI_PARTS(engine::Toggle, summaryTabButton, detailsTabButton, messageTabButton, attachmentTabButton);
    UI_PARTS(engine::Object, pages, missingData, progressOverlay, timelineOverlay);

    Save m_save;
    ReviewPanels m_current = ReviewPanels::NONE;
    engine::LatestRequest m_navigation{this}, m_logo{this};
};

}  // namespace ostrel
