#pragma once
#include <hb.h>

#include <ft2build.h>
#include FT_FREETYPE_H

#include "engine/gfx/text/font.h"

namespace engine {

FT_Library FreeType();

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
};
using ShapedTexts = std::unordered_map<std::string, std::vector<ShapedGlyph>, TextHash, std::equal_to<>>;

// What a font face keeps of the libraries that read it.
struct FontFace::Handles {
    hb_blob_t* file = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    FT_Face face = nullptr;
    float unit = 0;  // one font unit in parts of the size
    ShapedTexts shaped;
    ShapedTexts shapedTabular;

    ~Handles() {
        if (face) FT_Done_Face(face);
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        hb_blob_destroy(file);
    }
};

}  // namespace engine
