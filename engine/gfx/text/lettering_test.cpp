#include "engine/gfx/text/lettering.h"

#include <gtest/gtest.h>

#include "engine/gfx/text/font.h"

namespace engine {
namespace {

TEST(Lettering, FillsTheCapitalsAndKeepsThemWholeWithinTheirOutline) {
    FontFace& font = *FontLibrary::Self().Find("RobotoCondensed").normal;
    const float size = 100 / font.Metrics().capHeight;
    const int width = int(LetteringWidth(font, "HH") * size);
    LetteringLook look{size, {0, 0}, {1, 1, 0, 1}, {1, 0, 0, 1}};
    const Picture plain = DrawLettering(font, "HH", width, 100, look);
    look.outlineWidth = 4;
    const Picture outlined = DrawLettering(font, "HH", width, 100, look);

    int faces = 0, outlines = 0, rows = 0;
    for (int y = 0; y < 100; ++y) {
        bool isTouched = false;
        for (int x = 0; x < width; ++x) {
            if (plain.At(x, y).a == 255) {
                EXPECT_EQ(outlined.At(x, y), (Pixel{255, 255, 0, 255}));
                isTouched = true;
                ++faces;
            }
            outlines += outlined.At(x, y) == Pixel{255, 0, 0, 255};
        }
        rows += isTouched;
    }
    EXPECT_GE(rows, 99);
    EXPECT_GT(faces, width * 100 / 4);
    EXPECT_GT(outlines, 1000);
    EXPECT_EQ(DrawLettering(font, "HH", width, 100, look), outlined);
    EXPECT_TRUE(DrawLettering(font, "", 0, 10, look).IsEmpty());
}

}  // namespace
}  // namespace engine
