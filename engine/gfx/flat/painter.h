#pragma once
#include "engine/gfx/draw_list.h"
#include "engine/gfx/flat/batches.h"
#include "engine/gfx/flat/glyph_atlas.h"

namespace engine {

// Turns a draw list into quads on whole pixels, cut to what may be seen.
class FlatPainter {
public:
    FlatPainter(const DrawList& list, Batches& batches, GlyphAtlas& atlas, int width, int height, const DrawArea& area);
    void Paint();

    struct RoundClip {
        glm::vec2 middle;
        glm::vec2 half;
        Corners corners;
    };
    RoundClip RoundClipInPixels(int index) const;

private:
    // A box on the screen: its middle, the directions of its own axes, half its size, all in pixels.
    struct Frame {
        glm::vec2 middle{};
        glm::vec2 right{1, 0};
        glm::vec2 up{0, 1};
        glm::vec2 half{};
        Box Whole(float more = 0) const {
            return {-half.x - more, -half.y - more, 2 * (half.x + more), 2 * (half.y + more)};
        }
        glm::vec2 Place(glm::vec2 local) const { return middle + right * local.x + up * local.y; }
    };
    // What a quad of a shape is filled with. Texture places are origin + local · step.
    struct Ink {
        FlatProgram program = FlatProgram::Shape;
        bool isBlended = true;
        unsigned texture = 0;
        Colour first;
        Colour second;
        glm::vec3 form{0, 1, 0};
        glm::vec2 origin{};
        glm::vec2 step{};
    };

    void UseState(unsigned index);
    Box ToPixels(const Box& box) const;
    Frame FrameOf(const Box& box) const;
    bool TouchesRoundCorner(const Box& around) const;
    BatchKey KeyFor(FlatProgram program, bool isBlended, unsigned texture, const Box& around, bool isCut) const;

    // `part` is in the frame's own pixels, from its middle.
    void AddQuad(const Frame& frame, Box part, const Ink& paint);
    // Corners, edges and inside of a round box apart: only corners and edges need careful shaders.
    template <class OnEdge, class OnInside>
    void Split(const Frame& frame, const Corners& corners, float edge, OnEdge onEdge, OnInside onInside) const;
    Corners CornersInPixels(const Corners& corners, const Frame& frame) const;

    void PaintBox(const DrawList::BoxEntry& entry);
    void PaintPlainBox(const Frame& frame, const Corners& corners, const Colour& fill, const Colour& outline,
                       float width);
    void PaintGradient(const Frame& frame, const Corners& corners, const Fill& fill);
    void PaintShadow(const DrawList::ShadowEntry& entry);
    void PaintPicture(const DrawList::PictureEntry& entry);
    void PaintRadialPicture(const Frame& frame, const Ink& paint, float amount);
    void PaintText(const DrawList::TextEntry& entry);
    void PaintIcon(const DrawList::IconEntry& entry);
    void PaintGlyph(FontFace& face, uint32_t glyph, float size, glm::vec2 origin, const Colour& colour, bool isIcon);
    void PaintArc(const DrawList::ArcEntry& entry);
    void PaintPolygon(const DrawList::PolygonEntry& entry);

    const DrawList& m_list;
    Batches& m_batches;
    GlyphAtlas& m_atlas;
    DrawArea m_area;
    Box m_visible;  // pixels that may change

    // Of the state in use:
    unsigned m_state = ~0u;
    Affine m_toPixels;
    Box m_clip;
    float m_scale = 1;
    float m_opacity = 1;
    int m_roundClip = -1;
    bool m_isUpright = true;
    bool m_isSteady = true;  // text is drawn at its own size
};

}  // namespace engine
