#include "demo/content/wardrobe/list.h"

#include <gmock/gmock.h>

namespace ostrel::wardrobe {
namespace {

TEST(WardrobeList, NamesTheLineOfAMistake) {
    for (const char* line :
         {"a cape", "a crew main=red", "a crew main=FFFF", "a crew design=dots", "a crew size=9", "a crew view=top",
          "a crew sponsor=\"OPEN", "a crew at=1,2", "a", "../a crew", "good crew", "colour 01"}) {
        try {
            ReadList("test", std::string("good crew\n") + line + "\n");
            ADD_FAILURE() << "accepted: " << line;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::StartsWith("test, line 2: "));
        }
    }
}

TEST(WardrobeList, MakesAFileForEachSide) {
    std::vector<Order> orders = ReadList("test", "colour 03 14284B\nstyle Aria crew\nAR-03 Aria main=03 size=64\n");
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_EQ(orders[0].file, "AR-03_front.png");
    EXPECT_EQ(orders[1].file, "AR-03_back.png");
    Picture picture = Draw(orders[0]);
    EXPECT_EQ(picture.At(0, 0)[3], 0);
    const uint8_t* chest = picture.At(32, 40);
    EXPECT_EQ(chest[3], 255);
    EXPECT_GT(chest[2], chest[0]);
}

}  // namespace
}  // namespace ostrel::wardrobe
