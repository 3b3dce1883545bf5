#include "configurator3d/core/configurator_stage.h"
#include "configurator3d/ui/add_product_tab.h"
#include "configurator3d/ui/ar/ar_setup.h"
#include "configurator3d/ui/color_sections.h"
#include "configurator3d/ui/colors_tab.h"
#include "configurator3d/ui/custom_product_button_behaviour.h"
#include "configurator3d/ui/hero_section.h"
#include "configurator3d/ui/patches/logo_library_tab.h"
#include "configurator3d/ui/patches/patch_area_selection_tab.h"
#include "configurator3d/ui/patches/patch_edit_tab.h"
#include "configurator3d/ui/product_selection_panel.h"
#include "configurator3d/ui/product_tab.h"
#include "configurator3d/ui/template_tab.h"
#include "configurator3d/ui/template_template_behaviour.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void RegisterConfiguratorPanels() {
    engine::Panels& panels = engine::Panels::Self();
    RegisterConfiguratorStage();
    panels.AddComponent<CustomConfiguratorUIManager>("CustomConfiguratorUIManager");
    panels.AddComponent<SwipeNextProduct>("SwipeNextProduct");
    panels.AddComponent<CustomConfiguratorUI_ProductSelectionPanel>("ProductSelectionPanel");
    panels.AddComponent<ProductViewButton>("ProductViewButton");
    panels.AddComponent<CustomConfiguratorUI_ProductTab>("ProductTab");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_AreaColorSection>("AreaColorSection");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_AreaColoreEntry>("AreaColoreEntry");
    panels.AddComponent<CollapsedColorEntry>("CollapsedColorEntry");
    panels.AddComponent<CustomConfiguratorUI_GroupColorButtonBehaviour>("GroupColorButton");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_HeroSection>("HeroSection");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_HeroEntry>("HeroEntry");
    panels.AddComponent<CustomConfiguratorUI_HeroExclusiveGroup>("HeroExclusiveGroup");
    panels.AddComponent<CustomConfiguratorUI_HeroSingle>("HeroSingle");
    panels.AddComponent<CustomConfiguratorUI_HeroWithToggle>("HeroWithToggle");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_TemplateSection>("TemplateSection");
    panels.AddComponent<CustomConfiguratorUI_ProductTab_CompleteView>("CompleteView");
    panels.AddComponent<ProductTechnicalSheet>("ProductTechnicalSheet");
    panels.AddComponent<CustomConfiguratorUI_ColorsTab>("ColorsTab");
    panels.AddComponent<CustomConfiguratorUI_TemplateTab>("TemplateTab");
    panels.AddComponent<CustomConfiguratorUI_TemplatesSection>("TemplatesSection");
    panels.AddComponent<TemplateTemplateBehaviour>("TemplateTemplateBehaviour");
    panels.AddComponent<CustomConfiguratorUI_AddProductTab>("AddProductTab");
    panels.AddComponent<CustomProductButtonBehaviour>("CustomProductButtonBehaviour");

    panels.AddComponent<CustomConfiguratorUI_PatchAreaSelectionTab>("PatchAreaSelectionTab");
    panels.AddComponent<FlatPattern>("FlatPattern");
    panels.AddComponent<CustomConfiguratorUI_PatchEditTab>("PatchEditTab");
    panels.AddComponent<PatchLogoPanel>("PatchLogoPanel");
    panels.AddComponent<PatchTextPanel>("PatchTextPanel");
    panels.AddComponent<CustomConfiguratorUI_PatchEditTab_Move>("PatchEditTab_Move");
    panels.AddComponent<PatchOffsetRow>("PatchOffsetRow");
    panels.AddComponent<CustomConfiguratorUI_LogoLibrary>("LogoLibraryTab");
    RegisterPatchProfilePanels();

    panels.AddComponent<ARSetup>("ARSetup");
    panels.AddComponent<ArManager>("ArManager");
}

}  // namespace ostrel
