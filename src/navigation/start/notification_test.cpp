#include "navigation/start/notification.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

TEST(News, ItemsAsTheStaffWritesThem) {
    const std::string document =
        "# a comment\r\n"
        "<notification id=\"n1\" title=\"New season 26/27\" date=\"01/09/2026\" priority=\"1 \">\r\n"
        "The catalogue\r\n"
        "  # not shown\r\n"
        "is online.\r\n"
        "</notification>\r\n"
        "what stands between does not count\n"
        "<notification title=\"Sold out, sorry\" priority=\"1 0\">\n"
        "<ul><li>One</li><li>Two</li></ul>\n"
        "</notification>\n";
    const auto items = ParseNotifications(document);
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].ID, "n1");
    EXPECT_EQ(items[0].Priority, 1);
    EXPECT_EQ(items[0].Text, "The catalogue\nis online.");
    EXPECT_EQ(items[0].DisplayText,
              "<size=160%><b><align=center>New season 26/27</align></b></size>\n<i><size=80%>01/09/2026</size></i>\n\n"
              "The catalogue\nis online.");
    EXPECT_EQ(items[1].Title, "") << "a comma is not allowed";
    EXPECT_EQ(items[1].Priority, 0);
    EXPECT_EQ(items[1].DisplayText,
              "<size=160%><b><align=center></align></b></size>\n\n"
              "\n<margin-left=1em>•One</margin>\n<margin-left=1em>•Two</margin>\n\n");
    EXPECT_TRUE(ParseNotifications("").empty());
    EXPECT_TRUE(ParseNotifications("<html>404</html>").empty());
}

}  // namespace
}  // namespace ostrel
