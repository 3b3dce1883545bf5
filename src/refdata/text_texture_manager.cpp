#include "refdata/text_texture_manager.h"

#include <algorithm>

#include "engine/core/text/numbers.h"
#include "engine/gfx/text/lettering.h"
#include "refdata/font_manager.h"

namespace ostrel {

namespace {

// How far round letters stand out above a straight one, and below the baseline, in parts of the font size.
float OvershootOf(engine::FontFace& font) {
    constexpr float kSize = 200;
    float most = 0;
    for (const char32_t letter : {U'O', U'S', U'0', U'8'}) {
        const engine::GlyphBitmap shape = font.Rasterise(font.GlyphOf(letter), kSize);
        const float top = float(shape.bottom + shape.height) / kSize - font.Metrics().capHeight;
        most = std::max({most, top, -float(shape.bottom) / kSize});
    }
    return most;
}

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
    if (!font.FontAsset() || font.FontAsset()->Metrics().capHeight <= 0) {
        result.texture = engine::MakeShared<engine::Texture>(engine::Picture(2, height));
        return result;
    }
    engine::FontFace& letters = *font.FontAsset();
    const float capHeight = letters.Metrics().capHeight, length = engine::LetteringWidth(letters, text);
    const float width = length / capHeight * float(height);

    // Letters, round ones too, and their outline stay inside the picture.
    constexpr float kWidestOutline = 0.12f;  // of the picture's height
    engine::LetteringLook look;
    look.face = face;
    look.outline = outline;
    if (outlineThicknessMM > 0)
        look.outlineWidth = std::max(0.0f, (1 - textHeight) * 0.25f) * kWidestOutline * float(height);
    const float overshoot = OvershootOf(letters);
    look.size = (float(height) - 2 * look.outlineWidth) / (capHeight + 2 * overshoot);
    look.from = {(width - length * look.size) / 2, look.outlineWidth + overshoot * look.size};
    result.texture = engine::MakeShared<engine::Texture>(
        engine::DrawLettering(letters, text, size(width), height, look), engine::TextureOptions{.mipmaps = true});
    return result;
}

void TextTextureManager::DBG_GenerateTexture() {
    renderedTexture = GenerateTextTexture("PLAYER 10", ostrelFontTypeTest, {0, 1, 0, 1}, {1, 0, 0, 1}, 2, 250).texture;
}

}  // namespace ostrel
