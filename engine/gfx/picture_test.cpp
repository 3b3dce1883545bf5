#include "engine/gfx/picture.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr Pixel kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kNone{0, 255, 0, 0};

Picture Checks(int width, int height, Pixel a, Pixel b) {
    Picture picture(width, height, a);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if ((x + y) % 2) picture.At(x, y) = b;
    return picture;
}

TEST(Picture, ShrinkingAveragesByOpacity) {
    const Picture mixed = Resized(Checks(64, 32, kRed, kBlue), 8, 4);
    ASSERT_EQ(mixed.Width(), 8);
    ASSERT_EQ(mixed.Height(), 4);
    for (const Pixel pixel : mixed.Pixels()) EXPECT_EQ(pixel, (Pixel{128, 0, 128, 255}));
    // The green of invisible pixels must not show at the edges.
    const Picture holes = Resized(Checks(9, 9, kRed, kNone), 3, 3);
    for (const Pixel pixel : holes.Pixels()) {
        EXPECT_EQ(pixel.r, 255);
        EXPECT_EQ(pixel.g, 0);
        EXPECT_NEAR(pixel.a, 128, 15);
    }
}

TEST(Picture, LargeOnesAreSharedOutAmongThreadsWithoutSeams) {
    constexpr int kSide = 300, kTimes = 7;
    Picture small(kSide, kSide), large(kSide * kTimes, kSide * kTimes);
    for (int y = 0; y < large.Height(); ++y)
        for (int x = 0; x < large.Width(); ++x)
            large.At(x, y) = small.At(x / kTimes, y / kTimes) = {uint8_t(x / kTimes), uint8_t(y / kTimes), 9, 255};
    EXPECT_EQ(Resized(large, kSide, kSide), small);
}

TEST(Picture, EnlargingKeepsCornersAndRunsSmoothly) {
    Picture picture(2, 1, kRed);
    picture.At(1, 0) = kBlue;
    const Picture wide = Resized(picture, 8, 3);
    EXPECT_EQ(wide.At(0, 2), kRed);
    EXPECT_EQ(wide.At(7, 0), kBlue);
    for (int x = 1; x < 8; ++x) EXPECT_LE(wide.At(x, 1).r, wide.At(x - 1, 1).r);
    EXPECT_NEAR(wide.At(3, 1).r + wide.At(4, 1).r, 255, 1);
}

TEST(Picture, PartsOutsideAreLeftOut) {
    Picture page(4, 3);
    CopyInto(page, -1, 2, Picture(3, 3, kRed));
    CopyInto(page, 3, -2, Picture(5, 3, kBlue));
    CopyInto(page, 10, 10, Picture(2, 2, kBlue));
    int red = 0, blue = 0;
    for (const Pixel pixel : page.Pixels()) {
        red += pixel == kRed;
        blue += pixel == kBlue;
    }
    EXPECT_EQ(red, 2);
    EXPECT_EQ(blue, 1);
    EXPECT_EQ(page.At(1, 2), kRed);
    EXPECT_EQ(page.At(3, 0), kBlue);

    const Picture part = Cropped(page, 1, 1, 100, 100);
    EXPECT_EQ(part.Width(), 3);
    EXPECT_EQ(part.Height(), 2);
    EXPECT_EQ(part.At(0, 1), kRed);
    EXPECT_TRUE(Cropped(page, 4, 0, 2, 2).IsEmpty());
    EXPECT_TRUE(Cropped(page, -5, 0, 5, 2).IsEmpty());
}

TEST(Picture, FitsWithWholePixels) {
    const struct {
        int width, height, greatest, fitWidth, fitHeight;
    } cases[] = {{1000, 500, 400, 400, 200}, {3, 2, 400, 400, 266}, {10000, 1, 400, 400, 1}, {400, 400, 400, 400, 400}};
    for (const auto& c : cases) {
        int width = c.width, height = c.height;
        FitInto(width, height, c.greatest, c.greatest);
        EXPECT_EQ(width, c.fitWidth);
        EXPECT_EQ(height, c.fitHeight);
    }
}

}  // namespace
}  // namespace engine
