#pragma once
#include "engine/ui/controls/button.h"

namespace ostrel {

// The button of panels: <button>. Its looks are those of the theme, for normal, highlight and disabled.
class UI_Button : public engine::Button {
public:
    using engine::Button::Button;

    engine::Event<> onDoubleClick;  // after both of its clicks
    engine::Event<> onHover;
    engine::Event<> onLeave;
    bool checkForDoubleClick = true;
    float doubleClickPeriod = 0.25f;   // seconds
    bool takesFirstClickOnly = false;  // of several quick ones: the next would do another thing, or the same twice

    void Interactable(bool value) { SetInteractable(value); }

    // Where the arrow keys lead from here. Those that are not set are found by position.
    engine::Ref<engine::Object> selectOnUp, selectOnDown, selectOnLeft, selectOnRight;
    void InitUINavigation();  // once these are set

    void OnClick(engine::PointerEvent& event) override;
    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;

private:
    double m_firstClick = -1;  // waits for its second
};

// One whose text may come from the catalogue.
class UI_ButtonBase : public UI_Button {
public:
    using UI_Button::UI_Button;
    // Read anew each time the button appears, so that it follows the language.
    void SetTextFromCatalog(std::string key);
    void OnEnable() override;

private:
    std::string m_buttonCatalogedKey;
};

// One that keeps the text it was given, whatever the language becomes.
class UI_ButtonText : public UI_Button {
public:
    using UI_Button::UI_Button;
    void SetTextFromCatalog(const std::string& key);
};

// One that shows an icon alone.
class UI_ButtonIcon : public UI_Button {
public:
    using UI_Button::UI_Button;
    float iconScale = 1;  // counts from the next SetIcon
    void SetIcon(std::string_view name) override;
};

}  // namespace ostrel
