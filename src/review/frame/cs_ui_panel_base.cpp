#include "review/frame/cs_ui_panel_base.h"

#include "engine/ui/group.h"
#include "engine/ui/theme.h"
#include "review/frame/review_frame.h"

namespace ostrel {

engine::Group& CSUIPanelBase::CanvasGroup() const {
    return *GetObject().GetOrAdd<engine::Group>();
}

ReviewFrame* CSUIPanelBase::Frame() const {
    return GetObject().GetInParents<ReviewFrame>();
}

void CSUIPanelBase::OpenPanel(Action onComplete) {
    m_isShown = true;
    CanvasGroup().SetInteractive(true);
    CanvasGroup().SetTakesHits(true);
    CanvasGroup().FadeTo(1, engine::Theme::Self().GetNumber("seconds.normal"), std::move(onComplete));
}

// Its controls stay interactive until they are unseen: they would turn grey while they fade.
void CSUIPanelBase::ClosePanel(Action onComplete) {
    m_isShown = false;
    CanvasGroup().SetTakesHits(false);
    CanvasGroup().FadeTo(0, engine::Theme::Self().GetNumber("seconds.normal"), [this, onComplete] {
        CanvasGroup().SetInteractive(false);
        if (onComplete) onComplete();
    });
}

void CSUIPanelBase::HideAtOnce() {
    m_isShown = false;
    CanvasGroup().SetAll(0, false, false);
}

}  // namespace ostrel
