#include "devtools/tools/tool_list.h"

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/panels/panels.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {
namespace {

constexpr const char* kListScene = "Main";

void OpenSceneOnClick(engine::Button& button, const std::string& scene) {
    button.onClick.Add(&button, [scene] { engine::World::Current().GetScenes().Load(scene); });
}

void AddWayBack(engine::Object& scene) {
    constexpr int kAboveTools = 700;
    engine::Object& canvas = engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Way back", kAboveTools);
    OpenSceneOnClick(*engine::Panels::Self().Load<engine::Button>("ToolList/back", canvas), kListScene);
}

}  // namespace

engine::Scenes::Part ToolScene::OfPanel(std::string panel) {
    return [panel = std::move(panel)](engine::Object& scene) {
        engine::Panels::Self().Load(panel, engine::Interface::Of(scene.GetWorld()).AddCanvas(scene, "Canvas"));
    };
}

void ToolList::Register(engine::Interface& interface, const std::vector<ToolScene>& tools) {
    engine::Scenes& scenes = interface.GetWorld().GetScenes();
    for (const ToolScene& tool : tools) scenes.Register(tool.name, {tool.build, AddWayBack});
    const auto fill = [tools](engine::Object& scene) {
        DatabaseDictionariesHelper::Init();  // as the main scene does, whose place this takes
        for (const ToolScene& tool : tools) scene.GetInChildren<ToolList>()->Add(tool);
    };
    scenes.Register(kListScene, {ToolScene::OfPanel("ToolList"), fill});
}

void ToolList::Add(const ToolScene& tool) {
    engine::Object& added = *engine::Instantiate(*row, *rows);
    added.SetName(tool.name);
    added.FindDeep("title")->Get<engine::Label>()->SetText(tool.title);
    added.FindDeep("about")->Get<engine::Label>()->SetText(tool.about);
    OpenSceneOnClick(*added.Get<engine::Button>(), tool.name);
}

}  // namespace ostrel
