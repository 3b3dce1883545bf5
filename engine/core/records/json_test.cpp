#include "engine/core/records/json.h"

#include <gtest/gtest.h>

namespace {

struct Point {
    int x = 0;
    int y = 7;
    JSON_FIELDS(x, y)
};

TEST(Json, WritesFieldsInDeclaredOrderAndKeepsDefaultsForAbsentKeys) {
    EXPECT_EQ(engine::json::write(Point{1, 2}), R"({"x":1,"y":2})");
    Point read = engine::json::read<Point>(R"({"other":[1,{}],"x":3})");
    EXPECT_EQ(read.x, 3);
    EXPECT_EQ(read.y, 7);
}

}  // namespace
