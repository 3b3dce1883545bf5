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
    UI_PARTS(UI_Text, sectionTitleText);
    UI_PARTS(UI_Button, stateSwitchButton);
    UI_PARTS(engine::Object, expandCollapseIcon, ExpandedPanel, CompressedPanel);
    UI_PARTS(engine::Template, collapsedEntry, expandedEntry);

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
    UI_PARTS(CustomConfiguratorUI_GroupColorButtonBehaviour, colorGroup);
    UI_PARTS(ColorButtonBehaviour, defaultColorImage);
    UI_PARTS(engine::Object, separator);
};

// A row of the opened section.
class CustomConfiguratorUI_ProductTab_AreaColoreEntry : public engine::Component {
public:
    void Compile(const std::shared_ptr<AreaColore>& area, std::function<void()> onClick);

private:
    UI_PARTS(UI_Button, areaButton);
    UI_PARTS(UI_Text, areaName);
    UI_PARTS(ColorButtonBehaviour, areaColor);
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
