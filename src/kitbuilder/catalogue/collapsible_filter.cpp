#include "kitbuilder/catalogue/collapsible_filter.h"

#include "engine/ui/motion.h"

namespace ostrel {

void KitbuilderCollapsibleFilterBehaviour::OnWake() {
    collapsibleToggle->onClick.Add(this, [this] { Expand(!isexpanded); });
}

void KitbuilderCollapsibleFilterBehaviour::CompileCollapsibleFilter(FilterType type,
                                                                    const std::vector<FilterOption>& options,
                                                                    std::function<void()> onFilterChanged) {
    filterType = type;
    GetObject().SetName(engine::MemberName(type));
    headerText->SetTextFromCatalog(engine::MemberName(type));
    const bool hasSwatches = type == FilterType::COLOR;
    currentContentContainer = hasSwatches ? gridContentContainer : verticalContentContainer;
    currentContentContainer->SetActive(true);
    const auto onChanged = [this, onFilterChanged] {
        ShowCount();
        onFilterChanged();
    };
    for (const FilterOption& option : options) {
        engine::Object& entry =
            *engine::Instantiate(hasSwatches ? *gridFilterTemplate : *verticalFilterTemplate, *currentContentContainer);
        instantiatedFilters.emplace_back(entry.Get<KitBuilderFilterBehaviour>())
            ->CompileFilter(type, option, onChanged);
    }
}

void KitbuilderCollapsibleFilterBehaviour::Expand(bool expand) {
    isexpanded = expand;
    engine::Object& content = *collapsibleContentContainer;
    auto* item = content.GetOrAdd<engine::LayoutItem>();
    const float from = content.GetRect().Size().y;
    const float to = expand ? engine::HeightWish(*currentContentContainer, content.GetRect().Size().x).preferred : 0;
    const auto resize = [item, from, to](float amount) { item->Set({}, {0, from + (to - from) * amount}); };
    content.SetActive(true);
    // Closed, its entries are out of the keyboard's way.
    engine::Play(engine::Tween(collapseTime, resize).Of(item).On(item).OnDone([&content, expand] {
        content.SetActive(expand);
    }));
    engine::Play(engine::TurnTo(*arrowImage, expand ? 0 : 180, collapseTime));
}

std::vector<std::string> KitbuilderCollapsibleFilterBehaviour::GetActiveFiltersForQuery() const {
    const bool takesAll = filterType == FilterType::CATEGORY && GetActiveFiltersRawCount() == 0;
    std::vector<std::string> values;
    for (const auto& entry : instantiatedFilters)
        if (takesAll || entry->IsFilterActive()) values.push_back(entry->FilterValue());
    return values;
}

int KitbuilderCollapsibleFilterBehaviour::GetActiveFiltersRawCount() const {
    return int(std::ranges::count_if(instantiatedFilters, [](const auto& entry) { return entry->IsFilterActive(); }));
}

void KitbuilderCollapsibleFilterBehaviour::ResetFiltersWithoutNotify() {
    for (const auto& entry : instantiatedFilters) entry->ResetFilterWithoutNotify();
    ShowCount();
}

void KitbuilderCollapsibleFilterBehaviour::ShowCount() {
    const int count = GetActiveFiltersRawCount();
    activeCount->GetObject().SetActive(count > 0);
    activeCount->SetText(std::to_string(count));
}

}  // namespace ostrel
