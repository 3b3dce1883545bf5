#pragma once
#include "engine/core/fields.h"
#include "engine/core/scenes.h"
#include "engine/ui/interface.h"

namespace ostrel {

struct ToolScene {
    std::string name;  // of the scene, and of its row in the list
    std::string title, about;
    engine::Scenes::Part build;

    static engine::Scenes::Part OfPanel(std::string panel);  // a scene that is one panel file
};

// The first screen of ostrel-tools: a row for each scene.
class ToolList : public engine::Component {
public:
    // Each of them gets a button that leads back here.
    static void Register(engine::Interface& interface, const std::vector<ToolScene>& tools);

private:
    void Add(const ToolScene& tool);
    UI_PARTS(engine::Object, rows);
    UI_PARTS(engine::Template, row);
};

}  // namespace ostrel
