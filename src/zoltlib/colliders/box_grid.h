#pragma once
#include <deque>
#include <functional>
#include <string>

#include "engine/gfx/stage/mesh.h"

namespace ostrel {

// The filled cells of a grid, merged step by step into as few blocks as sweeps along the axes find.
class BoxGrid {
public:
    // A cell, or the block that two boxes became.
    struct Box {
        glm::ivec3 MinGridPos, MaxGridPos;
        Box* Parent = nullptr;

        glm::ivec3 GridSize() const { return MaxGridPos - MinGridPos + 1; }
        Box& Root() { return Parent ? Parent->Root() : *this; }
    };
    using IsFilled = std::function<bool(glm::vec3 centre, glm::vec3 halfSize)>;

    BoxGrid(const engine::Bounds& bounds, int cellsPerEdge, const IsFilled& isFilled);
    BoxGrid(const BoxGrid&) = delete;

    const std::vector<Box*>& Boxes() const { return m_boxes; }  // as they were when the last sweep ended
    glm::vec3 Size(const Box& box) const { return m_cellSize * glm::vec3(box.GridSize()); }
    glm::vec3 Center(const Box& box) const {
        return m_origin + m_cellSize * glm::vec3(box.MinGridPos) + Size(box) / 2.0f;
    }

    bool AdvanceMerging(int itemsPerUpdate);  // tries one box more than that; true when all is merged
    std::string StatusText() const;

private:
    Box*& At(glm::ivec3 cell);
    bool TryMerge(Box& box, glm::ivec3 direction);
    void KeepRoots();

    glm::vec3 m_origin, m_cellSize;
    int m_cellsPerEdge;
    std::deque<Box> m_all;
    std::vector<Box*> m_cells, m_boxes;
    size_t m_direction = 0, m_nextBox = 0;
    bool m_foundSomethingToMerge = false;  // in this sweep
};

}  // namespace ostrel
