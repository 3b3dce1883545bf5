#include "kitbuilder/catalogue/filter_entries.h"

#include "engine/core/log.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {

void KitBuilderFilterBehaviour::CompileFilter(FilterType type, const FilterOption& option,
                                              std::function<void()> onChanged) {
    filterType = type;
    filterValue = option.value;
    onFilterValueChanged = std::move(onChanged);
    GetObject().SetName(option.value);
}

void KitBuilderFilterBehaviour::DefaultFilterAction() {
    using enum OstrelAnalytics::OstrelAnalyticAction;
    static const std::map<FilterType, OstrelAnalytics::OstrelAnalyticAction> kReported{
        {FilterType::GENDER, Filter_Gender},
        {FilterType::CATEGORY, Filter_Category},
        {FilterType::COLOR, Filter_Color},
        {FilterType::TOTALLOOK, Filter_TotalLook}};
    if (IsFilterActive() && kReported.contains(filterType))
        OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::CatalogueProducts,
                                           kReported.at(filterType), filterValue);
    if (onFilterValueChanged) onFilterValueChanged();
}

void FilterToggleNameBehaviour::OnWake() {
    toggle->onChanged.Add(this, [this](bool) { DefaultFilterAction(); });
}

void FilterToggleNameBehaviour::CompileFilter(FilterType type, const FilterOption& option,
                                              std::function<void()> onChanged) {
    KitBuilderFilterBehaviour::CompileFilter(type, option, std::move(onChanged));
    toggle->SetText(option.text);
}

// The entry may be made on a hidden screen; its swatch takes a colour only once it is awake.
void FilterToggleColorBehaviour::OnStart() {
    const auto& colors = DatabaseDictionariesHelper::ColorsDictionary();
    const OstrelColorDescriptor* color = colors.Find(FilterValue());
    if (!color) {
        engine::LogError("COLOR NOT FOUND: " + FilterValue());
        color = colors.Find("09");
    }
    swatch->Compile(color ? *color : OstrelColorDescriptor(), 0, [this](ColorButtonBehaviour&) {
        SetPressed(!IsFilterActive());
        DefaultFilterAction();
    });
}

bool FilterToggleColorBehaviour::IsFilterActive() const {
    return swatch->CurrentButtonState() == ColorButtonBehaviour::ButtonState::SELECTED;
}

void FilterToggleColorBehaviour::SetPressed(bool isPressed) {
    using enum ColorButtonBehaviour::ButtonState;
    swatch->ChangeButtonState(isPressed ? SELECTED : UNSELECTED);
}

}  // namespace ostrel
