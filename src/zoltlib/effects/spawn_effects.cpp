#include "zoltlib/effects/spawn_effects.h"

#include "engine/core/text/text.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

constexpr const char* kShellName = "_effect_spawn";

std::vector<engine::Shared<engine::Material>> OwnMaterialsBelow(engine::Object& object) {
    std::vector<engine::Shared<engine::Material>> materials;
    for (auto* renderer : engine::ComponentsBelow<engine::MeshRenderer>(object, engine::Inactive::With))
        for (size_t i = 0; i < renderer->Materials().size(); ++i)
            if (renderer->OwnMaterial(i)) materials.push_back(renderer->Materials()[i]);
    return materials;
}

void CopyLookToShell(const engine::Material& model, engine::Material& shell) {
    const auto has = [&](const char* name) { return !std::isnan(model.GetFloat(name, NAN)); };
    for (const auto& [to, from] : {std::pair{"_MainTex", "_MainTex"},
                                   {"_MetallicSmooth", "_MetallicGlossMap"},
                                   {"_Normal", "_BumpMap"},
                                   {"_AO", "_OcclusionMap"}})
        if (const auto texture = model.GetTexture(from)) shell.SetTexture(to, texture);
    for (const char* name : {"_Color", "_Glossiness"})
        if (has(name)) shell.SetVector(name, model.GetVector(name));
    if (has("_Metallic")) shell.SetFloat("_Metallic", 1);
}

}  // namespace

void SpawnEffect_CanvasGroup::OnLerpStart(bool show) {
    if (m_group) m_start = m_group->Opacity();
    m_destination = show;
}

void SpawnEffect_CanvasGroup::OnLerpProgress(float progress) {
    if (m_group) m_group->SetOpacity(glm::mix(m_start, m_destination, progress));
}

void SpawnEffect_Fade::Init() {
    m_renderer = GetObject().GetInChildren<engine::MeshRenderer>();
    if (m_renderer && m_renderer->OwnMaterial()) m_own = m_renderer->Materials().front();
    fadeMat = fadeMat ? fadeMat->Copy() : m_own;
    if (fadeMat) m_maxAlpha = fadeMat->GetColour(colorParamName).a;
}

void SpawnEffect_Fade::Wear(const engine::Shared<engine::Material>& material) {
    if (!m_renderer || m_renderer->Materials().empty()) return;
    auto materials = m_renderer->Materials();
    materials.front() = material;
    m_renderer->SetMaterials(std::move(materials));
}

void SpawnEffect_Fade::OnLerpStart(bool show) {
    Wear(fadeMat);
    if (fadeMat) m_start = fadeMat->GetColour(colorParamName).a;
    m_destination = show ? m_maxAlpha : 0;
}

void SpawnEffect_Fade::OnLerpProgress(float progress) {
    if (!fadeMat) return;
    const float alpha = glm::mix(m_start, m_destination, progress);
    fadeMat->SetColour(colorParamName, fadeMat->GetColour(colorParamName).WithAlpha(alpha));
}

void SpawnEffect_Fade::OnLerpEnd() {
    if (state == STATE::Shown) Wear(m_own);
}

void SpawnEffect_MatParam_Float::Init() {
    m_materials = OwnMaterialsBelow(GetObject());
}

void SpawnEffect_MatParam_Float::OnLerpStart(bool show) {
    m_start = m_current;
    m_destination = show != is01Inverted;
}

void SpawnEffect_MatParam_Float::OnLerpProgress(float progress) {
    m_current = glm::mix(m_start, m_destination, progress);
    for (const auto& material : m_materials) material->SetFloat(paramName, m_current);
}

void SpawnEffect_Scale::OnLerpStart(bool show) {
    m_start = GetObject().GetTransform().scale;
    m_destination = show ? m_original : glm::vec3(0);
}

void SpawnEffect_Scale::OnLerpProgress(float progress) {
    GetObject().GetTransform().scale = glm::mix(m_start, m_destination, progress);
}

