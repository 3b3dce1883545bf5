#include "patches/editor/patch_editor.h"

#include "engine/core/log.h"
#include "engine/ui/panels/panels.h"
#include "foundation/screens/layers.h"
#include "patches/editor/club/patch_workflow_behaviour.h"
#include "patches/editor/colors/cf_color_scroller_controller.h"
#include "patches/editor/custom/patch_configurator_custom_flow.h"
#include "patches/editor/patch_configurator.h"
#include "patches/rules/club_shop_patch_manager.h"

namespace ostrel {

void OnEditCSPatchData(std::shared_ptr<CSPatchData> patch) {
    if (auto* editor = PatchConfigurator::Self()) editor->Compile(std::move(patch), std::nullopt);
}

void OnEditSingleProductPatchProcessingData(std::shared_ptr<SavedataUniform> uniform,
                                            std::shared_ptr<UniformAreaSaveData> area) {
    auto patch = ClubShopPatchManager::Self()->FindPatchOf(*area);
    if (!patch) return engine::LogError("CSPatchData containing this PatchInfoSavedata is null");
    if (auto* editor = PatchConfigurator::Self())
        editor->Compile(std::move(patch), PatchPlace{std::move(uniform), std::move(area)});
}

void OnEditCFPatchData(std::shared_ptr<CFPatchData> patch) {
    if (auto* editor = PatchConfigurator::Self()) editor->Compile(std::move(patch));
}

void ClosePatchEditor() {
    if (auto* editor = PatchConfigurator::Self()) editor->ForceQuit();
}

void RegisterPatchPanels() {
    RegisterPatchProfilePanels();
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<PatchConfigurator>("PatchConfigurator");
    panels.AddComponent<PatchPicture>("PatchPicture");
    panels.AddComponent<PatchConfiguratorProductsPanel>("PatchConfiguratorProductsPanel");
    panels.AddComponent<PatchConfiguratorProductPreview>("PatchConfiguratorProductPreview");
    panels.AddComponent<PatchConfiguratorLogoLibraryPanel>("PatchConfiguratorLogoLibraryPanel");
    panels.AddComponent<CFColorScrollerController>("CFColorScrollerController");
    panels.AddComponent<PatchSwatch>("PatchSwatch");
    panels.AddComponent<PatchWorkflowBehaviour>("PatchWorkflowBehaviour");
    panels.AddComponent<PatchConfiguratorContainer>("PatchConfiguratorContainer");
    panels.AddComponent<PersonalizationCodeInputField>("PersonalizationCodeInputField");
    panels.AddComponent<PersonalizationCodeListController>("PersonalizationCodeListController");
    panels.AddComponent<CSPatchWarningPanel>("CSPatchWarningPanel");
    panels.AddComponent<PatchConfiguratorCustomFlow>("PatchConfiguratorCustomFlow");
}

void AddPatchEditor(engine::Object& scene) {
    AddScreen<PatchConfigurator>(scene, "PatchEditor", layers::kPatchEditor);
}

}  // namespace ostrel
