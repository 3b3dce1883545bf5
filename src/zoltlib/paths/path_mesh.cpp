#include "zoltlib/paths/path_mesh.h"

#include "engine/scene/scene_settings.h"
#include "engine/scene/space.h"

namespace ostrel {
namespace {

enum PieceKind : size_t { kStartPiece, kMiddlePiece, kEndPiece };

struct RailPiece {
    engine::Shared<engine::Mesh> mesh;
    engine::Shared<engine::Material> material;
    float length = 0;
    std::vector<uint32_t> laid;  // indices of its copies
};

RailPiece ReadPiece(const engine::Object& source, const char* name) {
    const engine::Object* object = source.Find(name);
    const auto* renderer = object ? object->Get<engine::MeshRenderer>() : nullptr;
    if (!renderer || !renderer->GetMesh() || renderer->Materials().empty()) return {};
    RailPiece piece{renderer->GetMesh(), renderer->Materials().front()};
    for (const uint32_t index : piece.mesh->Triangles().indices)
        piece.length = std::max(piece.length, piece.mesh->Vertices()[index].position.x);
    return piece;
}

}  // namespace

void PathMesh::OnStart() {
    path = Get<PathScript>();
    GetObject().GetOrAdd<engine::MeshRenderer>();
    if (path) path->FindNodes();  // before the template becomes a child
    const auto& templates = engine::SceneSettings::Of(GetWorld()).templates;
    if (const auto found = templates.find(templateName); found != templates.end())
        meshTemplate = found->second->Build(GetObject());
}

void PathMesh::OnFrame() {
    if (refresh && path && meshTemplate) Build();
}

void PathMesh::Build() {
    std::array pieces{ReadPiece(*meshTemplate, "start"), ReadPiece(*meshTemplate, "middle"),
                      ReadPiece(*meshTemplate, "end")};
    path->Measure();
    // Without a length the walk would never reach the end.
    if (!(path->splineLenght > 0) || std::ranges::any_of(pieces, [](const auto& piece) { return piece.length <= 0; }))
        return;

    const CRSpline spline(path->getPositions());
    const glm::quat xToForward = engine::FromEulerDegrees({0, -90, 0});
    const glm::vec3 origin = engine::PositionOf(GetObject());
    std::vector<engine::MeshVertex> vertices;
    float distance = 0;
    for (PieceKind kind = path->round ? kMiddlePiece : kStartPiece;; kind = kMiddlePiece) {
        const float reach = distance + pieces[kind].length;
        const bool isLast = path->ParameterAt(reach) >= 1;
        if (!path->round && path->ParameterAt(reach + pieces[kEndPiece].length) > 1) kind = kEndPiece;
        RailPiece& piece = pieces[kind];
        for (const uint32_t index : piece.mesh->Triangles().indices)
            piece.laid.push_back(static_cast<uint32_t>(vertices.size()) + index);
        for (engine::MeshVertex vertex : piece.mesh->Vertices()) {
            const float t = path->ParameterAt(distance + std::max(vertex.position.x, 0.0f));
            const glm::quat frame = engine::LookRotation(spline.Velocity(t)) * xToForward;
            vertex.position = frame * glm::vec3(0, vertex.position.y, vertex.position.z) + spline.Interp(t) - origin;
            vertex.normal = frame * vertex.normal;
            vertices.push_back(vertex);
        }
        distance += piece.length;
        if (isLast || kind == kEndPiece) break;
    }

    engine::MeshTriangles triangles;
    std::vector<engine::Shared<engine::Material>> materials;
    for (const RailPiece& piece : pieces) {
        triangles.parts.push_back(
            {static_cast<uint32_t>(triangles.indices.size()), static_cast<uint32_t>(piece.laid.size())});
        triangles.indices.insert(triangles.indices.end(), piece.laid.begin(), piece.laid.end());
        materials.push_back(piece.material);
    }
    auto& renderer = *GetObject().GetOrAdd<engine::MeshRenderer>();
    renderer.SetMesh(engine::MakeShared<engine::Mesh>(std::move(vertices), std::move(triangles)));
    renderer.SetMaterials(std::move(materials));
}

}  // namespace ostrel
