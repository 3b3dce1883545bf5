#pragma once
#include <functional>
#include <string>

#include "engine/core/fields.h"
#include "engine/ui/controls/toggle.h"
#include "kitbuilder/rules/catalogue_filters.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

// One value of a filter, on or off.
class KitBuilderFilterBehaviour : public engine::Component {
public:
    virtual void CompileFilter(FilterType type, const FilterOption& option, std::function<void()> onChanged);
    virtual bool IsFilterActive() const = 0;
    virtual void ResetFilterWithoutNotify() = 0;
    const std::string& FilterValue() const { return filterValue; }

protected:
    void DefaultFilterAction();  // after the user has switched it

private:
    FilterType filterType = FilterType::SPORT;
    std::string filterValue;
    std::function<void()> onFilterValueChanged;
};

class FilterToggleNameBehaviour : public KitBuilderFilterBehaviour {
public:
    void CompileFilter(FilterType type, const FilterOption& option, std::function<void()> onChanged) override;
    bool IsFilterActive() const override { return toggle->IsOn(); }
    void ResetFilterWithoutNotify() override { toggle->SetOnWithoutNotify(false); }
    void OnWake() override;

private:
    UI_PARTS(engine::Toggle, toggle);
};

class FilterToggleColorBehaviour : public KitBuilderFilterBehaviour {
public:
    bool IsFilterActive() const override;
    void ResetFilterWithoutNotify() override { SetPressed(false); }
    void OnStart() override;

private:
    void SetPressed(bool isPressed);

    UI_PARTS(ColorButtonBehaviour, swatch);
};

}  // namespace ostrel
