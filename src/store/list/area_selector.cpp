#include "store/list/area_selector.h"

#include <algorithm>

#include "engine/core/text/culture.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "store/list/store_selector.h"

namespace ostrel {

void AreaSelector::OnWake() {
    scrollRect->onScrolled.Add(this, &AreaSelector::SetArrowVisibility);
}

void AreaSelector::InstantiateOrderedList(std::vector<std::string> areas, bool order) {
    CleanList();
    m_areas = std::move(areas);
    if (order)
        std::ranges::stable_sort(m_areas, [](auto& a, auto& b) { return engine::Culture::Current().Less(a, b); });
    for (const std::string& area : m_areas) AddItem().SetText(GetLabel(area));
}

void AreaSelector::CreateList(const std::vector<OstrelStoreListUtilities::Shop>& shops) {
    CleanList();
    for (const auto& shop : shops) AddItem().GetObject().GetInChildren<StoreSelector>()->SetSelectorInfo(shop);
}

engine::Button& AreaSelector::AddItem() {
    auto& button = *engine::Instantiate(*item, scrollRect->Content())->Get<engine::Button>();
    button.onClick.Add(this, [this, index = static_cast<int>(m_items.size())] { Choose(index); });
    m_items.emplace_back(&button);
    bottomArrow->GetObject().SetActive(std::ssize(m_items) > itemsInView);
    return button;
}

void AreaSelector::CleanList() {
    scrollRect->Content().DestroyChildren();
    scrollRect->SetOffset({});
    bottomArrow->GetObject().SetActive(false);
    bottomArrow->SetOpacity(1);
    m_items.clear();
    m_areas.clear();
    m_chosen = -1;
}

void AreaSelector::Choose(int index) {
    if (index < 0 || index >= std::ssize(m_items) || index == m_chosen) return;
    m_chosen = index;
    for (int place = 0; const auto& button : m_items) button->SetStyle(place++ == index ? chosenStyle : itemStyle);
    onChosen.Raise(index);
}

void AreaSelector::Choose(const std::string& area) {
    Choose(static_cast<int>(std::ranges::find(m_areas, area) - m_areas.begin()));
}

std::string AreaSelector::Selection() const {
    return m_chosen >= 0 && m_chosen < std::ssize(m_areas) ? m_areas[static_cast<size_t>(m_chosen)] : std::string();
}

std::string AreaSelector::GetLabel(const std::string& area) {
    if (area.empty()) return "-";
    return engine::ToUpper(CatalogManager::containKey(area) ? TextOf(area) : area);
}

void AreaSelector::SetArrowVisibility() {
    bottomArrow->FadeTo(scrollRect->VerticalPosition() > 0.1f ? 1 : 0, 0.2f);
}

}  // namespace ostrel
