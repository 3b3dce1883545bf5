/*
 * Finds the triangles of a mesh that a ray may meet, and tells from them whether a point is
 * inside. AdvanceFillingTris() copies the triangles out of the mesh in portions and sends each
 * down a tree of halved regions, whose leaves keep pointers to the copies. A query walks the
 * regions that the ray crosses and gathers candidates; the exact test per triangle comes after
 * that. Answers are complete once isFillingTris() is false.
 */
#include "zoltlib/colliders/spatial_binary_tree.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

BoundingBox RegionOf(const engine::Bounds& bounds) {
    return {{{{bounds.min.x, bounds.max.x}, {bounds.min.y, bounds.max.y}, {bounds.min.z, bounds.max.z}}}};
}

}  // namespace

bool BoundingBox::Intersects(const BoundingBox& other) const {
    return std::ranges::equal(intervals, other.intervals, &Interval::Intersects);
}

bool BoundingBox::Intersects(const engine::Ray& ray) const {
    // The ray is inside the box from its last entry into a slab to its first exit. Starting at 0
    // rules out boxes behind the origin: x from -1 to 1, seen from 5 along +x, gives an exit at
    // -4.
    float enters = 0, leaves = std::numeric_limits<float>::infinity();
    for (int axis = 0; const Interval& slab : intervals) {
        // The origin is read second because it moves the axis on. A direction of 0 makes the
        // slowness infinite, which leaves a ray between the faces unlimited and turns away one
        // outside them.
        const float slowness = 1 / ray.direction[axis], from = ray.origin[axis++];
        const float a = (slab.Min - from) * slowness, b = (slab.Max - from) * slowness;
        if (std::isnan(a) || std::isnan(b)) continue;  // it runs along a face
        enters = std::max(enters, std::min(a, b));
        leaves = std::min(leaves, std::max(a, b));
    }
    return enters <= leaves;
}

std::string BoundingBox::ToString() const {
    const auto text = [this](size_t axis) {
        return engine::ToGrouped(intervals[axis].Min, 4) + "-" + engine::ToGrouped(intervals[axis].Max, 4);
    };
    return "X: " + text(0) + ", Y: " + text(1) + ", Z: " + text(2);
}

BoundingBox Tri::Bounds() const {
    return {{Interval::From(A.x, B.x, C.x), Interval::From(A.y, B.y, C.y), Interval::From(A.z, B.z, C.z)}};
}

// Möller and Trumbore's test.
bool Tri::Intersect(const engine::Ray& ray) const {
    constexpr float kNothing = 1e-6f;
    const glm::vec3 e1 = B - A, e2 = C - A, p = glm::cross(ray.direction, e2);
    const float determinant = glm::dot(e1, p);
    // The ray is parallel to the triangle's plane, and the divisions below would have no useful
    // result. The sign isn't looked at, so both sides count.
    if (std::abs(determinant) < kNothing) return false;
    const glm::vec3 s = ray.origin - A, q = glm::cross(s, e1);
    const float u = glm::dot(s, p) / determinant, v = glm::dot(ray.direction, q) / determinant;
    return u >= 0 && v >= 0 && u + v <= 1 && glm::dot(e2, q) / determinant > kNothing;
}

void SpatialBinaryTreeNode::Add(const Tri& triangle, const BoundingBox& around) {
    if (IsLeaf()) return m_tris.push_back(&triangle);
    for (size_t side = 0; side < 2; ++side) {
        BoundingBox half = m_bounds;
        Interval& split = half.intervals[static_cast<size_t>(m_level % 3)];
        split = side == 0 ? split.LowerHalf() : split.UpperHalf();
        // Touching is enough, and the halves share their middle, so a triangle on the split goes
        // into both.
        if (!half.Intersects(around)) continue;
        if (!m_children[side])
            m_children[side] = std::make_unique<SpatialBinaryTreeNode>(m_level + 1, m_maxLevels, half);
        m_children[side]->Add(triangle, around);
    }
}

void SpatialBinaryTreeNode::GetTris(const engine::Ray& ray, std::vector<const Tri*>& found) const {
    if (!m_bounds.Intersects(ray)) return;
    found.insert(found.end(), m_tris.begin(), m_tris.end());
    for (const auto& child : m_children)
        if (child) child->GetTris(ray, found);
}

std::string SpatialBinaryTreeNode::ToString() const {
    return IsLeaf() ? engine::Format("Leaf node: {0} tris", m_tris.size()) : m_bounds.ToString();
}

// The region is read from m_mesh, as the argument has been moved from; m_mesh must therefore stay
// declared before m_root.
SpatialBinaryTree::SpatialBinaryTree(engine::Shared<engine::Mesh> mesh, int maxLevels)
    : m_mesh(std::move(mesh)), m_root(0, maxLevels, RegionOf(m_mesh->GetBounds())) {}

std::string SpatialBinaryTree::StatusText() const {
    const int percent = triCount() > 0 ? curTriIndex() * 100 / triCount() : 0;
    return engine::Format("Filling Tris: {0}% -- {1}/{2}", percent, curTriIndex(), triCount());
}

void SpatialBinaryTree::AdvanceFillingTris(int itemsPerUpdate) {
    const engine::Mesh& mesh = *m_mesh.Owner();
    const auto corner = [&](size_t i) {
        // The number of triangles added is also the index of the next one: after 5, its corners
        // are at 15, 16 and 17.
        return mesh.Vertices()[mesh.Triangles().indices[3 * m_added.size() + i]].position;
    };
    for (int done = 0; curTriIndex() < triCount();) {
        // The nodes keep this address. A deque doesn't move its elements when it grows at the end;
        // a vector would.
        const Tri& triangle = m_added.emplace_back(Tri{corner(0), corner(1), corner(2)});
        m_root.Add(triangle, triangle.Bounds());
        if (++done > itemsPerUpdate) return;
    }
    // Reached when a call runs out of triangles, not when it uses up its budget. With 12 triangles
    // and a budget of 3, three calls add them and a fourth ends the filling.
    m_isFilling = false;
}

std::vector<const Tri*> SpatialBinaryTree::GetTris(const engine::Ray& ray) const {
    std::vector<const Tri*> found;
    m_root.GetTris(ray, found);
    // Sorting by address brings the repeats from different leaves together, as unique() needs.
    std::ranges::sort(found);
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return found;
}

bool SpatialBinaryTree::IsInsideMesh(glm::vec3 point) const {
    const engine::Ray ray{point, {1, 0, 0}};
    // An odd number of faces ahead means inside. A triangle counted twice would turn the answer
    // round, so the list must be free of repeats.
    return std::ranges::count_if(GetTris(ray), [&](const Tri* triangle) { return triangle->Intersect(ray); }) % 2 == 1;
}

}  // namespace ostrel
