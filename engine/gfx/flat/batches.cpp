#include "engine/gfx/flat/batches.h"

namespace engine {
namespace {

// Pixels; neighbours on a page stand at least this far apart.
constexpr int kCell = 8;

}  // namespace

void Batches::Start(int width, int height) {
    m_count = 0;
    m_rowWords = width / kCell / 64 + 1;
    m_rows = height / kCell + 1;
}

Batches::Batch& Batches::Take(const BatchKey& key, const Box& around) {
    const auto cell = [](float place, int count) { return std::clamp(static_cast<int>(place) / kCell, 0, count - 1); };
    const int left = cell(around.x, m_rowWords * 64), right = cell(around.Right() - 0.01f, m_rowWords * 64);
    const int bottom = cell(around.y, m_rows), top = cell(around.Top() - 0.01f, m_rows);
    const int firstWord = left / 64, lastWord = right / 64;
    const auto mask = [&](int word) {
        return (word == firstWord ? ~0ull << left % 64 : ~0ull) &
               (word == lastWord ? ~0ull >> (63 - right % 64) : ~0ull);
    };
    const auto isBelow = [&](const Batch& batch) {
        for (int word = firstWord; word <= lastWord; ++word)
            for (int row = std::max(bottom, batch.bottom), end = std::min(top, batch.top); row <= end; ++row)
                if (batch.cells[row * m_rowWords + word] & mask(word)) return true;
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
        batch->cells.assign(size_t(m_rowWords) * m_rows, 0);
        batch->bottom = bottom;
        batch->top = top;
    }
    batch->bottom = std::min(batch->bottom, bottom);
    batch->top = std::max(batch->top, top);
    for (int word = firstWord; word <= lastWord; ++word)
        for (int row = bottom; row <= top; ++row) batch->cells[row * m_rowWords + word] |= mask(word);
    return *batch;
}

}  // namespace engine
