#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"

namespace ostrel {

class TemplateTemplateBehaviour;
class CustomProductTechnicalInfoMetadata;

// The template of the shown product, and its colours.
class CustomConfiguratorUI_ProductTab_TemplateSection : public engine::Component {
public:
    void Compile(CustomProductType type, std::function<void()> onPreviewPressed);
    void UpdateTemplateColors(CustomProductType type);
    void CleanTexture();

private:
    engine::Ref<TemplateTemplateBehaviour> templateBehaviour;
    engine::Ref<engine::Object> templateColorsContainer;
    std::shared_ptr<const engine::Template> templateColor;
    UI_FIELDS(templateBehaviour, templateColorsContainer, templateColor)
};

// What the products are made of, while all of them are shown.
class CustomConfiguratorUI_ProductTab_CompleteView : public engine::Component {
public:
    void Compile();

private:
    engine::Ref<engine::Object> technicalSheets;
    std::shared_ptr<const engine::Template> technicalSheet;
    UI_FIELDS(technicalSheets, technicalSheet)
};

// The main tab: what the shown product is made of. Every change of colours and templates starts here.
class CustomConfiguratorUI_ProductTab : public CustomConfigurator_TabBase {
public:
    void Init() override;
    void Compile(CustomProductType type);
    void OnProductInfoButtonPressedCallBack();
    void OnWarningButtonPressedCallback();
    const std::string& CurrentWarningMessages() const { return currentWarningMessages; }

private:
    void CompileSingleProductView(CustomProductType type);
    void ActivateCustomWarningButton(CustomProductType type);
    engine::Routine WaitForCustomWarningMessage();
    void OpenCustomFlow();
    void Recompile();

    engine::Ref<engine::Object> panel_SingleProductView, singleProduct_sectionContainer, panel_CompleteView;
    engine::Ref<engine::Object> productTabFooter;
    engine::Ref<CustomConfiguratorUI_ProductTab_CompleteView> completeView;
    engine::Ref<CustomConfiguratorUI_ProductTab_TemplateSection> templateSection;
    engine::Ref<UI_Button> button_PatchAreaSelection, button_CustomFlowOpen, customProductInfoButton, warningButton;
    std::shared_ptr<const engine::Template> areaColorSection, heroSection;
    UI_FIELDS_WITH_BASE(CustomConfigurator_TabBase, panel_SingleProductView, singleProduct_sectionContainer,
                        panel_CompleteView, productTabFooter, completeView, templateSection, button_PatchAreaSelection,
                        button_CustomFlowOpen, customProductInfoButton, warningButton, areaColorSection, heroSection)

    std::string currentWarningMessages;
    std::set<std::string> warningMessagesOpened;  // products whose warning has come up by itself
};

}  // namespace ostrel
