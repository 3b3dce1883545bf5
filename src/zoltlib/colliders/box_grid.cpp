/*
 * Merges the filled cells of a cubic grid into larger blocks. The constructor makes a box for each
 * filled cell; AdvanceMerging() then sweeps over the boxes in one direction after another and
 * joins a fitting pair under a new parent. A cell keeps pointing at its first box, from where
 * Root() climbs to its present block.
 */
#include "zoltlib/colliders/box_grid.h"

#include <unordered_set>

#include "engine/core/text/text.h"

namespace ostrel {
namespace {

constexpr std::array<glm::ivec3, 6> kMergeDirections{
    {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {-1, 0, 0}, {0, -1, 0}, {0, 0, -1}}};

}  // namespace

BoxGrid::BoxGrid(const engine::Bounds& bounds, int cellsPerEdge, const IsFilled& isFilled)
    : m_origin(bounds.min),
      m_cellSize(bounds.Size() / static_cast<float>(cellsPerEdge)),
      m_cellsPerEdge(cellsPerEdge),
      m_cells(static_cast<size_t>(cellsPerEdge * cellsPerEdge * cellsPerEdge)) {
    // Cells, list and parents hold pointers to boxes, so these live in a deque, where adding at
    // the end moves none of them.
    for (int x = 0; x < cellsPerEdge; ++x)
        for (int y = 0; y < cellsPerEdge; ++y)
            for (int z = 0; z < cellsPerEdge; ++z)
                if (const Box cell{{x, y, z}, {x, y, z}}; isFilled(Center(cell), m_cellSize / 2.0f))
                    m_boxes.push_back(At(cell.MinGridPos) = &m_all.emplace_back(cell));
}

BoxGrid::Box*& BoxGrid::At(glm::ivec3 cell) {
    // With 4 cells per edge, cell (1, 2, 3) is at (1 * 4 + 2) * 4 + 3 = 27.
    return m_cells[static_cast<size_t>((cell.x * m_cellsPerEdge + cell.y) * m_cellsPerEdge + cell.z)];
}

// A partner shares the whole face, so it holds the cell beyond any corner of that face.
bool BoxGrid::TryMerge(Box& box, glm::ivec3 direction) {
    // It was joined earlier in this sweep and stays in the list until KeepRoots().
    if (box.Parent) return false;
    const glm::ivec3 beyond =
        (direction.x + direction.y + direction.z > 0 ? box.MaxGridPos : box.MinGridPos) + direction;
    if (beyond != glm::clamp(beyond, 0, m_cellsPerEdge - 1) || !At(beyond)) return false;
    Box& other = At(beyond)->Root();
    for (int axis = 0; axis < 3; ++axis)
        if (direction[axis] == 0 &&
            (other.MinGridPos[axis] != box.MinGridPos[axis] || other.MaxGridPos[axis] != box.MaxGridPos[axis]))
            return false;
    box.Parent = other.Parent = &m_all.emplace_back(
        Box{glm::min(box.MinGridPos, other.MinGridPos), glm::max(box.MaxGridPos, other.MaxGridPos)});
    return true;
}

void BoxGrid::KeepRoots() {
    std::unordered_set<Box*> seen;
    for (Box* box : std::exchange(m_boxes, {}))
        if (seen.insert(&box->Root()).second) m_boxes.push_back(&box->Root());
}

bool BoxGrid::AdvanceMerging(int itemsPerUpdate) {
    for (int done = 0;;) {
        // A call that resumes a sweep finds m_nextBox above 0 and so keeps what was noted before
        // the pause.
        if (m_nextBox == 0) m_foundSomethingToMerge = false;
        while (m_nextBox < m_boxes.size()) {
            m_foundSomethingToMerge |= TryMerge(*m_boxes[m_nextBox++], kMergeDirections[m_direction]);
            if (++done > itemsPerUpdate) return false;
        }
        // Four cells in a row along x have become 0-1 and 2-3 after the +x sweep. Listed as two
        // boxes from here on, they are joined by the -x sweep.
        KeepRoots();
        m_nextBox = 0;
        m_direction = (m_direction + 1) % kMergeDirections.size();
        if (m_direction == 0 && !m_foundSomethingToMerge) return true;  // only the last sweep asks for another pass
    }
}

std::string BoxGrid::StatusText() const {
    return engine::Format("Merging: dir {0}/{1}, box {2}/{3}", m_direction, kMergeDirections.size(), m_nextBox,
                          m_boxes.size());
}

}  // namespace ostrel
