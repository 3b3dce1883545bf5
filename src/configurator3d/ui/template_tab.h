#pragma once
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"

namespace ostrel {

class TemplateTemplateBehaviour;

// The templates of one category, which open and close together.
class CustomConfiguratorUI_TemplatesSection : public engine::Component {
public:
    NAMED_MEMBER_ENUM(STATE, COLLAPSED = 0, EXPANDED = 1)
    void Compile(std::string title);
    void SetState(STATE state);
    STATE CurrentState() const { return currentState; }
    engine::Object& GetTemplatesContainer() const { return *ExpandedPanel; }

private:
    void OnStateSwitchButton();
    engine::Ref<UI_Text> sectionTitleText;
    engine::Ref<engine::Object> stateSwitchButton;  // the arrow
    engine::Ref<UI_Button> sectionButton;
    engine::Ref<engine::Object> ExpandedPanel;
    UI_FIELDS(sectionTitleText, stateSwitchButton, sectionButton, ExpandedPanel)
    STATE currentState = STATE::COLLAPSED;
};

// All templates that the shown product can have.
class CustomConfiguratorUI_TemplateTab : public CustomConfigurator_TabBase {
public:
    void Init() override;
    void Show(bool show) override;
    void OnProductEditTemplateCallback();
    void Compile();
    void OnTemplateSelectedCallback(const std::string& templateID);
    void CleanAllInstantiatedTexture();

private:
    engine::Ref<engine::Object> container;
    std::shared_ptr<const engine::Template> templatesSection, templateButton;
    UI_FIELDS_WITH_BASE(CustomConfigurator_TabBase, container, templatesSection, templateButton)
    std::vector<engine::Ref<TemplateTemplateBehaviour>> instantiatedTemplates;
};

}  // namespace ostrel
