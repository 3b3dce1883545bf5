#pragma once
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/ui/group.h"
#include "zoltlib/effects/spawn_effect.h"

// Each goes on from the value that it finds, so it can be turned round half-way.
namespace ostrel {

class SpawnEffect_CanvasGroup : public SpawnEffect {
    void Init() override { m_group = GetObject().GetInChildren<engine::Group>(); }
    void OnLerpStart(bool show) override;
    void OnLerpProgress(float progress) override;
    engine::Ref<engine::Group> m_group;
    float m_start = 0, m_destination = 0;
};

class SpawnEffect_Fade : public SpawnEffect {
public:
    engine::Shared<engine::Material> fadeMat;  // worn while it fades; none: the renderer's own
    std::string colorParamName = "_Color";
    SCENE_FIELDS_WITH_BASE(SpawnEffect, colorParamName)

private:
    void Init() override;
    void OnLerpStart(bool show) override;
    void OnLerpProgress(float progress) override;
    void OnLerpEnd() override;
    void Wear(const engine::Shared<engine::Material>& material);
    engine::Ref<engine::MeshRenderer> m_renderer;
    engine::Shared<engine::Material> m_own;
    float m_start = 0, m_destination = 0, m_maxAlpha = 1;
};

class SpawnEffect_MatParam_Float : public SpawnEffect {
public:
    bool is01Inverted = false;
    std::string paramName = "MatParam";
    SCENE_FIELDS_WITH_BASE(SpawnEffect, is01Inverted, paramName)

private:
    void Init() override;
    void OnLerpStart(bool show) override;
    void OnLerpProgress(float progress) override;
    std::vector<engine::Shared<engine::Material>> m_materials;
    float m_start = 0, m_current = 0, m_destination = 0;
};

class SpawnEffect_Scale : public SpawnEffect {
    void Init() override { m_original = GetObject().GetTransform().scale; }
    void OnLerpStart(bool show) override;
    void OnLerpProgress(float progress) override;
    glm::vec3 m_original{1}, m_start{1}, m_destination{1};
};

// A shell closes around the model, which comes or goes under it; then the shell dissolves. It always starts over.
class SpawnEffect_Dissolve : public SpawnEffect {
public:
    bool copyMatProperties = true;
    glm::vec2 clampRange{0.3f, 0.8f};           // of "_cutoff": closed, gone
    engine::Ref<engine::Object> customObjReal;  // none: the first child
    bool autoCreateDissolveMesh = true;         // else the shell is a child with "_effect_spawn" in its name
    engine::Shared<engine::Material> dissolveMat;
    glm::vec3 dissolveMeshScale{1.02f};
    SCENE_FIELDS_WITH_BASE(SpawnEffect, copyMatProperties, clampRange, customObjReal, autoCreateDissolveMesh,
                           dissolveMeshScale)

private:
    void Init() override;
    void OnLerpStart(bool show) override;
    void OnLerpProgress(float progress) override;
    void OnLerpEnd() override;
    void CreateDissolveMesh();
    void SetCutoff(float value);
    engine::Ref<engine::Object> m_shell, m_realMesh;
    std::vector<engine::Shared<engine::Material>> m_materials;
    bool m_isClosing = false;
};

}  // namespace ostrel
