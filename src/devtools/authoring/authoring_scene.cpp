#include "devtools/authoring/authoring_scene.h"

#include <set>

#include "configurator3d/core/configurator_stage.h"
#include "devtools/authoring/custom_metadata_editor_ui.h"
#include "devtools/authoring/default_product_values_display.h"
#include "devtools/parts/tool_data.h"
#include "engine/core/text/text.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void ListAllAreaNameInCustomMetadata::OnWake() {
    engine::Log("ListAllAreaNameInCustomMetadata:");
    std::set<std::string> keys;
    for (const auto& product : CustomMetadataManager::Self()->GetAllCustomMetadata(
             OstrelSport::NONE, CustomProductType::NONE, OstrelGender::ANY))
        for (const auto& area : product->AreePatch) keys.insert("AREAPATCHNAME_" + engine::ToUpper(area->Name));
    std::string text;
    for (const std::string& key : keys) text += "\n" + key;
    engine::Log(text);
}

void RegisterAuthoringPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<CustomMetadataEditorUI>("CustomMetadataEditorUI");
    panels.AddComponent<CustomCameraSelector>("CustomCameraSelector");
    panels.AddComponent<DefaultProductValuesDisplay>("DefaultProductValuesDisplay");
}

void AddAuthoringScene(engine::Object& scene) {
    AddConfigurator(scene);
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Canvas");
    ReadToolData<AuthoringSettings>("Authoring", *canvas.Add<CustomMetadataEditorManager>());
    engine::Panels::Self().Load("ToolsAuthoring", canvas);
    scene.AddChild("Area names")->Add<ListAllAreaNameInCustomMetadata>();
}

}  // namespace ostrel
