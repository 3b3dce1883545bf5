#include "configurator3d/ui/template_tab.h"

#include <set>

#include "configurator3d/ui/section_arrow.h"
#include "configurator3d/ui/template_template_behaviour.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

// --- a category

void CustomConfiguratorUI_TemplatesSection::Compile(std::string title) {
    sectionTitleText->SetText(std::move(title));
    sectionButton->onClick.RemoveAll();
    sectionButton->onClick.Add(this, [this] { OnStateSwitchButton(); });
    SetState(STATE::COLLAPSED);
}

void CustomConfiguratorUI_TemplatesSection::OnStateSwitchButton() {
    SetState(currentState == STATE::EXPANDED ? STATE::COLLAPSED : STATE::EXPANDED);
}

void CustomConfiguratorUI_TemplatesSection::SetState(STATE state) {
    currentState = state;
    const bool isExpanded = state == STATE::EXPANDED;
    ExpandedPanel->SetActive(isExpanded);
    TurnArrow(*stateSwitchButton, isExpanded);
}

// --- the tab

void CustomConfiguratorUI_TemplateTab::Init() {
    CustomConfigurator_TabBase::Init();
    if (auto* root = CustomConfiguratorUIManager::Self())
        root->OnProductEditTemplateButtonPressed.Add(this, [this] { OnProductEditTemplateCallback(); });
}

void CustomConfiguratorUI_TemplateTab::Show(bool show) {
    CustomConfigurator_TabBase::Show(show);
    if (!show) CleanAllInstantiatedTexture();
}

void CustomConfiguratorUI_TemplateTab::CleanAllInstantiatedTexture() {
    for (const auto& button : instantiatedTemplates)
        if (button) button->CleanTexture();
}

void CustomConfiguratorUI_TemplateTab::OnProductEditTemplateCallback() {
    CustomConfiguratorUIManager::Self()->ShowSideTab(sideTabType, true);
    Compile();
}

void CustomConfiguratorUI_TemplateTab::Compile() {
    instantiatedTemplates.clear();
    container->DestroyChildren();
    const auto& configurator = *CustomConfiguratorManager::Self();
    const CustomMetadataPtr product = configurator.GetCurrentCustomMetadata();
    const std::string applied = configurator.GetCurrentAppliedTemplateID();
    std::set<Enums::TemplateCategory> categories;
    for (const auto& meta : product->Templates) categories.insert(meta->Category);
    for (const auto category : categories) {
        auto* section =
            engine::Instantiate(*templatesSection, *container)->Get<CustomConfiguratorUI_TemplatesSection>();
        section->Compile(TextOf(engine::Format("TEMPLATE_CATEGORY_{0}", static_cast<int>(category))));
        for (const auto& meta : product->Templates) {
            if (meta->Category != category) continue;
            auto* button = engine::Instantiate(*templateButton, section->GetTemplatesContainer())
                               ->Get<TemplateTemplateBehaviour>();
            button->Compile(*meta, meta->ID == applied,
                            [this](const std::string& templateID) { OnTemplateSelectedCallback(templateID); });
            instantiatedTemplates.emplace_back(button);
            if (meta->FrontBackWarning) section->ExplainStar();
        }
    }
}

void CustomConfiguratorUI_TemplateTab::OnTemplateSelectedCallback(const std::string& templateID) {
    for (const auto& button : instantiatedTemplates)
        if (button->GetTemplateID() != templateID)
            button->ChangeButtonState(TemplateTemplateBehaviour::ButtonState::UNSELECTED);
    CustomConfiguratorUIManager::Self()->OnTemplateChanged.Raise(templateID);
}

}  // namespace ostrel
