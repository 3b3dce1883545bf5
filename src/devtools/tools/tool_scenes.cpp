#include "devtools/tools/tool_scenes.h"

#include "devtools/tools/tool_list.h"
#include "engine/scene/scene_fields.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void RegisterToolScenes(engine::Interface& interface) {
    engine::AddSceneElements();
    engine::Panels::Self().AddComponent<ToolList>("ToolList");

    ToolList::Register(interface,
                       {
                           {"Gallery", "Controls", "Every control of the theme", ToolScene::OfPanel("Gallery")},
                       });
}

}  // namespace ostrel
