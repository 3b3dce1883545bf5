#include "engine/gfx/flat/batches.h"

namespace engine {

void Batches::Start(int width, int height) {
    m_count = 0;
    m_cellWidth = static_cast<float>(std::max(1, width)) / 64;
    m_cellHeight = static_cast<float>(std::max(1, height)) / 64;
}

Batches::Batch& Batches::Take(const BatchKey& key, const Box& around) {
    const auto cell = [](float place, float size) { return std::clamp(static_cast<int>(place / size), 0, 63); };
    const int left = cell(around.x, m_cellWidth), right = cell(around.Right() - 0.01f, m_cellWidth);
    const int bottom = cell(around.y, m_cellHeight), top = cell(around.Top() - 0.01f, m_cellHeight);
    const uint64_t columns = (~0ull >> (63 - (right - left))) << left;
    const auto isBelow = [&](const Batch& batch) {
        for (int row = bottom; row <= top; ++row)
            if (batch.cells[row] & columns) return true;
        return false;
    };
    Batch* batch = nullptr;
    for (size_t i = m_count; i-- > 0;) {
        if (m_batches[i].key == key) {
            batch = &m_batches[i];
            break;
        }
        if (isBelow(m_batches[i])) break;
    }
    if (!batch) {
        if (m_count == m_batches.size()) m_batches.emplace_back();
        batch = &m_batches[m_count++];
        batch->key = key;
        batch->plain.clear();
        batch->shapes.clear();
        batch->cells.fill(0);
    }
    for (int row = bottom; row <= top; ++row) batch->cells[row] |= columns;
    return *batch;
}

}  // namespace engine
