#pragma once
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "engine/gfx/stage/material.h"
#include "engine/gfx/stage/scene_view.h"
#include "engine/gfx/stage/smooth_surface.h"

namespace engine {

class ShaderProgram;

// One part of a mesh with one material.
struct StageItem {
    Shared<Mesh> mesh;
    Shared<Material> material;
    size_t part = 0;
    glm::mat4 place{1};
};

// What a picture shows, gathered from the objects.
struct StageScene {
    std::vector<StageItem> items;
    Camera camera;
    LightRig lights;
    StageGround ground = StageGround::Stage;
};

// Draws scenes on the device. All views share one.
class StageRenderer {
public:
    static std::shared_ptr<StageRenderer> Get();  // none without a device
    ~StageRenderer();

    void Draw(const StageScene& scene, RenderTarget& target, StageQuality quality);

    // Puts what is new in the scene on the device and lets it make its shaders, for some milliseconds. False: call it
    // again in the next frame, before Draw(), which would do all the rest at once.
    bool Prepare(const StageScene& scene);

private:
    struct Frame;
    struct Caster;
    enum class Program { Shadow, Ground, Picture, Cloth, Inside, Solid, MovingCloth, MovingInside, MovingSolid };
    StageRenderer();
    ShaderProgram& Use(Program program, bool hasFog = false);
    void DrawShadowMap(const StageScene& scene, const Frame& frame);
    void DrawGround(const StageScene& scene, const Frame& frame);
    void DrawLit(const StageScene& scene, const Frame& frame, Shader shader);
    void DrawPictures(const StageScene& scene, const Frame& frame);
    void Bind(ShaderProgram& program, const Material& material, const char* name, int unit,
              const Shared<Texture>& otherwise);

    unsigned m_generation;
    std::map<std::pair<Program, bool>, std::unique_ptr<ShaderProgram>> m_programs;
    std::set<std::pair<StageQuality, unsigned>> m_rehearsed;  // kinds of materials that were drawn once
    std::vector<std::weak_ptr<Mesh>> m_known;                 // meshes, too
    Shared<Texture> m_nothing, m_clear, m_flat, m_white;
    SmoothSurface m_surface;
    std::vector<Caster> m_casters;  // what the shadow map shows, and from where
    glm::mat4 m_castTo{0};
    unsigned m_shadowMap = 0, m_shadowTarget = 0, m_noVertices = 0;
};

}  // namespace engine
