#include "engine/gfx/stage/mesh.h"

#include <meshoptimizer.h>

#include "engine/gfx/stage/mesh_buffers.h"

namespace engine {

void Bounds::Add(glm::vec3 point) {
    min = isEmpty ? point : glm::min(min, point);
    max = isEmpty ? point : glm::max(max, point);
    isEmpty = false;
}

void Bounds::Add(const Bounds& other) {
    if (other.isEmpty) return;
    Add(other.min);
    Add(other.max);
}

Bounds Bounds::Moved(const glm::mat4& by) const {
    Bounds moved;
    for (int corner = 0; corner < 8 && !isEmpty; ++corner)
        moved.Add(glm::vec3(
            by * glm::vec4(corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z, 1)));
    return moved;
}

Mesh::Mesh(std::vector<MeshVertex> vertices, MeshTriangles triangles)
    : m_vertices(std::move(vertices)), m_triangles(std::move(triangles)) {
    if (m_triangles.parts.empty()) m_triangles.parts.push_back({0, static_cast<uint32_t>(m_triangles.indices.size())});
    for (const MeshVertex& vertex : m_vertices) m_bounds.Add(vertex.position);
}

Mesh::~Mesh() = default;

Shared<Mesh> Mesh::Quad(float width, float height) {
    std::vector<MeshVertex> corners;
    for (glm::vec2 uv : {glm::vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
        corners.push_back({{(uv.x - 0.5f) * width, (uv.y - 0.5f) * height, 0}, {0, 0, 1}, uv});
    return MakeShared<Mesh>(std::move(corners), MeshTriangles{{0, 1, 2, 0, 2, 3}, {}});
}

const MeshTriangles& Mesh::LightTriangles() const {
    if (m_light) return *m_light;
    m_light = std::make_unique<MeshTriangles>();
    for (const SubMesh& part : m_triangles.parts) {
        if (part.count == 0) {
            m_light->parts.push_back({});
            continue;
        }
        const uint32_t first = static_cast<uint32_t>(m_light->indices.size());
        // Edges stay as they are: a part must not come loose from its neighbour.
        m_light->indices.resize(first + part.count);
        const size_t count =
            meshopt_simplify(m_light->indices.data() + first, m_triangles.indices.data() + part.first, part.count,
                             &m_vertices[0].position.x, m_vertices.size(), sizeof(MeshVertex), part.count / 12 * 3,
                             0.02f, meshopt_SimplifyLockBorder, nullptr);
        m_light->indices.resize(first + count);
        m_light->parts.push_back({first, static_cast<uint32_t>(count)});
    }
    return *m_light;
}

std::optional<RayHit> Mesh::Hit(const Ray& ray, float farthest) const {
    std::optional<RayHit> nearest;
    const glm::vec3 slow = 1.0f / ray.direction;
    const glm::vec3 a = (m_bounds.min - ray.origin) * slow, b = (m_bounds.max - ray.origin) * slow;
    const glm::vec3 enter = glm::min(a, b), leave = glm::max(a, b);
    const float margin = 1e-4f;  // a flat mesh has a box without depth
    if (std::max({enter.x, enter.y, enter.z, 0.0f}) > std::min({leave.x, leave.y, leave.z, farthest}) + margin)
        return nearest;
    for (size_t i = 0; i + 2 < m_triangles.indices.size(); i += 3) {
        const MeshVertex& p = m_vertices[m_triangles.indices[i]];
        const MeshVertex& q = m_vertices[m_triangles.indices[i + 1]];
        const MeshVertex& r = m_vertices[m_triangles.indices[i + 2]];
        const glm::vec3 pq = q.position - p.position, pr = r.position - p.position;
        const glm::vec3 across = glm::cross(ray.direction, pr);
        const float slant = glm::dot(pq, across);
        if (slant == 0) continue;
        const glm::vec3 from = ray.origin - p.position, turned = glm::cross(from, pq);
        const float u = glm::dot(from, across) / slant, v = glm::dot(ray.direction, turned) / slant;
        const float distance = glm::dot(pr, turned) / slant;
        if (!(u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 && distance <= farthest)) continue;
        farthest = distance;
        nearest = RayHit{distance, ray.origin + ray.direction * distance, glm::normalize(glm::cross(pq, pr)),
                         p.uv + (q.uv - p.uv) * u + (r.uv - p.uv) * v};
    }
    return nearest;
}

}  // namespace engine
