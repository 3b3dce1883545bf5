#pragma once
#include <functional>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/core/records/named_enum.h"

namespace engine {
class Group;
}

namespace ostrel {

class ReviewFrame;

NAMED_ENUM(ReviewPanels, NONE = 0, SUMMARY = 1, DETAILS = 2, MESSAGES = 3, ATTACHMENTS = 4)

// One tab of a review screen, among the pages of its frame. It is awake, and can be filled, also while it is hidden.
class CSUIPanelBase : public engine::Component {
public:
    using Action = std::function<void()>;

    explicit CSUIPanelBase(ReviewPanels type) : PanelType(type) {}
    const ReviewPanels PanelType;

    // The frame calls these two. `onComplete` runs after the fade.
    virtual void OpenPanel(Action onComplete);
    virtual void ClosePanel(Action onComplete);
    virtual void Compile() {}

    bool IsShown() const { return m_isShown; }
    void HideAtOnce();

protected:
    ReviewFrame* Frame() const;

private:
    engine::Group& CanvasGroup() const;
    bool m_isShown = false;
};

}  // namespace ostrel
