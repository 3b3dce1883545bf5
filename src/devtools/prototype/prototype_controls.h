#pragma once
#include "devtools/prototype/shirt.h"
#include "engine/core/fields.h"
#include "engine/core/findable.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"

namespace ostrel::prototype {

// A rectangle in the graphic's colour.
class ColorBox : public engine::Graphic {
public:
    ColorBox() { takesHits = false; }
    void Draw(engine::DrawList& list, const engine::Box& box) override;
};

// The palette, which slides in while a slot is chosen. It also drives the zoom.
class ColorsPanel : public engine::Component, public engine::Findable<ColorsPanel> {
public:
    bool isOpen = false;

    void OnZoomButton();
    bool IsMouseOverColorBox() const;

    void OnWake() override { zoomButton->onClick.Add(this, &ColorsPanel::OnZoomButton); }
    void OnFrame() override;

private:
    UI_PARTS(engine::Object, ColorBoxPanel);
    UI_PARTS(engine::Button, zoomButton);
    UI_PARTS(engine::Label, colorsHeader);
    UI_PARTS(engine::Group, softMask);  // veils the edge of the picture, where the near shirt is cut
    float lerpTime = 0.2f, lerpHeight = 100;
    UI_FIELDS(lerpTime, lerpHeight)
    float positionI = 0;  // 0 closed, 1 open
    int zoomLevel = 0;
    float zoomVel = 0;
};

class TemplateButton : public engine::Component {
public:
    void Setup(const ShirtTemplate& design);
    void OnClick() const;
    void OnWake() override {
        Get<engine::Button>()->onClick.Add(this, [this] { OnClick(); });
    }
    void OnFrame() override;

private:
    UI_PARTS(engine::Image, image);
    UI_PARTS(ColorBox, border);
    UI_PARTS(engine::Label, Name);
    const ShirtTemplate* m_design = nullptr;  // of the shirt; its icon comes later
};

// Colours the label below a toggle.
class ToggleBehaviour : public engine::Component {
public:
    void OnStart() override { toggle = Get<engine::Toggle>(); }
    void OnFrame() override;

private:
    UI_PARTS(engine::Label, text);
    engine::Colour textSelectedColor, textNotSelectedColor;
    UI_FIELDS(textSelectedColor, textNotSelectedColor)
    engine::Ref<engine::Toggle> toggle;
};

}  // namespace ostrel::prototype
