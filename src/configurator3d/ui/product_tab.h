#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/template_template_behaviour.h"

namespace ostrel {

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

// What one product is made of, in words.
class ProductTechnicalSheet : public engine::Component {
public:
    void Compile(const CustomProductTechnicalInfoMetadata& info, CustomProductType type);

private:
    engine::Ref<UI_Text> sheetName, fitting, material, fabric, size, neck;
    engine::Ref<engine::Object> neckRow;
    UI_FIELDS(sheetName, fitting, material, fabric, size, neck, neckRow)
};

// Those of all products, while they are shown together.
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

    void OnFrame() override;

private:
    void CompileSingleProductView(CustomProductType type);
    void ActivateCustomWarningButton(CustomProductType type);
    void OpenCustomFlow();

    engine::Ref<engine::Object> panel_SingleProductView, singleProduct_sectionContainer, panel_CompleteView;
    engine::Ref<CustomConfiguratorUI_ProductTab_CompleteView> completeView;
    engine::Ref<CustomConfiguratorUI_ProductTab_TemplateSection> templateSection;
    engine::Ref<UI_Button> button_PatchAreaSelection, button_CustomFlowOpen, customProductInfoButton, warningButton;
    engine::Ref<engine::Object> tabFooter;
    std::shared_ptr<const engine::Template> areaColorSection, heroSection;
    UI_FIELDS_WITH_BASE(CustomConfigurator_TabBase, panel_SingleProductView, singleProduct_sectionContainer,
                        panel_CompleteView, completeView, templateSection, button_PatchAreaSelection,
                        button_CustomFlowOpen, customProductInfoButton, warningButton, tabFooter, areaColorSection,
                        heroSection)

    bool m_isStale = false;  // something changed; several changes in one frame cost one compile
    std::string currentWarningMessages;
    std::set<std::string> warningMessagesOpened;  // products whose warning has come up by itself
};

}  // namespace ostrel
