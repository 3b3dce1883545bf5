#include "refdata/lettering/text_texture_manager.h"

#include <algorithm>

#include "engine/core/text/numbers.h"
#include "engine/gfx/text/lettering.h"
#include "refdata/lettering/font_manager.h"

namespace ostrel {

namespace {

// In parts of the font size: how high the characters of a text stand, and how far round ones go beyond that on both
// sides. In some fonts figures are lower than capitals; a number fills its picture all the same.
struct Stature {
    float height = 0, overshoot = 0;

    Stature() = default;
    Stature(engine::FontFace& font, const std::string& text) {
        constexpr float kSize = 200;
        const auto shapeOf = [&](char32_t letter) { return font.Rasterise(font.GlyphOf(letter), kSize); };
        const auto topOf = [](const engine::GlyphBitmap& shape) { return float(shape.bottom + shape.height) / kSize; };
        const bool isNumber = !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
        height = isNumber ? topOf(shapeOf(U'1')) : font.Metrics().capHeight;
        for (const char32_t round : isNumber ? U"0368" : U"OSCG") {
            if (!round) break;
            const engine::GlyphBitmap shape = shapeOf(round);
            overshoot = std::max({overshoot, topOf(shape) - height, -float(shape.bottom) / kSize});
        }
    }
};

}  // namespace

TextTextureManager::GeneratedTextureData TextTextureManager::GenerateTextTexture(
    const std::string& text, OstrelFontType fontType, const engine::Colour& face, const engine::Colour& outline,
    float outlineThicknessMM, float textHeight) {
    const FontData& font = FontManager::Self()->GetFont(fontType);
    GeneratedTextureData result{{}, font.DescendingHeightNormalized(), font.FontAssetHash()};
    const auto size = [&](float value) {
        return std::clamp(int(engine::RoundHalfEven(value)), 2, std::max(2, maxTextureSize));
    };
    const int height = size(float(textureHeight));
    const auto& letters = font.FontAsset();
    const Stature stature = letters ? Stature(*letters, text) : Stature();
    if (stature.height <= 0) {
        result.texture = engine::MakeShared<engine::Texture>(engine::Picture(2, height));
        return result;
    }
    const float length = engine::LetteringWidth(*letters, text);
    const float width = length / stature.height * float(height);

    // Letters, round ones too, and their outline stay inside the picture.
    constexpr float kWidestOutline = 0.12f;  // of the picture's height
    engine::LetteringLook look;
    look.face = face;
    look.outline = outline;
    if (outlineThicknessMM > 0)
        look.outlineWidth = std::max(0.0f, (1 - textHeight) * 0.25f) * kWidestOutline * float(height);
    look.size = (float(height) - 2 * look.outlineWidth) / (stature.height + 2 * stature.overshoot);
    const glm::vec2 ink = engine::LetteringInk(*letters, text);
    look.from = {(width - (ink.x + ink.y) * look.size) / 2, look.outlineWidth + stature.overshoot * look.size};
    result.texture = engine::MakeShared<engine::Texture>(
        engine::DrawLettering(*letters, text, size(width), height, look), engine::TextureOptions{.mipmaps = true});
    return result;
}

float TextTextureManager::GetAspect(const std::string& text, OstrelFontType font) const {
    const auto& letters = FontManager::Self()->GetFont(font).FontAsset();
    const Stature stature = letters ? Stature(*letters, text) : Stature();
    return stature.height > 0 ? engine::LetteringWidth(*letters, text) / stature.height : 0;
}

void TextTextureManager::DBG_GenerateTexture() {
    renderedTexture = GenerateTextTexture("PLAYER 10", ostrelFontTypeTest, {0, 1, 0, 1}, {1, 0, 0, 1}, 2, 250).texture;
}

}  // namespace ostrel