void SpawnEffect_Dissolve::Init() {
    engine::Object& own = GetObject();
    if (!customObjReal && own.ChildCount() > 0) customObjReal = own.Child(0);
    if (!customObjReal) return;
    if (autoCreateDissolveMesh) CreateDissolveMesh();
    for (int i = 0; !m_shell && i < own.ChildCount(); ++i)
        if (engine::Contains(engine::ToLower(own.Child(i)->Name()), kShellName)) m_shell = own.Child(i);
    if (!m_shell) return;

    const auto* outer = m_shell->GetInChildren<engine::MeshRenderer>();
    for (const auto* inner : engine::ComponentsBelow<engine::MeshRenderer>(*customObjReal))
        if (!m_realMesh && outer && inner->GetMesh() == outer->GetMesh()) m_realMesh = &inner->GetObject();
    m_materials = OwnMaterialsBelow(*m_shell);
    SetCutoff(1);
    m_shell->SetActive(false);
    const auto* model = customObjReal->GetInChildren<engine::MeshRenderer>();
    if (copyMatProperties && model && model->SharedMaterial() && !m_materials.empty())
        CopyLookToShell(*model->SharedMaterial(), *m_materials.front());
}

void SpawnEffect_Dissolve::CreateDissolveMesh() {
    if (!dissolveMat) dissolveMat = engine::LitMaterial(engine::kWhite);
    const auto parts = engine::ComponentsBelow<engine::MeshRenderer>(*customObjReal, engine::Inactive::With);
    m_shell = GetObject().AddChild(kShellName);
    // Each start puts the shell where the first part is, so its parts are laid out from there.
    if (!parts.empty()) {
        m_shell->GetTransform().SetWorldPosition(engine::PositionOf(parts.front()->GetObject()));
        m_shell->GetTransform().SetWorldRotation(parts.front()->GetObject().GetTransform().WorldRotation());
    }
    for (const auto* part : parts) {
        engine::Object& copy = *part->GetObject().AddChild("FilterHolder");
        engine::Reparent(copy, *m_shell);
        copy.Add<engine::MeshRenderer>(part->GetMesh())
            ->SetMaterials(std::vector(part->Materials().size(), dissolveMat));
    }
    ZoltUtils::ScaleFromCenter(*m_shell, dissolveMeshScale);
}

void SpawnEffect_Dissolve::SetCutoff(float value) {
    for (const auto& material : m_materials) material->SetFloat("_cutoff", value);
}

void SpawnEffect_Dissolve::OnLerpStart(bool show) {
    m_isClosing = true;
    if (m_body) m_body->isKinematic = true;
    if (customObjReal) customObjReal->SetActive(!show);
    if (!m_shell) return;
    m_shell->SetActive(true);
    if (!m_realMesh) return;
    m_shell->GetTransform().SetWorldPosition(engine::PositionOf(*m_realMesh));
    m_shell->GetTransform().SetWorldRotation(m_realMesh->GetTransform().WorldRotation());
}

void SpawnEffect_Dissolve::OnLerpProgress(float progress) {
    constexpr float kClosedAt = 0.75f;
    m_isClosing = m_isClosing && progress < kClosedAt;
    const float closed = m_isClosing ? progress / kClosedAt : std::min((1 - progress) / (1 - kClosedAt), 1.0f);
    SetCutoff(glm::mix(clampRange.y, clampRange.x, closed));
    if (!m_isClosing && customObjReal) customObjReal->SetActive(state == STATE::Showing);
    if (m_body) m_body->isKinematic = true;
}

void SpawnEffect_Dissolve::OnLerpEnd() {
    if (m_shell) m_shell->SetActive(false);
    if (customObjReal) customObjReal->SetActive(state == STATE::Shown);
    if (m_body) m_body->isKinematic = state == STATE::Hided || m_wasKinematic;
}

}  // namespace ostrel
