#include "configurator2d/artwork/text_layer.h"

#include "engine/core/log.h"
#include "engine/gfx/text/font.h"
#include "engine/gfx/text/lettering.h"
#include "refdata/lettering/font_manager.h"

namespace ostrel {
namespace {

constexpr int baseFontsize = 280, extraAreaFontsize = 140;
constexpr int kWideFont = 3;

}  // namespace

engine::Picture DrawSample(const TextSample& sample, engine::FontFace& font, const AreaClass& area,
                           engine::LetteringLook look) {
    constexpr int kSharpness = 2;  // a number on the back is some 430 pixels high in the stored picture
    constexpr int kHeight = 256 * kSharpness;
    const int width = int(std::clamp(area.Aspect() * 256, 1.0f, 4096.0f)) * kSharpness;

    // All in parts of the font size.
    const float outline = 0.2f * sample.outlineThickness;
    const engine::LetteringStature stature = engine::StatureOf(font, sample.text);
    const glm::vec2 ink = engine::LetteringInk(font, sample.text);
    const float highest = float(kHeight) / (stature.height + 2 * (stature.overshoot + outline));
    const float widest = float(width - 2) / (ink.y - ink.x + 2 * outline);
    // A name or number is as high as its area, as the order has it; only a free area has room around its text.
    const float wanted =
        area.IsFree() ? float(sample.fontSize) * 0.85f * kSharpness : highest * float(sample.fontSize) / baseFontsize;
    look.size = std::min({wanted, highest, widest});
    look.outlineWidth = outline * look.size;
    const float room = float(width) - (ink.y - ink.x) * look.size;
    const float before = area.areaAlign == "L"   ? look.outlineWidth + 1
                         : area.areaAlign == "R" ? room - look.outlineWidth - 1
                                                 : room / 2;
    look.from = {before - ink.x * look.size, (float(kHeight) - stature.height * look.size) / 2};
    return engine::DrawLettering(font, sample.text, width, kHeight, look);
}

TextSample SampleOf(const AreaClass& area, int fontId) {
    TextSample sample{"PLAYER", area.IsFree() ? extraAreaFontsize : baseFontsize, area.textOutlineWidth};
    if (area.lastEditedLogoType == AreaClass::Kind::initials) {
        sample.text = "AB";
    } else if (area.lastEditedLogoType == AreaClass::Kind::numbers) {
        sample.text = "10";
        sample.outlineThickness = area.numbersOutlineWidth;
    } else if (fontId == kWideFont) {
        sample.fontSize = area.IsFree() ? extraAreaFontsize / 2 : 210;
    }
    if (!HasOutlineOnKits(fontId)) sample.outlineThickness = 0;
    return sample;
}

bool GenerateFontTexture(AreaClass& area, int fontId, const LayerStock& stock) {
    if (!IsTextKind(area.lastEditedLogoType)) return false;
    const LayerStock::Font font = stock.font(fontId);
    if (!font.face) {
        engine::LogError("Font not found");
        return false;
    }
    area.currentFontId = fontId;
    if (area.currentFontTextColorId.empty()) area.currentFontTextColorId = kDefaultTextColor;
    if (area.currentFontOutlineColorId.empty()) area.currentFontOutlineColorId = kDefaultOutlineColor;
    if (!font.hasOutline) area.currentFontOutlineColorId.clear();

    const auto face = stock.color(area.currentFontTextColorId);
    const auto outline = stock.color(area.currentFontOutlineColorId);
    TextSample sample = SampleOf(area, fontId);
    if (!outline) sample.outlineThickness = 0;
    area.SetPicture(DrawSample(sample, *font.face, area,
                               {.face = face ? *face : stock.color(kDefaultTextColor).value_or(engine::kBlack),
                                .outline = outline.value_or(engine::kTransparent)}));

    if (!area.IsFree())
        area.pose = FittedText(area.logoTexModified->Aspect());
    else if (!area.pose.HasSize())
        area.pose.scale = {6, 6, 6};
    return true;
}

}  // namespace ostrel
