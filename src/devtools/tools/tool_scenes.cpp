#include "devtools/tools/tool_scenes.h"

#include "devtools/aids/aids_panel.h"
#include "devtools/authoring/authoring_scene.h"
#include "devtools/diagnostics/diagnostics.h"
#include "devtools/old_editor/old_editor_panel.h"
#include "devtools/parts/tool_parts.h"
#include "devtools/prototype/prototype_scenes.h"
#include "devtools/showcase/showcase.h"
#include "devtools/tools/tool_list.h"
#include "engine/scene/scene_fields.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void RegisterToolScenes(engine::Interface& interface) {
    engine::AddSceneElements();
    engine::Panels::Self().AddComponent<ToolList>("ToolList");
    RegisterDiagnosticPanels();
    RegisterShowcase(interface.GetWorld());
    RegisterToolParts();
    RegisterAidsPanels();
    RegisterAuthoringPanels();
    RegisterOldEditorPanels();
    RegisterPrototypePanels();

    ToolList::Register(
        interface,
        {
            {"Showcase", "The shared library", "Paths, curves, effects, console and sound", BuildShowcase},
            {"Diagnostics", "Texts and textures", "Font metrics, lettering, merging",
             ToolScene::OfPanel("ToolDiagnostics")},
            {"Authoring", "Product descriptions", "Tried on the model, rebuilt from drawings", AddAuthoringScene},
            {"Areas", "Areas and the old editor", "Where Areas.csv lands on a product", AddOldEditorScene},
            {"Prototype", "Prototype", "The first configurator of a shirt", AddPrototypeScene},
            {"Shaders", "Shader tools", "Templates, gradients and the look of cloth", AddShaderToolsScene},
            {"Aids", "Small aids", "Palettes, colour tables, SKU updates, caches", ToolScene::OfPanel("ToolsAids")},
            {"Gallery", "Controls", "Every control of the theme", ToolScene::OfPanel("Gallery")},
        });
}

}  // namespace ostrel
