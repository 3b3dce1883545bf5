#include "engine/gfx/text/font_handles.h"

#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include "engine/core/log.h"

namespace engine {
namespace {

constexpr size_t kRememberedTexts = 8'000;

}  // namespace

FT_Library FreeType() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

FontFace::FontFace() : m_handles(std::make_unique<Handles>()) {}
FontFace::~FontFace() = default;

std::shared_ptr<FontFace> FontFace::Load(const std::string& path) {
    std::shared_ptr<FontFace> font(new FontFace);
    Handles& handles = *font->m_handles;
    font->m_path = path;
    handles.file = hb_blob_create_from_file_or_fail(path.c_str());
    unsigned size = 0;
    const char* bytes = handles.file ? hb_blob_get_data(handles.file, &size) : nullptr;
    if (!bytes ||
        FT_New_Memory_Face(FreeType(), reinterpret_cast<const FT_Byte*>(bytes), size, 0, &handles.face) != 0) {
        LogError("There is no font in " + path);
        return nullptr;
    }
    hb_face_t* face = hb_face_create(handles.file, 0);
    handles.shaper = hb_font_create(face);
    hb_face_destroy(face);
    handles.buffer = hb_buffer_create();
    const float unit = handles.unit = 1.0f / static_cast<float>(std::max<int>(1, handles.face->units_per_EM));
    FontMetrics& metrics = font->m_metrics;
    metrics.ascent = handles.face->ascender * unit;
    metrics.descent = handles.face->descender * unit;
    metrics.underline = handles.face->underline_position * unit;
    metrics.underlineWidth = handles.face->underline_thickness * unit;
    if (const auto* table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(handles.face, FT_SFNT_OS2))) {
        metrics.capHeight = table->sCapHeight * unit;
        metrics.xHeight = table->sxHeight * unit;
    }
    if (metrics.capHeight <= 0) metrics.capHeight = metrics.ascent * 0.75f;
    return font;
}

uint32_t FontFace::GlyphOf(char32_t character) const {
    return FT_Get_Char_Index(m_handles->face, character);
}

bool FontFace::Has(char32_t character) const {
    return GlyphOf(character) != 0;
}

const std::vector<ShapedGlyph>& FontFace::Shape(std::string_view text, bool tabularFigures) {
    ShapedTexts& known = tabularFigures ? m_handles->shapedTabular : m_handles->shaped;
    if (const auto found = known.find(text); found != known.end()) return found->second;
    if (known.size() >= kRememberedTexts) known.clear();

    hb_buffer_t* buffer = m_handles->buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, static_cast<int>(text.size()));
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    const hb_feature_t tabular{HB_TAG('t', 'n', 'u', 'm'), 1, 0, static_cast<unsigned>(-1)};
    hb_shape(m_handles->shaper, buffer, &tabular, tabularFigures ? 1 : 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    std::vector<ShapedGlyph> glyphs(count);
    const float unit = m_handles->unit;
    for (unsigned i = 0; i < count; ++i)
        glyphs[i] = {infos[i].codepoint, infos[i].cluster, places[i].x_advance * unit, places[i].x_offset * unit,
                     places[i].y_offset * unit};
    return known.emplace(std::string(text), std::move(glyphs)).first->second;
}

GlyphBitmap FontFace::Rasterise(uint32_t glyph, float pixelSize, float shift) {
    FT_Face face = m_handles->face;
    GlyphBitmap bitmap;
    const auto size = static_cast<FT_F26Dot6>(std::lround(pixelSize * 64));
    if (size <= 0 || FT_Set_Char_Size(face, size, size, 72, 72) != 0) return bitmap;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return bitmap;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return bitmap;
    FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return bitmap;
    const FT_Bitmap& source = face->glyph->bitmap;
    bitmap.width = static_cast<int>(source.width);
    bitmap.height = static_cast<int>(source.rows);
    bitmap.left = face->glyph->bitmap_left;
    bitmap.bottom = face->glyph->bitmap_top - bitmap.height;
    bitmap.coverage.resize(size_t(bitmap.width) * bitmap.height);
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(source.buffer + static_cast<ptrdiff_t>(bitmap.height - 1 - y) * source.pitch, bitmap.width,
                    bitmap.coverage.data() + size_t(y) * bitmap.width);
    return bitmap;
}

}  // namespace engine
