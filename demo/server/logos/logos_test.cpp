#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "demo/server/logos/colours.h"
#include "demo/server/logos/drawing.h"
#include "demo/server/logos/seed_logos.h"
#include "demo/server/logos/vector_picture.h"
#include "demo/server/test_client.h"
#include "engine/core/files/digest.h"

namespace ostrel::server {
namespace {

using engine::HttpReply;
using testing::HasSubstr;
using testing::Not;

const std::vector<Shape> redAndNavy{{0xC8102E, Polygon({{100, 50}, {300, 50}, {300, 250}, {100, 250}})},
                                    {0x14284B, Polygon({{200, 50}, {300, 50}, {300, 100}, {200, 100}})}};

TEST(VectorPicture, IsTheSameFromEveryKindOfFile) {
    const std::pair<const char*, std::string> files[] = {{"pdf", ToPdf(redAndNavy)}, {"svg", ToSvg(redAndNavy)}};
    for (const auto& [extension, file] : files) {
        const auto drawn = DrawVector(file, extension);
        ASSERT_TRUE(drawn) << extension;
        EXPECT_EQ(drawn->originalWidth, 1200);
        EXPECT_NEAR(drawn->offsetX, 300, 1) << extension;
        EXPECT_NEAR(drawn->offsetY, 150, 1) << extension;
        EXPECT_NEAR(drawn->picture.Width(), 600, 2) << extension;
        EXPECT_NEAR(drawn->picture.Height(), 600, 2) << extension;

        const auto colours = FindColours(drawn->picture);
        ASSERT_EQ(colours.size(), 2u) << extension;
        EXPECT_EQ(colours[0].hex, "C8102E");
        EXPECT_NEAR(colours[0].area, 0.875, 0.01);
        EXPECT_NEAR(colours[0].hue, 350.2, 0.1);
        EXPECT_NEAR(colours[0].saturation, 0.85, 0.01);
        EXPECT_EQ(Match(colours, Palette::Brand)[1].color, "03");
        EXPECT_EQ(Match(colours, Palette::Pantone)[0].color, "186 C");
        EXPECT_EQ(Match(colours, Palette::Threads)[1].color, "1166");
    }
    EXPECT_FALSE(DrawVector("%PDF-1.4 broken", "pdf"));
    EXPECT_FALSE(DrawVector(ToPdf({}), "pdf")) << "an empty page";
}

TEST(Colours, BlackAndWhiteTakeNoHue) {
    const auto matches = [](engine::Pixel pixel, Palette palette) {
        const auto matched = Match(FindColours({4, 4, pixel}), palette);
        return matched.empty() ? "none" : matched[0].color;
    };
    constexpr engine::Pixel black{0, 0, 0, 255}, white{255, 255, 255, 255}, navy{0x14, 0x28, 0x4B, 255};
    EXPECT_EQ(matches(black, Palette::Brand), "09");
    EXPECT_EQ(matches(white, Palette::Threads), "1001");
    EXPECT_EQ(matches(black, Palette::Pantone), "425 C");
    EXPECT_EQ(matches(white, Palette::Pantone), "none");
    EXPECT_EQ(matches(navy, Palette::Pantone), "286 C");
}

TEST(Conversion, AnswersEachFileType) {
    BackEnd backEnd({});
    const TestClient client{backEnd};
    const auto convert = [&](const std::string& extension, const std::string& file) {
        return client.Post("/api/convert/" + extension + "/300/0.001?trim=true&mask=true", file);
    };
    const HttpReply reply = convert("pdf", ToPdf(redAndNavy));
    EXPECT_THAT(reply.body, testing::StartsWith("{\"hash\":\""));
    EXPECT_THAT(reply.body, HasSubstr(R"("mask":{"originalWidth":1200,"originalHeight":1200,)"));
    const std::string begun = "%!PS-Adobe-3.0 EPSF-3.0\n%%BoundingBox: 0 0 10 10\n0 0 10 10 rectfill\n";
    EXPECT_EQ(convert("eps", begun + "%%EOF\n").status, 200);
    EXPECT_EQ(convert("eps", begun).status, 422);
    EXPECT_EQ(convert("eps", "not PostScript").status, 422);
    EXPECT_EQ(convert("cdr", "x").status, 415);
    EXPECT_EQ(convert("svg", "<svg/>").status, 422);
    EXPECT_EQ(convert("pdf", "DEMO-FAIL").status, 500);
}

TEST(LogoLibrary, GivesTheFileWhoseDigestItNames) {
    BackEnd backEnd({});
    TestClient anna{backEnd};
    EXPECT_EQ(anna.Get("/api/ll/list/1001").status, 401);
    anna.SignIn("anna.shop");
    EXPECT_EQ(anna.Get("/api/ll/list/1002").status, 403);
    const std::string list = anna.Get("/api/ll/list/1001").body;
    EXPECT_THAT(list, HasSubstr("\"Code\":42,"));
    EXPECT_THAT(list, Not(HasSubstr("\"Code\":45,")));
    for (const SeedLogo& logo : SeedLogos()) {
        const std::string code = std::to_string(logo.code), hash = engine::Sha256Lower(logo.file);
        EXPECT_EQ(anna.Get("/api/ll/vector/" + code).body, logo.file);
        EXPECT_EQ(anna.Get("/api/ll/id/" + code).body, anna.Get("/api/ll/hash/" + hash).body);
        EXPECT_EQ(
            anna.Post("/api/ll/check", "{\"data\":[{\"code\":0,\"hash\":\"" + hash + "\"},{\"hash\":\"test\"}]}").body,
            "{\"data\":[{\"code\":" + code + ",\"hash\":\"" + hash + "\"}]}");
    }
    EXPECT_THAT(anna.Get("/api/ll/preview/42/300").body, testing::StartsWith("\x89PNG"));
    EXPECT_THAT(anna.Get("/api/ll/previewenc/42/300").body, HasSubstr(R"("colorsOstrel":[{"color":"02")"));
    EXPECT_EQ(anna.Get("/api/ll/id/99").status, 404);
}

}  // namespace
}  // namespace ostrel::server
