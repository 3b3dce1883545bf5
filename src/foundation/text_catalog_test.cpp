#include "foundation/text_catalog.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

TEST(FillPlacesTest, EachPlaceGetsItsValueOnce) {
    EXPECT_EQ(FillPlaces("$$$ of $$$", {3}), "3 of 3");
    EXPECT_EQ(FillPlaces("$$$2 after $$$1.", {"$$$2", "{0}"}), "{0} after $$$2.");
    EXPECT_EQ(FillPlaces("$$$5", {"A"}), "A5");
    EXPECT_EQ(FillPlaces("{1} {0}", {"a", "b"}), "b a");
}

}  // namespace
}  // namespace ostrel
