#include "engine/gfx/stage/mesh_renderer.h"

namespace engine {

Material* MeshRenderer::SharedMaterial(size_t index) const {
    return index < m_materials.size() ? m_materials[index].Get() : nullptr;
}

Material* MeshRenderer::OwnMaterial(size_t index) {
    Material* material = SharedMaterial(index);
    if (!material || std::ranges::find(m_own, m_materials[index]) != m_own.end()) return material;
    m_materials[index] = material->Copy();
    m_own.push_back(m_materials[index]);
    return m_own.back().Get();
}

Object* AddModel(Object& parent, std::string name, const Model& model, const Shared<Material>& material) {
    Object* root = parent.AddChild(std::move(name), false);  // wakes when it is whole
    std::vector<Object*> parts;
    for (const ModelNode& node : model.nodes) {
        Object* above = node.parent < 0 ? root : parts[static_cast<size_t>(node.parent)];
        Object* part = parts.emplace_back(above->AddChild(node.name));
        Transform& place = part->GetTransform();
        place.position = node.position;
        place.rotation = node.rotation;
        place.scale = node.scale;
        if (node.mesh) part->Add<MeshRenderer>(node.mesh)->SetMaterials({material});
    }
    root->SetActive(true);
    return root;
}

namespace {

void FindHits(Object& object, const Ray& ray, uint32_t layers, std::optional<SceneHit>& nearest) {
    if (!object.IsActive()) return;
    const auto* renderer = object.Get<MeshRenderer>();
    if (renderer && renderer->IsEnabled() && renderer->GetMesh() && (layers >> object.layer & 1)) {
        const glm::mat4 place = object.GetTransform().ToWorld(), back = glm::inverse(place);
        const Ray own{glm::vec3(back * glm::vec4(ray.origin, 1)), glm::mat3(back) * ray.direction};
        if (auto hit = renderer->GetMesh()->Hit(own, nearest ? nearest->distance : 1e30f)) {
            hit->position = ray.origin + ray.direction * hit->distance;
            hit->normal = glm::normalize(glm::transpose(glm::mat3(back)) * hit->normal);
            nearest = SceneHit{*hit, const_cast<MeshRenderer*>(renderer)};
        }
    }
    for (int i = 0; i < object.ChildCount(); ++i) FindHits(*object.Child(i), ray, layers, nearest);
}

}  // namespace

std::optional<SceneHit> HitScene(Object& root, const Ray& ray, uint32_t layers) {
    std::optional<SceneHit> nearest;
    FindHits(root, ray, layers, nearest);
    return nearest;
}

}  // namespace engine
