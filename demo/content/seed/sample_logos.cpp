#include "demo/content/seed/sample_logos.h"

#include "demo/content/work.h"
#include "demo/server/logos/drawing.h"
#include "demo/server/logos/vector_picture.h"
#include "engine/gfx/codecs.h"

namespace ostrel::content {

void WriteSampleLogos(const std::filesystem::path& folder) {
    using namespace server;
    constexpr uint32_t white = 0xFFFFFF, navy = 0x14284B, green = 0x00843D, yellow = 0xFFD100, maroon = 0x6F1D2C,
                       sky = 0x6CB4EE;
    const std::vector<Shape> peaks{
        {navy, Circle(200, 200, 188)},
        {sky, Circle(200, 200, 168)},
        {yellow, Circle(272, 124, 30)},
        {green, Polygon({{64, 284}, {166, 104}, {226, 208}, {262, 170}, {336, 284}})},
        {white, Polygon({{166, 104}, {198, 160}, {178, 152}, {164, 172}, {152, 152}, {134, 160}})}};
    const std::vector<Shape> tower{
        {maroon, "M 60 30 L 340 30 L 340 230 C 340 310 270 360 200 386 C 130 360 60 310 60 230 Z "},
        {white, Polygon({{124, 84},
                         {156, 84},
                         {156, 112},
                         {184, 112},
                         {184, 84},
                         {216, 84},
                         {216, 112},
                         {244, 112},
                         {244, 84},
                         {276, 84},
                         {276, 150},
                         {254, 168},
                         {262, 292},
                         {138, 292},
                         {146, 168},
                         {124, 150}})},
        {maroon, "M 178 292 L 178 240 C 178 208 222 208 222 240 L 222 292 Z "}};
    const std::vector<Shape> bolt{
        {navy, Circle(200, 200, 180)},
        {yellow, Polygon({{232, 52}, {112, 224}, {188, 224}, {164, 348}, {290, 172}, {212, 172}})}};
    WriteText(folder / "Peaks.svg", ToSvg(peaks));
    WriteText(folder / "Tower.pdf", ToPdf(tower));

    const engine::Picture drawn = DrawVector(ToPdf(bolt), "pdf").value().picture;
    engine::Picture picture = engine::Resized(drawn, 600, 600);
    WriteText(folder / "Bolt.png", engine::EncodePng(picture));
    // As from a scanner: something for the erasers.
    for (engine::Pixel& pixel : picture.Pixels())
        if (pixel.a < 128)
            pixel = {255, 255, 255, 255};
        else
            pixel.a = 255;
    WriteText(folder / "Bolt on white.png", engine::EncodePng(picture));
}

}  // namespace ostrel::content
