#pragma once
#include <vector>

#include "engine/core/component.h"
#include "engine/gfx/stage/mesh_renderer.h"

namespace ostrel {

// Drapes the mesh of its object onto the surfaces in front of it: each point goes along its normal to the first one.
class TissueProjector : public engine::Component {
public:
    // Settings of the scene.
    bool GO = false;             // once, in the next frame
    bool AUTOGO = false;         // ten times a second
    bool inverseNormal = false;  // what lies behind the mesh
    float projDistance = 0;      // metres: what is farther away is not reached
    float comeBackDistance = 0;  // metres between the surface and the mesh on it

    void OnStart() override;
    void OnFrame() override;

private:
    void Project();

    engine::Ref<engine::MeshRenderer> mf;
    engine::Shared<engine::Mesh> mesh;             // as it was before
    std::vector<glm::vec3> m_transformedVertices;  // points that reach nothing stay where they last were
    float elapsed = 0;
};

}  // namespace ostrel
