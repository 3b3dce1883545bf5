#include "zoltlib/authoring/zolt_mesh_combiner.h"

#include <glm/gtc/matrix_inverse.hpp>
#include <unordered_map>

#include "engine/scene/scene_settings.h"
#include "engine/scene/space.h"

namespace ostrel {
namespace {

using MaterialPointer = engine::Shared<engine::Material>;

struct GrowingMesh {
    std::vector<engine::MeshVertex> vertices;
    engine::MeshTriangles triangles;

    void Append(const engine::Mesh& mesh, size_t part, const glm::mat4& place = glm::mat4(1)) {
        const engine::SubMesh range = mesh.Triangles().parts[part];
        const bool isMirrored = glm::determinant(glm::mat3(place)) < 0;
        for (uint32_t i = 0; i < range.count; ++i)
            triangles.indices.push_back(static_cast<uint32_t>(vertices.size()) +
                                        mesh.Triangles().indices[range.first + (isMirrored ? range.count - 1 - i : i)]);
        const glm::mat3 forNormals = glm::inverseTranspose(glm::mat3(place));
        for (const engine::MeshVertex& vertex : mesh.Vertices())
            vertices.push_back({place * glm::vec4(vertex.position, 1),
                                engine::DirectionOrZero(forNormals * vertex.normal), vertex.uv, vertex.colour});
    }
    bool HasRoomFor(const engine::Mesh& mesh) const {
        return vertices.empty() || vertices.size() + mesh.Vertices().size() <= ZoltMeshCombiner::kMostVertices;
    }
    engine::Shared<engine::Mesh> Take() {
        return engine::MakeShared<engine::Mesh>(std::exchange(vertices, {}), std::exchange(triangles, {}));
    }
};

struct MaterialBatches {
    MaterialPointer material;
    std::vector<GrowingMesh> batches{1};
};

void AddToBatches(const engine::MeshRenderer& renderer, const glm::mat4& toRoot, std::vector<MaterialBatches>& all) {
    if (!renderer.GetMesh()) return;
    const engine::Mesh& mesh = *renderer.GetMesh();
    for (size_t part = 0; part < mesh.Triangles().parts.size(); ++part) {
        if (!renderer.SharedMaterial(part)) continue;
        const MaterialPointer& material = renderer.Materials()[part];
        const auto known = std::ranges::find(all, material, &MaterialBatches::material);
        auto& batches = (known != all.end() ? *known : all.emplace_back(MaterialBatches{material})).batches;
        if (!batches.back().HasRoomFor(mesh)) batches.emplace_back();
        batches.back().Append(mesh, part, toRoot * renderer.GetObject().GetTransform().ToWorld());
    }
}

void CopyMarks(const engine::Object& from, engine::Object& to) {
    to.layer = from.layer;
    const auto* marks = from.Get<engine::ObjectMarks>();
    if (!marks) return;
    auto& copy = *to.Add<engine::ObjectMarks>();
    copy.isStatic = marks->isStatic;
    copy.tag = marks->tag;
}

void AddRenderers(std::vector<MaterialBatches>& all, engine::Object& root) {
    GrowingMesh joined;
    std::vector<MaterialPointer> materials;
    const auto close = [&] {
        engine::Object& object = *root.AddChild("renderer");
        CopyMarks(root, object);
        object.Add<engine::MeshRenderer>(joined.Take())->SetMaterials(std::exchange(materials, {}));
    };
    for (MaterialBatches& ofMaterial : all)
        for (GrowingMesh& batch : ofMaterial.batches) {
            const auto mesh = ZoltMeshCombiner::RemoveUnusedVertices(*batch.Take(), 0);
            if (!joined.HasRoomFor(*mesh)) close();
            joined.triangles.parts.push_back(
                {static_cast<uint32_t>(joined.triangles.indices.size()), mesh->Triangles().parts[0].count});
            joined.Append(*mesh, 0);
            materials.push_back(ofMaterial.material);
        }
    if (!materials.empty()) close();
}

}  // namespace

engine::Object* ZoltMeshCombiner::Merge(const std::vector<engine::Object*>& objects,
                                        const OnColliderPreserved& onCollider) {
    if (objects.empty()) return nullptr;
    engine::Object& root = *objects.front()->Parent()->AddChild("MergedObject");
    root.GetTransform().position = objects.front()->GetTransform().position;
    CopyMarks(*objects.front(), root);

    std::vector<MaterialBatches> batches;
    std::vector<engine::Collider*> colliders;
    for (engine::Object* object : objects) {
        for (const auto* renderer : engine::ComponentsBelow<engine::MeshRenderer>(*object, engine::Inactive::With))
            AddToBatches(*renderer, glm::inverse(root.GetTransform().ToWorld()), batches);
        std::ranges::copy(engine::ComponentsBelow<engine::Collider>(*object, engine::Inactive::With),
                          std::back_inserter(colliders));
    }
    AddRenderers(batches, root);

    engine::Object& copies = *root.AddChild("COLLIDERS");
    for (engine::Collider* collider : colliders) {
        engine::Object& holder = *collider->GetObject().AddChild(collider->GetObject().Name());
        engine::Reparent(holder, copies);
        CopyMarks(collider->GetObject(), holder);
        engine::Collider& copy = collider->CopyTo(holder);
        if (onCollider) onCollider(*collider, copy);
    }
    return &root;
}

engine::Shared<engine::Mesh> ZoltMeshCombiner::RemoveUnusedVertices(const engine::Mesh& mesh, size_t part) {
    const engine::SubMesh range = mesh.Triangles().parts.at(part);
    GrowingMesh used;
    std::unordered_map<uint32_t, uint32_t> newIndices;
    for (const uint32_t old : std::span(mesh.Triangles().indices).subspan(range.first, range.count)) {
        const auto [entry, isNew] = newIndices.try_emplace(old, static_cast<uint32_t>(used.vertices.size()));
        if (isNew) used.vertices.push_back(mesh.Vertices()[old]);
        used.triangles.indices.push_back(entry->second);
    }
    return used.Take();
}

std::string ZoltMeshCombiner::GetTimestamp() {
    return std::to_string(std::chrono::system_clock::to_time_t(engine::World::Current().GetClock().UtcNow()));
}

}  // namespace ostrel
