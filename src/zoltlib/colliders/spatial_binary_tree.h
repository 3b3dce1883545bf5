#pragma once
#include <array>
#include <deque>
#include <string>

#include "engine/gfx/stage/mesh.h"

namespace ostrel {

struct Interval {
    float Min = 0, Max = 0;

    static Interval From(float a, float b) { return {std::min(a, b), std::max(a, b)}; }
    static Interval From(float a, float b, float c) { return {std::min({a, b, c}), std::max({a, b, c})}; }
    float Center() const { return (Min + Max) / 2; }
    float Size() const { return Max - Min; }
    Interval LowerHalf() const { return {Min, Center()}; }
    Interval UpperHalf() const { return {Center(), Max}; }
    bool Intersects(const Interval& other) const { return Min <= other.Max && other.Min <= Max; }  // or touches
    bool Contains(float value) const { return Min <= value && value < Max; }
    bool IsInLeftHalf(float value) const { return LowerHalf().Contains(value); }
    bool IsInRightHalf(float value) const { return Center() < value && value < Max; }
};

struct BoundingBox {
    std::array<Interval, 3> intervals;  // x, y, z

    bool Intersects(const BoundingBox& other) const;
    bool Intersects(const engine::Ray& ray) const;
    std::string ToString() const;
};

struct Tri {
    glm::vec3 A, B, C;

    BoundingBox Bounds() const;
    bool Intersect(const engine::Ray& ray) const;  // on either side, edges included, strictly ahead
};

// Halves its region at every level, by x, y and z in turn. A triangle lies in every leaf that its box touches.
class SpatialBinaryTreeNode {
public:
    SpatialBinaryTreeNode(int level, int maxLevels, const BoundingBox& bounds)
        : m_level(level), m_maxLevels(maxLevels), m_bounds(bounds) {}

    void Add(const Tri& triangle, const BoundingBox& around);
    void GetTris(const engine::Ray& ray, std::vector<const Tri*>& found) const;
    std::string ToString() const;

private:
    bool IsLeaf() const { return m_level >= m_maxLevels; }
    int m_level, m_maxLevels;
    BoundingBox m_bounds;
    std::array<std::unique_ptr<SpatialBinaryTreeNode>, 2> m_children;  // made when a triangle reaches them
    std::vector<const Tri*> m_tris;
};

// The triangles of a mesh, sorted so that a ray meets few of them.
class SpatialBinaryTree {
public:
    SpatialBinaryTree(engine::Shared<engine::Mesh> mesh, int maxLevels);

    int triCount() const { return static_cast<int>(m_mesh.Owner()->Triangles().indices.size() / 3); }
    int curTriIndex() const { return static_cast<int>(m_added.size()); }
    bool isFillingTris() const { return m_isFilling; }
    std::string StatusText() const;
    void AdvanceFillingTris(int itemsPerUpdate);  // one more than that

    std::vector<const Tri*> GetTris(const engine::Ray& ray) const;  // each once
    // By the number of faces that lie towards +x: right for closed meshes.
    bool IsInsideMesh(glm::vec3 point) const;

private:
    engine::Shared<engine::Mesh> m_mesh;
    std::deque<Tri> m_added;
    SpatialBinaryTreeNode m_root;
    bool m_isFilling = true;
};

}  // namespace ostrel
