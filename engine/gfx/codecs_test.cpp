#include "engine/gfx/codecs.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "engine/core/log.h"

namespace engine {
namespace {

std::string Fixture(const std::string& name) {
    std::ifstream file("engine/gfx/fixtures/" + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Red on the left, half transparent blue on the right (on white where there is no transparency), a green row below.
struct Case {
    const char* name;
    ColourSpace colours;
    bool hasAlpha;
    Pixel left, right, below;
    int tolerance;
};
constexpr Pixel kRed{255, 0, 0, 255}, kGreen{0, 128, 0, 255}, kClearBlue{0, 0, 255, 128}, kPaleBlue{127, 127, 255, 255};
const Case kCases[] = {
    {"rgba.png", ColourSpace::Rgb, true, kRed, kClearBlue, kGreen, 0},
    {"rgba16-interlaced.png", ColourSpace::Rgb, true, kRed, kClearBlue, kGreen, 0},
    {"rgb.png", ColourSpace::Rgb, false, kRed, kPaleBlue, kGreen, 0},
    {"palette.png", ColourSpace::Rgb, true, kRed, {0, 0, 0, 0}, kGreen, 255},
    {"grey.png", ColourSpace::Grey, false, {54, 54, 54, 255}, {136, 136, 136, 255}, {92, 92, 92, 255}, 2},
    {"grey-alpha.png", ColourSpace::Grey, true, {54, 54, 54, 255}, {18, 18, 18, 128}, {92, 92, 92, 255}, 2},
    {"one-bit.png", ColourSpace::Grey, false, {0, 0, 0, 255}, {255, 255, 255, 255}, {0, 0, 0, 255}, 0},
    {"rgb.jpg", ColourSpace::Rgb, false, kRed, kPaleBlue, kGreen, 4},
    {"progressive.jpg", ColourSpace::Rgb, false, kRed, kPaleBlue, kGreen, 4},
    {"grey.jpg", ColourSpace::Grey, false, {54, 54, 54, 255}, {136, 136, 136, 255}, {92, 92, 92, 255}, 4},
    {"cmyk.jpg", ColourSpace::Cmyk, false, kRed, {128, 128, 255, 255}, kGreen, 4},
    {"ycck.jpg", ColourSpace::Cmyk, false, kRed, kPaleBlue, kGreen, 4},
};

void ExpectNear(Pixel a, Pixel b, int tolerance) {
    EXPECT_NEAR(a.r, b.r, tolerance);
    EXPECT_NEAR(a.g, b.g, tolerance);
    EXPECT_NEAR(a.b, b.b, tolerance);
    EXPECT_EQ(a.a, b.a);
}

TEST(Codecs, ReadEveryColourLayout) {
    for (const Case& c : kCases) {
        SCOPED_TRACE(c.name);
        const std::string bytes = Fixture(c.name);
        const auto info = ReadPictureInfo(bytes);
        ASSERT_TRUE(info);
        EXPECT_EQ(info->colours, c.colours);
        EXPECT_EQ(info->hasAlpha, c.hasAlpha);
        const auto picture = DecodePicture(bytes);
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->Width(), info->width);
        EXPECT_EQ(picture->Height(), info->height);
        const int top = picture->Height() - 1, right = picture->Width() - 1;
        ExpectNear(picture->At(0, top), c.left, c.tolerance);
        ExpectNear(picture->At(right, top), c.right, c.tolerance);
        ExpectNear(picture->At(0, 0), c.below, c.tolerance);
    }
}

TEST(Codecs, PngKeepsEveryPixelAndGivesTheSameBytes) {
    std::mt19937 random(7);
    Picture picture(97, 61);
    for (Pixel& pixel : picture.Pixels())
        pixel = {uint8_t(random()), uint8_t(random()), uint8_t(random()), uint8_t(random())};
    const std::string bytes = EncodePng(picture);
    EXPECT_EQ(DecodePicture(bytes), picture);
    EXPECT_EQ(EncodePng(Picture(picture)), bytes);
    for (Pixel& pixel : picture.Pixels()) pixel.a = 255;
    EXPECT_EQ(DecodePicture(EncodePng(picture)), picture);
    EXPECT_TRUE(EncodePng({}).empty());
}

TEST(Codecs, APhotoStandsUprightHoweverTheCameraWasHeld) {
    Picture picture(32, 16, {255, 255, 255, 255});
    CopyInto(picture, 0, 8, Picture(16, 8, {0, 0, 0, 255}));  // dark where the file begins
    const std::string jpeg = EncodeJpeg(picture, 100);
    struct Case {
        char orientation;
        bool isSideways, isRight, isBelow;
    };
    for (const Case& c : {Case{1, false, false, false}, Case{2, false, true, false}, Case{3, false, true, true},
                          Case{4, false, false, true}, Case{5, true, false, false}, Case{6, true, true, false},
                          Case{7, true, true, true}, Case{8, true, false, true}}) {
        std::string exif(
            "\xff\xe1\0\x22"
            "Exif\0\0"
            "MM\0*\0\0\0\x08"
            "\0\x01"
            "\x01\x12\0\x03\0\0\0\x01\0\0\0\0"
            "\0\0\0\0",
            36);
        exif[29] = c.orientation;
        const std::string photo = jpeg.substr(0, 2) + exif + jpeg.substr(2);
        const auto info = ReadPictureInfo(photo);
        const auto upright = DecodePicture(photo);
        ASSERT_TRUE(info && upright);
        EXPECT_EQ(upright->Width(), c.isSideways ? 16 : 32) << int(c.orientation);
        EXPECT_EQ(info->width, upright->Width());
        for (const bool right : {false, true})
            for (const bool below : {false, true}) {
                const Pixel corner = upright->At(right ? upright->Width() - 1 : 0, below ? 0 : upright->Height() - 1);
                EXPECT_EQ(corner.r < 128, right == c.isRight && below == c.isBelow) << int(c.orientation);
            }
    }
}

TEST(Codecs, JpegLiesOnWhite) {
    Picture picture(40, 24, {0, 0, 0, 0});
    for (int x = 0; x < 40; ++x) picture.At(x, 23) = kRed;
    const auto back = DecodePicture(EncodeJpeg(picture, 100));
    ASSERT_TRUE(back);
    ExpectNear(back->At(20, 4), {255, 255, 255, 255}, 2);
    ExpectNear(back->At(20, 23), kRed, 12);
    EXPECT_LT(EncodeJpeg(picture, 20).size(), EncodeJpeg(picture, 100).size());
}

TEST(Codecs, ShrinkOnlyWhatIsLarger) {
    const std::string png = EncodePng(Picture(40, 20, kRed));
    for (const auto& [greatest, width, height] : {std::array{10, 10, 5}, {40, 40, 20}, {100, 40, 20}}) {
        const auto picture = DecodePictureWithin(png, greatest);
        ASSERT_TRUE(picture);
        EXPECT_EQ(std::pair(picture->Width(), picture->Height()), std::pair(width, height)) << greatest;
    }
    EXPECT_FALSE(DecodePictureWithin("no picture", 10));
}

TEST(Codecs, DamagedFilesGiveNothingOrAPicture) {
    std::mt19937 random(11);
    for (const Case& c : kCases) {
        SCOPED_TRACE(c.name);
        const std::string whole = Fixture(c.name);
        for (size_t length = 0; length < whole.size(); length += 1 + length / 40)
            DecodePicture(whole.substr(0, length));
        for (int round = 0; round < 400; ++round) {
            std::string bytes = whole;
            for (unsigned changes = 1 + random() % 6; changes > 0; --changes)
                bytes[random() % bytes.size()] = char(random());
            const auto info = ReadPictureInfo(bytes);
            if (info && int64_t(info->width) * info->height > 4'000'000) continue;  // right, but slow
            const auto picture = DecodePicture(bytes);
            EXPECT_TRUE(!picture || !picture->IsEmpty());
        }
    }
}

TEST(Codecs, RefuseWhatIsNoPictureOrTooLarge) {
    std::string large = Fixture("rgb.jpg");
    const size_t frame = large.find("\xff\xc0");
    ASSERT_NE(frame, large.npos);
    large.replace(frame + 5, 4, "\xff\xff\xff\xff");
    // 90 million pixels, allowed, but there is nothing behind them.
    std::string hollow = large, hollowPng = Fixture("rgb.png");
    hollow.replace(frame + 5, 4, "\x25\x1c\x25\x1c");
    const std::string_view head("IHDR\x00\x00\x25\x1c\x00\x00\x25\x1c\x08\x02\x00\x00\x00\x97\x21\x7d\x6d", 21);
    hollowPng.replace(12, head.size(), head);
    for (const std::string& bytes :
         {std::string(), std::string("%PDF-1.4"), std::string("\x89PNG\r\n\x1a\n"), large, hollow, hollowPng}) {
        LogBook::Shared().Clear();
        EXPECT_FALSE(DecodePicture(bytes));
        EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Error, "cannot be read"));
    }
}

}  // namespace
}  // namespace engine
