#pragma once
#include "engine/scene/renderers.h"

namespace ostrel {

// Sets up the LodGroup of its object.
class ZoltLodGenerator : public engine::Component {
public:
    struct LODLEVEL {
        float value = 0;  // the least height on the screen, 0 to 1
        float fadeTransitionWidth = 0;
        engine::Ref<engine::Object> rendContainer;
        std::string label;
    };

    engine::LodGroup::FadeMode fadeMode = engine::LodGroup::FadeMode::CrossFade;
    bool animateCrossFading = false;
    bool autoAssignRenderers = false;  // the children are the containers, in order; the last serves all further levels
    std::vector<LODLEVEL> lodLevels;
    bool editorDrawLod = false;  // a label above the object; set it between waking and start
    std::vector<engine::Ref<engine::MeshRenderer>> lodRends;  // the first of each level, with the label

    void GenerateLODS();
    void RemoveEditorLodTextMesh();
    void OnValidate();
    void OnWake() override { editorDrawLod = false; }
    void OnStart() override;
    void OnDestroy() override { RemoveEditorLodTextMesh(); }

private:
    engine::Object* ContainerOf(int level) const;
    engine::Ref<engine::Object> m_label;
};

}  // namespace ostrel
