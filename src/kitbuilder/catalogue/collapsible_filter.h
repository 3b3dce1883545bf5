#pragma once
#include "engine/ui/controls/badge.h"
#include "engine/ui/layout.h"
#include "foundation/widgets/ui_text.h"
#include "kitbuilder/catalogue/filter_entries.h"

namespace ostrel {

// A group of the filter panel: its heading opens and closes it.
class KitbuilderCollapsibleFilterBehaviour : public engine::Component {
public:
    void CompileCollapsibleFilter(FilterType type, const std::vector<FilterOption>& options,
                                  std::function<void()> onFilterChanged);
    bool IsExpanded() const { return isexpanded; }
    void Expand(bool expand);

    // With no category chosen, all that are offered: products of other categories are never listed.
    std::vector<std::string> GetActiveFiltersForQuery() const;
    int GetActiveFiltersRawCount() const;
    void ResetFiltersWithoutNotify();

    void OnWake() override;

private:
    void ShowCount();

    UI_PARTS(UI_ButtonBase, collapsibleToggle);
    UI_PARTS(UI_Text, headerText);
    UI_PARTS(engine::Badge, activeCount);
    UI_PARTS(engine::Object, arrowImage, collapsibleContentContainer, verticalContentContainer, gridContentContainer);
    UI_PARTS(engine::Template, verticalFilterTemplate, gridFilterTemplate);
    float collapseTime = 0.25f;  // seconds
    UI_FIELDS(collapseTime)

    FilterType filterType = FilterType::SPORT;
    engine::Ref<engine::Object> currentContentContainer;
    std::vector<engine::Ref<KitBuilderFilterBehaviour>> instantiatedFilters;
    bool isexpanded = true;
};

}  // namespace ostrel
