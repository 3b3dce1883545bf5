#include "engine/ui/controls/tabs.h"

#include "engine/ui/layout.h"

namespace engine {

Tabs::Tabs(ToggleLook look) : m_look(look) {
    takesHits = false;
}

// Made when first asked for: a component has no object yet while it is constructed.
ToggleGroup& Tabs::Members() const {
    if (auto* group = Get<ToggleGroup>()) return *group;
    auto* layout = GetObject().GetOrAdd<HorizontalLayout>();
    layout->SetSpacing(m_look == ToggleLook::Tab ? 32 : 0);
    if (m_look == ToggleLook::Segment) layout->SetPadding({4, 4, 4, 4});
    auto* group = GetObject().Add<ToggleGroup>();
    group->onChosen.AddPersistent(this, [this](Toggle* chosen) {
        if (chosen) const_cast<Tabs*>(this)->onChanged.Raise(Index());
    });
    return *group;
}

void Tabs::SetTexts(const std::vector<std::string>& texts) {
    ToggleGroup& group = Members();
    while (m_toggles.size() > texts.size()) {
        if (m_toggles.back()) m_toggles.back()->GetObject().Destroy();
        m_toggles.pop_back();
    }
    while (m_toggles.size() < texts.size()) {
        Object* object = GetObject().AddChild("tab" + std::to_string(m_toggles.size() + 1), false);
        object->AddRect();
        m_toggles.emplace_back(object->Add<Toggle>(m_look));
        m_toggles.back()->SetGroup(&group);
        object->SetActive(true);
    }
    for (size_t i = 0; i < texts.size(); ++i)
        if (m_toggles[i]) m_toggles[i]->SetText(texts[i]);
    if (!group.Chosen()) group.ChooseWithoutNotify(0);
}

Toggle* Tabs::Tab(int index) const {
    return index >= 0 && index < Count() ? m_toggles[static_cast<size_t>(index)].Get() : nullptr;
}

void Tabs::Draw(DrawList& list, const Box& box) {
    if (m_look == ToggleLook::Segment)
        DrawBox(list, box, Theme::Self().GetBox("segments")[0]);
    else
        list.FillBox({box.x, box.y, box.width, 1}, Theme::Self().GetColour("line"));
}

}  // namespace engine
