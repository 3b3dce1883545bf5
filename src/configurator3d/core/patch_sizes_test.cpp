#include "configurator3d/core/patch_sizes.h"

#include <gtest/gtest.h>

#include "engine/core/text/numbers.h"

namespace ostrel {
namespace {

// 20 by 10 centimetres, on a pattern of a size that no float holds.
const PatchRoom kChest{glm::vec2(2822.224f), glm::vec2(200, 100) / 2822.224f};

std::string Describe(std::optional<glm::vec2> size) {
    return size ? engine::ToFixed(size->x, 1) + " x " + engine::ToFixed(size->y, 1) : "as it is";
}

TEST(PatchSizes, ALogoKeepsItsProportionsAndStaysInItsArea) {
    struct Case {
        std::optional<glm::vec2> size;
        const char* expected;
    };
    int line = 0;
    for (const Case& c : {
             Case{kChest.ToCM(ResizeUploadedLogo(kChest, {400, 100})), "20.0 x 5.0"},
             Case{kChest.ToCM(ResizeUploadedLogo(kChest, {100, 200})), "5.0 x 10.0"},
             Case{kChest.ToCM(ResizeUploadedLogo(kChest, {9000, 1})), "20.0 x 0.1"},
             Case{IncreasedSize(kChest, 0.25f, 10), "11.0 x 2.8"},
             Case{IncreasedSize(kChest, 0.25f, 19), "20.0 x 5.0"},
             Case{IncreasedSize(kChest, 1, 9.5f), "10.0 x 10.0"},
             Case{DecreasedSize(kChest, 1, 5.5f), "5.0 x 5.0"},
             Case{DecreasedSize(kChest, 1, 2.1f), "2.0 x 2.0"},
             Case{DecreasedSize(kChest, 0.25f, 4.2f), "4.0 x 1.0"},
             Case{DecreasedSize(kChest, 0.02f, 20), "20.0 x 0.4"},
             Case{SizeWithWidth(kChest, 0.25f, 20), "20.0 x 5.0"},
             Case{SizeWithWidth(kChest, 0.25f, 20.1f), "as it is"},
             Case{SizeWithWidth(kChest, 1, 15), "10.0 x 10.0"},
             Case{SizeWithWidth(kChest, 1, 0), "as it is"},
             Case{SizeWithHeight(kChest, 0.25f, 8), "20.0 x 5.0"},
             Case{SizeWithHeight(kChest, 1, 11), "as it is"},
             Case{SizeWithHeight(kChest, 1, -3), "as it is"},
             Case{ReachInArea({15, 30}, {20, 20}), "0.0 x 5.0"},
             Case{SizeOfText(kChest, {600, 512}), "11.7 x 10.0"},
             Case{SizeOfText(kChest, {2000, 512}), "20.0 x 10.0"},
         })
        EXPECT_EQ(Describe(c.size), c.expected) << "case " << line++;
}

TEST(PatchSizes, AProfileNeverDistortsTheLogo) {
    struct Case {
        float ratio;
        glm::vec2 profile;
        const char* expected;
        bool hasOtherProportions;
    };
    for (const Case& c : {Case{0.6f, {10, 6.1f}, "10.0 x 6.1", false}, Case{0.6f, {10, 5}, "10.0 x 6.0", true},
                          Case{1, {14, 14}, "10.0 x 10.0", false}}) {
        const ProfileSize fitting = SizeFromProfile(kChest, c.ratio, c.profile).value();
        EXPECT_EQ(Describe(fitting.size), c.expected);
        EXPECT_EQ(fitting.hasOtherProportions, c.hasOtherProportions) << c.expected;
    }
    EXPECT_FALSE(SizeFromProfile(kChest, 0.2f, {25, 5}));
}

}  // namespace
}  // namespace ostrel
