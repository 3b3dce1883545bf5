#include "foundation/widgets/ui_button.h"

#include "engine/ui/focus.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void UI_Button::OnClick(engine::PointerEvent& event) {
    if (event.button != engine::PointerButton::Left || !IsUsable()) return;
    if (takesFirstClickOnly && event.clicks > 1) return;
    const double now = GetWorld().GetClock().RealTime();
    Click();
    if (!IsAlive() || !checkForDoubleClick) return;
    const bool isSecond = m_firstClick >= 0 && now - m_firstClick <= doubleClickPeriod;
    m_firstClick = isSecond ? -1 : now;
    if (isSecond) onDoubleClick.Raise();
}

void UI_Button::OnPointerEnter(engine::PointerEvent& event) {
    Button::OnPointerEnter(event);
    if (IsUsable()) onHover.Raise();
}

void UI_Button::OnPointerExit(engine::PointerEvent& event) {
    Button::OnPointerExit(event);
    if (IsUsable()) onLeave.Raise();
}

void UI_Button::InitUINavigation() {
    auto* neighbours = Get<engine::FocusNeighbours>();
    if (!neighbours) neighbours = GetObject().Add<engine::FocusNeighbours>();
    if (selectOnUp) neighbours->up = selectOnUp;
    if (selectOnDown) neighbours->down = selectOnDown;
    if (selectOnLeft) neighbours->left = selectOnLeft;
    if (selectOnRight) neighbours->right = selectOnRight;
}

void UI_ButtonBase::SetTextFromCatalog(std::string key) {
    m_buttonCatalogedKey = std::move(key);
    SetText(TextOf(m_buttonCatalogedKey));
}

void UI_ButtonBase::OnEnable() {
    UI_Button::OnEnable();
    if (!m_buttonCatalogedKey.empty()) SetText(TextOf(m_buttonCatalogedKey));
}

void UI_ButtonText::SetTextFromCatalog(const std::string& key) {
    SetText(TextOf(key));
}

void UI_ButtonIcon::SetIcon(std::string_view name) {
    ChangeContent([&](engine::IconText& content) {
        content.text.clear();
        content.icon = name;
        content.iconSize = engine::IconText().iconSize * iconScale;
    });
}

}  // namespace ostrel
