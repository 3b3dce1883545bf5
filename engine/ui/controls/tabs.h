#pragma once
#include "engine/ui/controls/toggle.h"

namespace engine {

// A row of toggles, one of them chosen: tabs with a bar below, or segments of one thing.
class Tabs : public Graphic {
public:
    explicit Tabs(ToggleLook look = ToggleLook::Tab);

    Event<int> onChanged;
    void SetTexts(const std::vector<std::string>& texts);  // keeps the choice where it can
    int Count() const;
    Toggle* Tab(int index) const;
    int Index() const;
    void SetIndex(int index);
    void SetIndexWithoutNotify(int index);

    void OnWake() override;
    void Draw(DrawList& list, const Box& box) override;

private:
    ToggleGroup& Members() const;
    ToggleLook m_look;
};

}  // namespace engine
