#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/group_color_button_behaviour.h"

namespace ostrel {

// A part of the product tab that shows its colours at a glance and, opened, one row for each.
class CustomConfiguratorUI_ProductTab_ColorSectionBase : public engine::Component {
public:
    NAMED_MEMBER_ENUM(STATE, COLLAPSED = 0, EXPANDED = 1)
    void SetState(STATE state);
    STATE CurrentState() const { return currentState; }
    void OnWake() override;

protected:
    engine::Ref<UI_Text> sectionTitleText;
    engine::Ref<UI_Button> stateSwitchButton;
    engine::Ref<engine::Object> expandCollapseIcon, ExpandedPanel, CompressedPanel;
    std::shared_ptr<const engine::Template> collapsedEntry, expandedEntry;
    UI_FIELDS(sectionTitleText, stateSwitchButton, expandCollapseIcon, ExpandedPanel, CompressedPanel, collapsedEntry,
              expandedEntry)

private:
    void OnStateSwitchButton();
    STATE currentState = STATE::COLLAPSED;
};

// A swatch of the closed section: for one thing, or for all of them.
class CollapsedColorEntry : public engine::Component {
public:
    using Action = std::function<void()>;
    void CompileColorGroupType(const std::string& colorID, bool differentColors, Action onClick);
    void CompileDefaultColorType(const std::string& colorID, Action onClick);

private:
    engine::Ref<CustomConfiguratorUI_GroupColorButtonBehaviour> colorGroup;
    engine::Ref<ColorButtonBehaviour> defaultColorImage;
    engine::Ref<engine::Object> separator;
    UI_FIELDS(colorGroup, defaultColorImage, separator)
};

// One colour area in the opened section.
class CustomConfiguratorUI_ProductTab_AreaColoreEntry : public engine::Component {
public:
    void Compile(const AreaColoreMetaCollection& collection, const std::shared_ptr<AreaColore>& area);

private:
    engine::Ref<UI_Button> areaButton;
    engine::Ref<UI_Text> areaName;
    engine::Ref<ColorButtonBehaviour> areaColor;
    UI_FIELDS(areaButton, areaName, areaColor)
};

// The colour areas of one category.
class CustomConfiguratorUI_ProductTab_AreaColorSection : public CustomConfiguratorUI_ProductTab_ColorSectionBase {
public:
    void Compile(const AreaColoreMetaCollection& collection);
};

}  // namespace ostrel
