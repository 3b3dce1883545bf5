#include "refdata/lettering/text_texture_manager.h"

#include <algorithm>

#include "engine/core/text/numbers.h"
#include "engine/gfx/text/lettering.h"
#include "refdata/lettering/font_manager.h"

namespace ostrel {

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
    const auto stature = letters ? engine::StatureOf(*letters, text) : engine::LetteringStature();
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
    const auto stature = letters ? engine::StatureOf(*letters, text) : engine::LetteringStature();
    return stature.height > 0 ? engine::LetteringWidth(*letters, text) / stature.height : 0;
}

void TextTextureManager::DBG_GenerateTexture() {
    renderedTexture = GenerateTextTexture("PLAYER 10", ostrelFontTypeTest, {0, 1, 0, 1}, {1, 0, 0, 1}, 2, 250).texture;
}

}  // namespace ostrel
