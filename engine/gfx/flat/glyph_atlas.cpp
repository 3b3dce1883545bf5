#include "engine/gfx/flat/glyph_atlas.h"

#include <epoxy/gl.h>

#include "engine/gfx/text/font.h"

namespace engine {
namespace {

constexpr int kWidth = 2048;
constexpr int kFirstHeight = 512;
constexpr int kGreatestHeight = 2048;

// Thin strokes look paler than they are: half covered pixels get a little more.
uint8_t Strengthened(uint8_t coverage) {
    return static_cast<uint8_t>(coverage + coverage * (255 - coverage) / 1700);
}

}  // namespace

GlyphAtlas::GlyphAtlas() {
    Clear();
}

GlyphAtlas::~GlyphAtlas() {
    glDeleteTextures(1, &m_texture);
}

void GlyphAtlas::Clear() {
    m_slots.clear();
    m_height = std::max(m_height, kFirstHeight);
    m_coverage.assign(size_t(kWidth) * m_height, 0);
    m_shelfX = m_shelfY = m_shelfHeight = 0;
    m_changedFrom = 0;
    m_changedTo = m_height;
    ++m_generation;
}

// Shelves from the bottom up, with an empty pixel between neighbours for smooth sampling.
bool GlyphAtlas::TakeRoom(Slot& slot) {
    const int width = slot.width + 1, height = slot.height + 1;
    if (m_shelfX + width > kWidth) {
        m_shelfY += m_shelfHeight;
        m_shelfX = m_shelfHeight = 0;
    }
    if (width > kWidth || m_shelfY + height > kGreatestHeight) return false;
    if (m_shelfY + height > m_height) {
        m_height = std::min(kGreatestHeight, m_height * 2);
        while (m_height < m_shelfY + height) m_height *= 2;
        m_coverage.resize(size_t(kWidth) * m_height, 0);
    }
    slot.x = m_shelfX;
    slot.y = m_shelfY;
    m_shelfX += width;
    m_shelfHeight = std::max(m_shelfHeight, height);
    return true;
}

const GlyphAtlas::Slot& GlyphAtlas::Find(FontFace& face, uint32_t glyph, float pixelSize, int shift) {
    const auto size = static_cast<uint64_t>(std::lround(pixelSize * 64));
    const Key key{&face, size << 34 | uint64_t(shift) << 32 | glyph};
    if (const auto found = m_slots.find(key); found != m_slots.end()) return found->second;
    const GlyphBitmap bitmap = face.Rasterise(glyph, pixelSize, static_cast<float>(shift) / kShifts);
    Slot slot{0, 0, bitmap.width, bitmap.height, bitmap.left, bitmap.bottom};
    if (slot.width > 0 && !TakeRoom(slot)) {
        Clear();
        if (!TakeRoom(slot)) slot = {};
    }
    for (int y = 0; y < slot.height; ++y)
        std::transform(bitmap.coverage.data() + size_t(y) * slot.width,
                       bitmap.coverage.data() + size_t(y + 1) * slot.width,
                       m_coverage.data() + size_t(slot.y + y) * kWidth + slot.x, Strengthened);
    m_changedFrom = m_changedFrom < m_changedTo ? std::min(m_changedFrom, slot.y) : slot.y;
    m_changedTo = std::max(m_changedTo, slot.y + slot.height);
    return m_slots.emplace(key, slot).first->second;
}

void GlyphAtlas::Bind() {
    if (!m_texture) {
        glGenTextures(1, &m_texture);
        glBindTexture(GL_TEXTURE_2D, m_texture);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    glBindTexture(GL_TEXTURE_2D, m_texture);
    if (m_uploadedHeight != m_height) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, kWidth, m_height, 0, GL_RED, GL_UNSIGNED_BYTE, m_coverage.data());
        m_uploadedHeight = m_height;
    } else if (m_changedFrom < m_changedTo) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_changedFrom, kWidth, m_changedTo - m_changedFrom, GL_RED,
                        GL_UNSIGNED_BYTE, m_coverage.data() + size_t(m_changedFrom) * kWidth);
    }
    m_changedFrom = m_changedTo = 0;
}

}  // namespace engine
