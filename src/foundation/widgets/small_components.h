#pragma once
#include "engine/core/fields.h"
#include "engine/core/service.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/scroll_view.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The ground of pictures with transparent parts.
class Checkerboard : public engine::Graphic {
public:
    Checkerboard() { takesHits = false; }
    void Draw(engine::DrawList& list, const engine::Box& box) override;
};

// The filled part of a bar, by its right edge.
class UIProgressBar : public engine::Component {
public:
    float Progress() const { return m_progress; }
    void SetProgress(float progress);

private:
    UI_PARTS(engine::Object, containerRect, progressRect);
    float m_progress = 0;
};

// Turns its object while it is told to.
class UI_Spinner : public engine::Component {
public:
    float RotationSpeed = 5;  // degrees a frame
    bool IsSpinning() const { return m_isSpinning; }
    void SetSpinning(bool spinning) { m_isSpinning = spinning; }
    void OnFrame() override;
    UI_FIELDS(RotationSpeed)

private:
    bool m_isSpinning = false;
};

// A line of information with a warning icon, if wanted.
class UI_DisclaimerIconText : public engine::Component {
public:
    UI_Text* Text() const { return text.Get(); }
    bool ShowIcon() const { return showIcon; }
    void OnEnable() override;

private:
    UI_PARTS(engine::Icon, icon);
    UI_PARTS(UI_Text, text);
    bool showIcon = false;
    UI_FIELDS(showIcon)
};

// Grows out of nothing each time it appears.
class EnablePopEffect : public engine::Component {
public:
    float popTime = 0.35f, delayTime = 0.15f;  // seconds
    void OnEnable() override;
    UI_FIELDS(popTime, delayTime)
};

// Colours the icon and the text of a plain text button.
class ButtonColorController : public engine::Component,
                              public engine::TakesPointerEnter,
                              public engine::TakesPointerExit,
                              public engine::TakesPointerDown,
                              public engine::TakesPointerUp {
public:
    engine::Colour normalColor{1, 1, 1, 1}, pressedColor{0.7f, 0.7f, 0.7f, 1};
    void OnStart() override;
    void OnPointerEnter(engine::PointerEvent&) override;
    void OnPointerExit(engine::PointerEvent&) override;
    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override;

private:
    void Show(const engine::Colour& colour);
    void Underline(bool isUnderlined);
    UI_PARTS(engine::Icon, icon);
    UI_PARTS(engine::Label, label);
    UI_FIELDS(normalColor, pressedColor)
};

// Gives another object a part of its parent's size, whenever its own changes.
class ResizeUIElement : public engine::Component {
public:
    float percentage = 0.7f;
    void OnSizeChanged() override;

private:
    UI_PARTS(engine::Object, parentTransform, childTransform);
    UI_FIELDS(percentage)
};

// Puts the canvas of its object above or below the others.
class OnEnableOverrideCanvasSortingOrder : public engine::Component {
public:
    int overrideSortingOrder = 0;
    void OnEnable() override;
    UI_FIELDS(overrideSortingOrder)
};

// A background that moves more slowly than the camera, and begins anew where it ends.
class ScrollingImage : public engine::Component {
public:
    engine::Ref<engine::Object> camera;
    float imageHeight = 19, parallaxEffect = 0.3f;
    void OnStart() override { m_startPosition = GetObject().GetTransform().WorldPosition().y; }
    void OnFrame() override;
    UI_FIELDS(imageHeight, parallaxEffect)

private:
    float m_startPosition = 0;
};

// Says whether a tile of the kit builder is being dragged.
class IDragState : public engine::Service<IDragState> {
public:
    virtual ~IDragState() = default;
    virtual bool IsDragging() const = 0;
};

// A strip at the edge of a list: scrolls it while a dragged tile rests there.
class ScrollViewAutoScrollArea : public engine::Component,
                                 public engine::TakesPointerEnter,
                                 public engine::TakesPointerExit {
public:
    engine::Ref<engine::ScrollView> scrollRect;
    float scrollVelocity = 0.1f;  // of the whole way a second; negative ones scroll down
    void OnPointerEnter(engine::PointerEvent&) override;
    void OnPointerExit(engine::PointerEvent&) override { m_isOver = false; }
    void OnFrame() override;
    UI_FIELDS(scrollVelocity)

private:
    bool m_isOver = false;
};

}  // namespace ostrel
