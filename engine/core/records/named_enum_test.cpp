#include "engine/core/records/named_enum.h"

#include <gtest/gtest.h>

namespace {

NAMED_ENUM(Kind, NONE = -1, logo, text = 11, numbers)

struct Holder {
    NAMED_MEMBER_ENUM(Position, FRONT, BACK = 2)
};

TEST(NamedEnum, MembersAreFoundByNumberAndByName) {
    EXPECT_EQ(engine::MemberName(Kind::NONE), "NONE");
    EXPECT_EQ(engine::MemberName(Kind::logo), "logo");
    EXPECT_EQ(engine::MemberName(Kind::numbers), "numbers");
    EXPECT_EQ(engine::MemberName(static_cast<Kind>(99)), "99");
    EXPECT_EQ(engine::MemberNamed<Kind>("text"), Kind::text);
    EXPECT_EQ(engine::MemberNamed<Kind>("Text"), std::nullopt);
    EXPECT_EQ(engine::MemberNamed<Kind>(""), std::nullopt);
    EXPECT_EQ(engine::MemberName(Holder::Position::FRONT), "FRONT");
    EXPECT_EQ(engine::AllMembers<Kind>(), (std::vector{Kind::NONE, Kind::logo, Kind::text, Kind::numbers}));
}

}  // namespace
