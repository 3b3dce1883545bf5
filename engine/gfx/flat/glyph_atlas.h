#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

namespace engine {

class FontFace;

// One texture with the coverage of every glyph that was drawn, each at the size and place in the pixel that it needs.
class GlyphAtlas {
public:
    struct Slot {
        int x = 0;
        int y = 0;
        int width = 0;
        int height = 0;
        int left = 0;
        int bottom = 0;
    };
    static constexpr int kShifts = 4;  // places within a pixel

    GlyphAtlas();
    ~GlyphAtlas();
    GlyphAtlas(const GlyphAtlas&) = delete;
    GlyphAtlas& operator=(const GlyphAtlas&) = delete;

    const Slot& Find(FontFace& face, uint32_t glyph, float pixelSize, int shift);
    // Changes when room ran out and all slots were given up: what was built from them is void.
    unsigned Generation() const { return m_generation; }
    // Uploads what is new.
    void Bind();
    unsigned Texture() const { return m_texture; }

private:
    struct Key {
        const FontFace* face;
        uint64_t rest;
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const {
            return (reinterpret_cast<uintptr_t>(key.face) >> 4) * 0x9E3779B97F4A7C15ull ^
                   key.rest * 0xC2B2AE3D27D4EB4Full;
        }
    };
    bool TakeRoom(Slot& slot);
    void Clear();

    std::unordered_map<Key, Slot, Hash> m_slots;
    std::vector<uint8_t> m_coverage;
    int m_height = 0;
    int m_shelfX = 0;
    int m_shelfY = 0;
    int m_shelfHeight = 0;
    int m_changedFrom = 0;
    int m_changedTo = 0;
    unsigned m_generation = 1;
    unsigned m_texture = 0;
    int m_uploadedHeight = 0;
};

}  // namespace engine
