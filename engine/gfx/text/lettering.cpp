#include "engine/gfx/text/lettering.h"

#include "engine/gfx/text/font_handles.h"

#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine {

// Gathers how much of each pixel is covered; letters that touch each other leave no seam.
class LetteringPainter {
public:
    LetteringPainter(FontFace& font, int width, int height)
        : m_font(font), m_width(width), m_height(height), m_coverage(size_t(width) * height) {}

    const std::vector<uint8_t>& Paint(std::string_view text, const LetteringLook& look, float around) {
        std::fill(m_coverage.begin(), m_coverage.end(), 0);
        FT_Face face = m_font.m_handles->face;
        const auto size = static_cast<FT_F26Dot6>(std::lround(look.size * 64));
        if (size <= 0 || FT_Set_Char_Size(face, size, size, 72, 72) != 0) return m_coverage;
        FT_Stroker stroker = nullptr;
        if (around > 0 && FT_Stroker_New(FreeType(), &stroker) == 0)
            FT_Stroker_Set(stroker, std::lround(around * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        float pen = look.from.x;
        for (const ShapedGlyph& letter : m_font.Shape(text)) {
            const FT_Vector place{std::lround((pen + letter.x * look.size) * 64),
                                  std::lround((look.from.y + letter.y * look.size) * 64)};
            PaintGlyph(face, letter.glyph, place, stroker);
            pen += letter.advance * look.size;
        }
        FT_Stroker_Done(stroker);
        return m_coverage;
    }

private:
    void PaintGlyph(FT_Face face, uint32_t number, FT_Vector place, FT_Stroker stroker) {
        FT_Glyph glyph = nullptr;
        if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return;
        if (FT_Get_Glyph(face->glyph, &glyph) != 0) return;
        if (stroker) FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        if (glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
            FT_Outline& outline = reinterpret_cast<FT_OutlineGlyph>(glyph)->outline;
            FT_Outline_Translate(&outline, place.x, place.y);
            FT_Raster_Params how{};
            how.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
            how.clip_box = {0, 0, m_width, m_height};
            how.gray_spans = AddSpans;
            how.user = this;
            FT_Outline_Render(FreeType(), &outline, &how);
        }
        FT_Done_Glyph(glyph);
    }

    static void AddSpans(int y, int count, const FT_Span* spans, void* user) {
        auto& painter = *static_cast<LetteringPainter*>(user);
        if (y < 0 || y >= painter.m_height) return;
        uint8_t* row = painter.m_coverage.data() + size_t(y) * painter.m_width;
        for (const FT_Span& span : std::span(spans, count))
            for (int x = std::max<int>(0, span.x); x < std::min<int>(painter.m_width, span.x + span.len); ++x)
                row[x] = std::max(row[x], span.coverage);
    }

    FontFace& m_font;
    int m_width;
    int m_height;
    std::vector<uint8_t> m_coverage;
};

Picture DrawLettering(FontFace& font, std::string_view text, int width, int height, const LetteringLook& look) {
    Picture picture(width, height);
    if (picture.IsEmpty()) return picture;
    LetteringPainter painter(font, width, height);
    const bool hasOutline = look.outlineWidth > 0 && look.outline.a > 0;
    const Pixel outline = ToPixel(look.outline), face = ToPixel(look.face);
    if (hasOutline) {
        const std::vector<uint8_t>& cover = painter.Paint(text, look, look.outlineWidth);
        for (size_t i = 0; i < cover.size(); ++i)
            if (cover[i]) picture.Pixels()[i] = {outline.r, outline.g, outline.b, uint8_t(outline.a * cover[i] / 255)};
    }
    const std::vector<uint8_t>& cover = painter.Paint(text, look, 0);
    for (size_t i = 0; i < cover.size(); ++i) {
        if (!cover[i]) continue;
        // Over what is there, both with straight alpha.
        Pixel& below = picture.Pixels()[i];
        const int above = face.a * cover[i] / 255, rest = below.a * (255 - above) / 255, both = above + rest;
        if (both == 0) continue;
        const auto mix = [&](int top, int bottom) {
            return static_cast<uint8_t>((top * above + bottom * rest + both / 2) / both);
        };
        below = {mix(face.r, below.r), mix(face.g, below.g), mix(face.b, below.b), static_cast<uint8_t>(both)};
    }
    return picture;
}

float LetteringWidth(FontFace& font, std::string_view text) {
    float width = 0;
    for (const ShapedGlyph& letter : font.Shape(text)) width += letter.advance;
    return width;
}

glm::vec2 LetteringInk(FontFace& font, std::string_view text) {
    constexpr float kSize = 200;
    float pen = 0;
    std::optional<glm::vec2> ink;
    for (const ShapedGlyph& letter : font.Shape(text)) {
        const GlyphBitmap shape = font.Rasterise(letter.glyph, kSize);
        const float left = pen + letter.x + float(shape.left) / kSize, right = left + float(shape.width) / kSize;
        if (shape.width > 0)
            ink = ink ? glm::vec2{std::min(ink->x, left), std::max(ink->y, right)} : glm::vec2{left, right};
        pen += letter.advance;
    }
    return ink.value_or(glm::vec2{0, pen});
}

LetteringStature StatureOf(FontFace& font, std::string_view text) {
    constexpr float kSize = 200;
    const auto shapeOf = [&](char32_t letter) { return font.Rasterise(font.GlyphOf(letter), kSize); };
    const auto topOf = [](const GlyphBitmap& shape) { return float(shape.bottom + shape.height) / kSize; };
    const bool isNumber = !text.empty() && text.find_first_not_of("0123456789") == std::string_view::npos;
    LetteringStature stature{isNumber ? topOf(shapeOf(U'1')) : font.Metrics().capHeight};
    for (const char32_t round : std::u32string_view(isNumber ? U"0368" : U"OSCG")) {
        const GlyphBitmap shape = shapeOf(round);
        stature.overshoot = std::max({stature.overshoot, topOf(shape) - stature.height, -float(shape.bottom) / kSize});
    }
    return stature;
}

}  // namespace engine
