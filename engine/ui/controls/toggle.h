#pragma once
#include "engine/ui/controls/control.h"
#include "engine/ui/controls/shows_text.h"

namespace engine {

class ToggleGroup;

enum class ToggleLook : uint8_t { Switch, CheckBox, Radio, Chip, Segment, Tab, Tile };

// On or off. The text beside it can be pressed, too. A tile shows its children on a card.
class Toggle : public Control, public TakesClick, public ShowsText {
public:
    explicit Toggle(ToggleLook look = ToggleLook::CheckBox);

    Event<bool> onChanged;
    bool IsOn() const { return m_isOn; }
    void SetOn(bool on);  // notifies when it changes; in a group the other one goes off, and says so, first
    void SetOnWithoutNotify(bool on);

    void SetLook(ToggleLook look);
    ToggleLook Look() const { return m_look; }
    const std::string& Text() const { return m_text; }
    void SetText(std::string text);
    std::string ShownText() const override { return m_text; }
    void SetIcon(std::string_view name);
    void SetIconAfter(std::string_view name);  // a chip that removes itself
    void SetBadge(std::string text);           // a count after the text of a tab

    ToggleGroup* Group() const { return m_group.Get(); }
    void SetGroup(ToggleGroup* group);

    void OnWake() override;  // joins the group above it
    void OnDestroy() override;
    void OnClick(PointerEvent& event) override;
    void OnSubmit() override;
    bool OnKey(const InputEvent& event) override;  // arrows choose the neighbour in the group
    Wish WidthWish() const override;
    Wish HeightWish(float width) const override;
    void Draw(DrawList& list, const Box& box) override;

protected:
    float FocusCorner() const override;
    Box FocusBox(const Box& box) const override;

private:
    friend class ToggleGroup;
    void Show(bool on);
    void Press();
    void DrawMark(DrawList& list, const Box& box);
    void DrawLabelled(DrawList& list, const Box& box);
    const std::shared_ptr<const TextLayout>& TextLaidOut(std::string_view style) const;

    ToggleLook m_look;
    bool m_isOn = false;
    float m_shownOn = 0;  // the knob on its way
    std::string m_text, m_icon, m_iconAfter, m_badge;
    Ref<ToggleGroup> m_group;
    mutable std::shared_ptr<const TextLayout> m_layout;
    mutable std::string m_layoutStyle;
};

// At most one of its members is on. Switched off as a component, it enforces nothing.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;
    Event<Toggle*> onChosen;  // null: none is on
    const std::vector<Ref<Toggle>>& Members() const { return m_members; }
    Toggle* Chosen() const;
    int ChosenIndex() const;
    void Choose(int index);
    void ChooseWithoutNotify(int index);
    void SwitchAllOff(bool notify = false);

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> m_members;
};

}  // namespace engine
