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
    engine::Object& GetTemplatesContainer() const { return *templates; }
    void ExplainStar() { frontBackHint->SetActive(true); }

private:
    void OnStateSwitchButton();
    UI_PARTS(UI_Text, sectionTitleText);
    UI_PARTS(engine::Object, stateSwitchButton);  // the arrow
    UI_PARTS(UI_Button, sectionButton);
    UI_PARTS(engine::Object, ExpandedPanel, templates, frontBackHint);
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
    UI_PARTS(engine::Object, container);
    UI_PARTS(engine::Template, templatesSection, templateButton);
    std::vector<engine::Ref<TemplateTemplateBehaviour>> instantiatedTemplates;
};

}  // namespace ostrel
