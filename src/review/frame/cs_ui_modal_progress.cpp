#include "review/frame/cs_ui_modal_progress.h"

#include "accounts/users/ostrel_user_manager.h"
#include "review/save_looks.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

void CSUIStatusLabelProgress::Setup(const ProgressStep& step, bool isLast) {
    const engine::Theme& theme = engine::Theme::Self();
    const bool isCurrent = step.state == ProgressStep::State::Current, isDone = step.state == ProgressStep::State::Done;
    label->SetStyle(isCurrent ? "bodyStrong" : "body");
    label->SetColour(theme.GetColour(isCurrent || isDone ? "ink" : "stone"));
    label->SetText(TextOfStatus(step.status));
    disc->SetStyle(isCurrent ? "count badge" : isDone ? "ink disc" : "chip");
    mark->SetName(isCurrent ? "arrow-right" : "check");
    mark->GetObject().SetActive(isCurrent || isDone);
    selectionOutline->SetActive(isCurrent);
    nextArrow->SetActive(!isLast);
}

void CSUIModalProgress::Setup(const SavedataBase& save) {
    const auto* kit = dynamic_cast<const SavedataKit*>(&save);
    const std::vector<ProgressStep> way = kit ? ProgressOfKit(*kit, *OstrelUserManager::Self()->GetCurrentUserData())
                                              : ProgressOfCustomBundle(save.WFStatus);
    Show(*closeButton);
    steps->DestroyChildren();
    for (const ProgressStep& each : way)
        engine::Instantiate(*step, *steps)->Get<CSUIStatusLabelProgress>()->Setup(each, &each == &way.back());
}

}  // namespace ostrel
