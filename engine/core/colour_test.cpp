#include "engine/core/colour.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Colour, ReadsAndWritesHex) {
    EXPECT_EQ(Colour::FromHex("#F00"), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(Colour::FromHex("1F4DFF")->ToHex(), "1F4DFF");
    EXPECT_EQ(Colour::FromHex("#10151c99")->ToHex(true), "10151C99");
    for (const char* wrong : {"", "#", "#12", "#12345", "#GG0000", "#1234567890", "-12345", "#green"})
        EXPECT_FALSE(Colour::FromHex(wrong)) << wrong;
}

}  // namespace
}  // namespace engine
