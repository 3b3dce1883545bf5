#include "demo/content/garments/paint/textures.h"

namespace ostrel::content::garments {
namespace {

// How strongly each pixel belongs to a line of the pattern.
std::vector<float> DrawLines(const Sheet& sheet) {
    std::vector<float> ink(sheet.Count());
    for (const Stretch& stretch : FindLines(sheet.cloth)) {
        VisitNear(sheet, stretch, 2.2f, [&](size_t i, float distance, float) {
            ink[i] = std::max(ink[i], 1 - SmoothStep(0.9f, 2.1f, distance));
        });
    }
    return ink;
}

}  // namespace

engine::Picture PaintAreaMap(const Sheet& sheet) {
    const std::vector<float> ink = DrawLines(sheet);
    engine::Picture picture(sheet.size, sheet.size, {255, 255, 255, 0});
    for (size_t i = 0; i < ink.size(); ++i) {
        if (!sheet.covered[i] && ink[i] <= 0) continue;
        const float paper = 0.97f - 0.035f * float(sheet.HasCloth(i) ? sheet.Area(i) % 4 : 0);
        const float tone = mix(paper, 0.42f, ink[i]);
        picture.Pixels()[i] = ToPixel({tone, tone + 0.004f, tone + 0.012f, sheet.covered[i] ? 1 : ink[i]});
    }
    return picture;
}

engine::Picture PaintAreaOutline(const Sheet& sheet) {
    const std::vector<float> ink = DrawLines(sheet);
    engine::Picture picture(sheet.size, sheet.size);
    for (size_t i = 0; i < ink.size(); ++i) picture.Pixels()[i] = ToPixel({0.25f, 0.27f, 0.3f, ink[i]});
    return picture;
}

}  // namespace ostrel::content::garments
