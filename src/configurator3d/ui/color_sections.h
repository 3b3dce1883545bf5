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
    void SetState(STATE state);  // fills what it shows
    STATE CurrentState() const { return currentState; }
    void OnWake() override;

protected:
    virtual void CompileCompressed() = 0;
    virtual void CompileExpanded() = 0;
    template <class Entry>
    Entry& AddEntry() {
        const bool isExpanded = currentState == STATE::EXPANDED;
        return *engine::Instantiate(isExpanded ? *expandedEntry : *collapsedEntry,
                                    isExpanded ? *ExpandedPanel : *CompressedPanel)
                    ->template Get<Entry>();
    }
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

// A row of the opened section.
class CustomConfiguratorUI_ProductTab_AreaColoreEntry : public engine::Component {
public:
    void Compile(const std::shared_ptr<AreaColore>& area, std::function<void()> onClick);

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

protected:
    void CompileCompressed() override;
    void CompileExpanded() override;

private:
    std::vector<std::shared_ptr<AreaColore>> ConfigurableAreas() const;
    void RequestColorsOf(const std::shared_ptr<AreaColore>& area) const;
    AreaColoreMetaCollection areaColoreCollection{Enums::AreaColoreCategory::NONE};
};

}  // namespace ostrel
