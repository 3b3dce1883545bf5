#include "configurator3d/core/tissue_projector.h"

#include "engine/core/world.h"

namespace ostrel {

namespace {

// Of the surface around each point, larger triangles counting for more.
void UpdateNormals(std::vector<engine::MeshVertex>& vertices, const std::vector<uint32_t>& indices) {
    for (auto& vertex : vertices) vertex.normal = glm::vec3(0);
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        auto &p = vertices[indices[i]], &q = vertices[indices[i + 1]], &r = vertices[indices[i + 2]];
        const glm::vec3 normal = glm::cross(q.position - p.position, r.position - p.position);
        for (auto* corner : {&p, &q, &r}) corner->normal += normal;
    }
    for (auto& vertex : vertices) {
        const float length = glm::length(vertex.normal);
        vertex.normal = length > 0 ? vertex.normal / length : glm::vec3(0, 0, 1);
    }
}

}  // namespace

void TissueProjector::OnStart() {
    mf = Get<engine::MeshRenderer>();
    if (!mf || !mf->GetMesh()) return;
    mesh = mf->GetMesh();
    m_transformedVertices.assign(mesh->Vertices().size(), glm::vec3(0));
}

void TissueProjector::OnFrame() {
    constexpr float kPeriod = 0.1f;
    elapsed += GetWorld().GetClock().Delta();
    if (!GO && !(AUTOGO && elapsed >= kPeriod)) return;
    GO = false;
    elapsed = 0;
    if (mf && mesh) Project();
}

void TissueProjector::Project() {
    mf->SetMesh({});  // it must not lie on itself
    const glm::mat4 toWorld = GetObject().GetTransform().ToWorld(), toObject = glm::inverse(toWorld);
    const glm::mat3 turn = glm::transpose(glm::mat3(toObject));
    std::vector<engine::MeshVertex> vertices = mesh->Vertices();
    for (size_t i = 0; i < vertices.size(); ++i) {
        constexpr float kLeastNormal = 1e-5f;
        const glm::vec3 normal = turn * vertices[i].normal;
        if (const float length = glm::length(normal); length >= kLeastNormal) {
            const glm::vec3 direction = normal / (inverseNormal ? -length : length);
            const engine::Ray ray{glm::vec3(toWorld * glm::vec4(vertices[i].position, 1)), direction};
            const auto hit = engine::HitScene(GetWorld().Root(), ray);
            if (hit && hit->distance <= projDistance)
                m_transformedVertices[i] =
                    glm::vec3(toObject * glm::vec4(hit->position - direction * comeBackDistance, 1));
        }
        vertices[i].position = m_transformedVertices[i];
    }
    UpdateNormals(vertices, mesh->Triangles().indices);
    mf->SetMesh(engine::MakeShared<engine::Mesh>(std::move(vertices), mesh->Triangles()));
}

}  // namespace ostrel
