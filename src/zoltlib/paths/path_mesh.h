#pragma once
#include "zoltlib/paths/path_script.h"

namespace ostrel {

// Bends the pieces "start", "middle" and "end" of a template along the path beside it, as a rail. A piece is modelled
// along +x from 0.
class PathMesh : public engine::Component {
public:
    engine::Ref<PathScript> path;
    bool refresh = false;  // builds in every frame
    engine::Ref<engine::Object> meshTemplate;
    std::string templateName;  // among the templates of the scene settings
    SCENE_FIELDS(refresh, templateName)

    void OnStart() override;
    void OnFrame() override;

private:
    void Build();
};

}  // namespace ostrel
