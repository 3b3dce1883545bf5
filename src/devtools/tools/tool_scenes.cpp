#include "devtools/tools/tool_scenes.h"

#include "devtools/diagnostics/diagnostics.h"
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

    ToolList::Register(
        interface, {
                       {"Showcase", "The shared library", "Paths, curves, effects, console and sound", BuildShowcase},
                       {"Diagnostics", "Texts and textures", "Font metrics, lettering, merging",
                        ToolScene::OfPanel("ToolDiagnostics")},
                       {"Gallery", "Controls", "Every control of the theme", ToolScene::OfPanel("Gallery")},
                   });
}

}  // namespace ostrel
