#include "engine/scene/renderers.h"

#include "engine/core/random.h"
#include "engine/gfx/draw_list.h"
#include "engine/gfx/render_target.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"

namespace engine {

void TextMesh::SetText(std::string text) {
    m_text = std::move(text);
    const auto layout = LayOutText(m_text, style);
    const glm::vec2 pixels = glm::max(glm::ceil(layout->Size()), glm::vec2(1));
    RenderTarget target(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
    DrawList list;
    list.DrawText(layout, {0, 0});
    target.Clear();
    Render(list, target);
    const auto material = MakeShared<Material>(Shader::Picture);
    material->SetTexture("_MainTex", MakeShared<Texture>(target.ReadBack(), TextureOptions{.mipmaps = true}));
    material->SetOrder(1);  // over a ground in the same place
    SetMaterials({material});

    std::vector<MeshVertex> corners;
    for (const glm::vec2 uv : {glm::vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        const glm::vec2 place = (uv - anchor) * pixels * characterSize / 10.0f;
        corners.push_back({{-place.x, place.y, 0}, -kForward, uv});
    }
    SetMesh(MakeShared<Mesh>(std::move(corners), MeshTriangles{{0, 1, 2, 0, 2, 3}, {}}));
}

void LodGroup::OnLateFrame() {
    const SceneCamera* camera = SceneCamera::Main();
    if (!camera) return;
    std::vector<MeshRenderer*> all;
    for (const Level& level : levels)
        for (const auto& renderer : level.renderers)
            if (renderer) all.push_back(renderer.Get());
    const Bounds bounds = WorldBounds(all);
    const float distance = glm::distance(bounds.Middle(), PositionOf(camera->GetObject()));
    const float seen = 2 * distance * std::tan(glm::radians(camera->fieldOfView) / 2);
    const float size = std::max({bounds.Size().x, bounds.Size().y, bounds.Size().z});
    const auto shown =
        std::ranges::find_if(levels, [&](const Level& level) { return size >= level.leastHeight * seen; });
    for (MeshRenderer* renderer : all)
        renderer->SetEnabled(shown != levels.end() && std::ranges::count(shown->renderers, Ref(renderer)) > 0);
}

void ParticleSystem::SetPlaying(bool isPlaying) {
    for (auto* system : ComponentsBelow<ParticleSystem>(GetObject(), Inactive::With)) system->m_isPlaying = isPlaying;
}

void ParticleSystem::Clear() {
    for (auto* system : ComponentsBelow<ParticleSystem>(GetObject(), Inactive::With))
        for (const Particle& particle : std::exchange(system->m_particles, {}))
            if (particle.object) particle.object->Destroy();
}

void ParticleSystem::Emit() {
    if (!m_mesh) m_mesh = BoxMesh(glm::vec3(size));
    if (!m_material) m_material = UnlitMaterial(colour);
    Object* object = GetObject().AddChild("particle");
    object->Add<MeshRenderer>(m_mesh)->SetMaterials({m_material});
    const auto stray = [] { return Random::Shared().Unit() - 0.5f; };
    m_particles.push_back({object, glm::vec3{stray(), 1, stray()} * speed});
}

void ParticleSystem::OnFrame() {
    const float seconds = GetWorld().GetClock().Delta();
    for (Particle& particle : m_particles) {
        if (!particle.object) continue;
        particle.object->GetTransform().position += particle.velocity * seconds;
        if ((particle.age += seconds) > lifetime) particle.object->Destroy();
    }
    std::erase_if(m_particles, [](const Particle& particle) { return !particle.object; });
    if (!m_isPlaying) return;
    for (m_due += rate * seconds; m_due >= 1; --m_due) Emit();
}

}  // namespace engine
