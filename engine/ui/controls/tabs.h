#pragma once
#include "engine/ui/controls/toggle.h"

namespace engine {

// A row of toggles, one of them chosen: tabs with a bar below, or segments of one thing.
class Tabs : public Graphic {
public:
    explicit Tabs(ToggleLook look = ToggleLook::Tab);

    Event<int> onChanged;
    void SetTexts(const std::vector<std::string>& texts);  // keeps the toggles that are there, and the choice
    int Count() const { return static_cast<int>(m_toggles.size()); }
    Toggle* Tab(int index) const;
    int Index() const { return Members().ChosenIndex(); }
    void SetIndex(int index) { Members().Choose(index); }
    void SetIndexWithoutNotify(int index) { Members().ChooseWithoutNotify(index); }

    Wish HeightWish(float) const override { return {56, 56}; }
    void Draw(DrawList& list, const Box& box) override;

private:
    ToggleGroup& Members() const;
    ToggleLook m_look;
    std::vector<Ref<Toggle>> m_toggles;
};

}  // namespace engine
