#include "demo/content/wardrobe/lettering.h"

#include <filesystem>
#include <map>
#include <stdexcept>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace ostrel::wardrobe {
namespace {

constexpr auto kFontFolder = "/usr/share/fonts";

std::string FindFont(const std::string& name) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kFontFolder))
        if (entry.path().filename() == name) return entry.path().string();
    throw std::runtime_error("the font " + name + " is not below " + kFontFolder + " (package fonts-roboto-unhinted)");
}

FT_Face Open(Face face) {  // FreeType objects belong to one thread
    struct Fonts {
        FT_Library library = nullptr;
        std::map<Face, FT_Face> faces;
        ~Fonts() { FT_Done_FreeType(library); }
    };
    static thread_local Fonts fonts;
    if (!fonts.library && FT_Init_FreeType(&fonts.library)) throw std::runtime_error("FreeType does not start");
    FT_Face& open = fonts.faces[face];
    if (!open) {
        std::string file = FindFont(face == Face::Bold ? "RobotoCondensed-Bold.ttf" : "RobotoCondensed-BoldItalic.ttf");
        if (FT_New_Face(fonts.library, file.c_str(), 0, &open)) throw std::runtime_error("cannot read " + file);
    }
    return open;
}

std::u32string Characters(const std::string& text) {
    std::u32string result;
    for (unsigned char c : text) {
        if ((c & 0xC0) == 0x80 && !result.empty())
            result.back() = result.back() << 6 | (c & 0x3F);
        else
            result.push_back(c < 0x80 ? c : c < 0xE0 ? c & 0x1F : c < 0xF0 ? c & 0x0F : c & 0x07);
    }
    return result;
}

struct Tracer {  // collects one glyph, flattening its curves
    Path* path;
    float scale, x;
    Point Map(const FT_Vector* v) const { return {x + float(v->x) * scale, -float(v->y) * scale}; }
    Point Last() const { return path->back().back(); }
};

void Trace(FT_Outline& outline, Tracer tracer) {
    constexpr int kSteps = 8;
    FT_Outline_Funcs calls{};
    calls.move_to = [](const FT_Vector* to, void* user) {
        auto* t = static_cast<Tracer*>(user);
        t->path->push_back({t->Map(to)});
        return 0;
    };
    calls.line_to = [](const FT_Vector* to, void* user) {
        auto* t = static_cast<Tracer*>(user);
        t->path->back().push_back(t->Map(to));
        return 0;
    };
    calls.conic_to = [](const FT_Vector* by, const FT_Vector* to, void* user) {
        auto* t = static_cast<Tracer*>(user);
        Point a = t->Last(), b = t->Map(by), c = t->Map(to);
        for (int i = 1; i <= kSteps; ++i) {
            float u = float(i) / kSteps, s = 1 - u;
            t->path->back().push_back(a * (s * s) + b * (2 * s * u) + c * (u * u));
        }
        return 0;
    };
    calls.cubic_to = [](const FT_Vector* by, const FT_Vector* then, const FT_Vector* to, void* user) {
        auto* t = static_cast<Tracer*>(user);
        Point a = t->Last(), b = t->Map(by), c = t->Map(then), d = t->Map(to);
        for (int i = 1; i <= kSteps; ++i) {
            float u = float(i) / kSteps, s = 1 - u;
            t->path->back().push_back(a * (s * s * s) + b * (3 * s * s * u) + c * (3 * s * u * u) + d * (u * u * u));
        }
        return 0;
    };
    FT_Outline_Decompose(&outline, &calls, &tracer);
}

}  // namespace

Path Letters(const std::string& text, Face face, float height, float spacing) {
    FT_Face font = Open(face);
    float scale = height / font->units_per_EM, x = 0;
    Path path;
    FT_UInt before = 0;
    for (char32_t c : Characters(text)) {
        FT_UInt glyph = FT_Get_Char_Index(font, c);
        if (FT_Load_Glyph(font, glyph, FT_LOAD_NO_SCALE)) throw std::runtime_error("a letter is missing for " + text);
        FT_Vector kerning{};
        if (before) FT_Get_Kerning(font, before, glyph, FT_KERNING_UNSCALED, &kerning);
        x += float(kerning.x) * scale;
        Trace(font->glyph->outline, {&path, scale, x});
        x += float(font->glyph->metrics.horiAdvance) * scale + spacing;
        before = glyph;
    }
    return Moved(path, {-(x - spacing) / 2, 0});
}

}  // namespace ostrel::wardrobe
