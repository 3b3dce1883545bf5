#include "demo/server/pdf/pdf_font.h"

#include <hb-subset.h>
#include <hb.h>

#include <cstdio>
#include <vector>

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

constexpr int unitsPerEm = 1000;

struct PlacedGlyph {
    unsigned glyph;
    char32_t letter;
    int advance;  // with kerning
};

// Without ligatures and alternatives: each glyph stands for one letter.
std::vector<PlacedGlyph> ShapeLine(hb_font_t* font, std::string_view text) {
    static constexpr hb_feature_t plain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u},
                                             {HB_TAG('c', 'a', 'l', 't'), 0, 0, ~0u}};
    std::u32string letters = engine::ToCodePoints(text);
    for (char32_t& letter : letters) letter = std::max(letter, U' ');
    const std::shared_ptr<hb_buffer_t> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
    for (unsigned i = 0; i < letters.size(); ++i) hb_buffer_add(buffer.get(), letters[i], i);
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(font, buffer.get(), plain, std::size(plain));
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
    std::vector<PlacedGlyph> line;
    for (unsigned i = 0; i < count; ++i)
        line.push_back({glyphs[i].codepoint, letters[glyphs[i].cluster], places[i].x_advance});
    return line;
}

std::string FourDigits(unsigned number) {
    char text[16];
    std::snprintf(text, sizeof text, "<%04X>", number > 0xFFFF ? 0xFFFD : number);
    return text;
}

std::string InUtf16(unsigned letter) {
    if (letter <= 0xFFFF) return FourDigits(letter);
    const std::string first = FourDigits(0xD7C0 + (letter >> 10)), second = FourDigits(0xDC00 + (letter & 0x3FF));
    return first.substr(0, 5) + second.substr(1);
}

}  // namespace

PdfFont::PdfFont(std::string fileName) : m_fileName(std::move(fileName)) {
    const std::shared_ptr<hb_blob_t> file(hb_blob_create_from_file(engine::ShippedPath("fonts/" + m_fileName).c_str()),
                                          hb_blob_destroy);
    const std::shared_ptr<hb_face_t> face(hb_face_create(file.get(), 0), hb_face_destroy);
    m_font = {hb_font_create(face.get()), hb_font_destroy};
    hb_font_set_scale(m_font.get(), unitsPerEm, unitsPerEm);
}

bool PdfFont::Has(char32_t letter) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(m_font.get(), letter, &glyph);
}

int PdfFont::Advance(unsigned glyph) const {
    return hb_font_get_glyph_h_advance(m_font.get(), glyph);
}

float PdfFont::Width(std::string_view text, float size) const {
    int width = 0;
    for (const PlacedGlyph& placed : ShapeLine(m_font.get(), text)) width += placed.advance;
    return static_cast<float>(width) * size / unitsPerEm;
}

std::string PdfFont::Show(std::string_view text) {
    std::string glyphs;
    for (const PlacedGlyph& placed : ShapeLine(m_font.get(), text)) {
        m_used.emplace(placed.glyph, placed.letter);
        glyphs += FourDigits(placed.glyph);
        if (const int closer = Advance(placed.glyph) - placed.advance) glyphs += std::to_string(closer);
    }
    return "[" + glyphs + "] TJ";
}

std::string PdfFont::Name() const {
    return "OSTREL+" + engine::FileStem(m_fileName);  // six capitals mark a part of a font
}

std::string PdfFont::File() const {
    const std::shared_ptr<hb_subset_input_t> wanted(hb_subset_input_create_or_fail(), hb_subset_input_destroy);
    hb_subset_input_set_flags(wanted.get(), HB_SUBSET_FLAGS_RETAIN_GIDS | HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
    for (const auto& [glyph, letter] : m_used) hb_set_add(hb_subset_input_glyph_set(wanted.get()), glyph);
    hb_face_t* whole = hb_font_get_face(m_font.get());
    const std::shared_ptr<hb_face_t> part(hb_subset_or_fail(whole, wanted.get()), hb_face_destroy);
    const std::shared_ptr<hb_blob_t> file(hb_face_reference_blob(part ? part.get() : whole), hb_blob_destroy);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(file.get(), &size);
    return size > 0 ? std::string(bytes, size) : std::string();
}

std::string PdfFont::Widths() const {
    std::string widths;
    for (const auto& [glyph, letter] : m_used) widths += engine::Format("{0}[{1}]", glyph, Advance(glyph));
    return "[" + widths + "]";
}

std::string PdfFont::LettersOfGlyphs() const {
    std::string map =
        "/CIDInit/ProcSet findresource begin 12 dict begin begincmap\n/CMapName/Letters def/CMapType 2 def\n"
        "1 begincodespacerange <0000> <FFFF> endcodespacerange\n";
    for (const auto& [glyph, letter] : m_used)
        map += "1 beginbfchar " + FourDigits(glyph) + ' ' + InUtf16(letter) + " endbfchar\n";
    return map + "endcmap CMapName currentdict/CMap defineresource pop end end";
}

}  // namespace ostrel::server
