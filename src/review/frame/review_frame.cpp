#include "review/frame/review_frame.h"

#include "central/manager/gameplay_manager.h"
#include "review/frame/cs_ui_modal_progress.h"
#include "review/frame/revision_timeline.h"
#include "review/save_looks.h"

namespace ostrel {
namespace {

constexpr ReviewPanels kAllTabs[] = {ReviewPanels::SUMMARY, ReviewPanels::DETAILS, ReviewPanels::MESSAGES,
                                     ReviewPanels::ATTACHMENTS};

const char* IconOfStatus(WorkflowStatus status) {
    const std::string_view kind = BadgeKindOf(status);
    if (kind == "inReview" || kind == "waitingForShop") return "timer-sand";
    if (kind == "changesRequested") return "comment-outline";
    if (kind == "approved") return "clipboard-check";
    if (kind == "inProduction") return "truck-delivery";
    if (kind == "refused") return "close";
    return status == WorkflowStatus::ARCHIVED ? "history" : "pencil";
}

}  // namespace

void ReviewFrame::OnWake() {
    back->onClick.Add(this, [this] { onBack.Raise(); });
    progressButton->onClick.Add(this, [this] { progressOverlay->Get<CSUIModalProgress>()->Setup(*m_save); });
    auto* timeline = timelineOverlay->Get<RevisionTimeline>();
    timelineButton->onClick.Add(this, [this, timeline] { timeline->Setup(m_save); });
    timeline->onView.Add(this, [this](const Save& older) { onViewRevision.Raise(older); });
    for (const ReviewPanels panel : kAllTabs) {
        CSUIPanelBase* page = Page(panel);
        ShowTab(panel, page != nullptr);
        if (page) page->HideAtOnce();
        TabOf(panel)->onChanged.Add(this, [this, panel](bool isOn) {
            if (isOn) onTabPressed.Raise(panel);
        });
    }
}

bool ReviewFrame::OnCancel() {
    if (m_save) onBack.Raise();
    return true;
}

void ReviewFrame::ShowSave(Save save, const std::string& saveTitle, bool isPreviousRevision) {
    if (std::exchange(m_save, save) != save) ShowTeam();
    titleLabel->SetText(saveTitle);
    const auto revision = RevisionDataOf(*save);
    ShowRevisionNumber(*revisionLabel, revision ? revision->RevisionNumber : 0);
    timelineButton->SetInteractable(!isPreviousRevision);

    engine::BoxStyle look = LookOfStatus(save->WFStatus);
    look.corner = workflowStatusLabel->Style().corner;
    workflowStatusLabel->SetStyle(look);
    workflowStatusText->SetText(TextOfStatus(save->WFStatus));
    workflowStatusText->SetColour(look.text);
    workflowStatusIcon->SetName(IconOfStatus(save->WFStatus));
    workflowStatusIcon->SetColour(look.text);
}

void ReviewFrame::ShowTeam() {
    auto* central = GameplayManager::Self();
    const auto team = central->CurrentSavedata().GetTeamBySaveID(m_save->ID);
    teamLabel->SetText(team ? team->GetName(true) : std::string());
    const auto show = [this](const engine::Shared<engine::Texture>& logo) {
        teamLogo->SetTexture(logo);
        teamLogo->GetObject().SetActive(static_cast<bool>(logo));
    };
    show({});
    const engine::Owner request = m_logo.Begin();
    if (team) central->LoadTeamLogo(team, team->Logo, Guard(request, show));
}

void ReviewFrame::CloseAll() {
    m_navigation.Drop();
    if (CSUIPanelBase* page = CurrentPanel()) page->ClosePanel({});
    m_current = ReviewPanels::NONE;
    m_save = nullptr;
    progressOverlay->Get<CSUIModalProgress>()->OnCloseButtonPressed();
    timelineOverlay->Get<RevisionTimeline>()->OnCloseButtonPressed();
}

void ReviewFrame::PanelNavigation(ReviewPanels panel, std::function<void()> onComplete) {
    if (panel == m_current) return;
    CSUIPanelBase* previous = Page(std::exchange(m_current, panel));
    if (panel != ReviewPanels::NONE) TabOf(panel)->SetOnWithoutNotify(true);
    const auto open = engine::Guard(m_navigation.Begin(), [this, onComplete] {
        if (CSUIPanelBase* page = CurrentPanel()) page->OpenPanel(onComplete);
    });
    previous ? previous->ClosePanel(open) : open();
}

void ReviewFrame::ShowTab(ReviewPanels panel, bool isOffered) {
    engine::Object& tab = TabOf(panel)->GetObject();
    (panel == ReviewPanels::DETAILS ? *tab.Parent() : tab).SetActive(isOffered);  // with the mark beside it
}

void ReviewFrame::ShowUnreadMessages(int count) {
    messageTabButton->SetCount(count);
}

void ReviewFrame::ShowMissingData(bool isMissing) {
    missingData->SetActive(isMissing);
}

CSUIPanelBase* ReviewFrame::Page(ReviewPanels panel) const {
    for (int i = 0; i < pages->ChildCount(); ++i)
        if (auto* page = pages->Child(i)->Get<CSUIPanelBase>(); page && page->PanelType == panel) return page;
    return nullptr;
}

engine::Toggle* ReviewFrame::TabOf(ReviewPanels panel) const {
    switch (panel) {
        case ReviewPanels::SUMMARY:
            return summaryTabButton.Get();
        case ReviewPanels::DETAILS:
            return detailsTabButton.Get();
        case ReviewPanels::MESSAGES:
            return messageTabButton.Get();
        default:
            return attachmentTabButton.Get();
    }
}

}  // namespace ostrel
