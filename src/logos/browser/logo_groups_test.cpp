#include "logos/browser/logo_groups.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

using enum LogoFilterType;

LogoDataPtr MakeLogo(const char* id, const char* name, std::vector<std::string> teams, std::vector<std::string> clubs) {
    const auto logo = std::make_shared<LogoData>();
    logo->id = id;
    logo->LogoName = name;
    logo->TeamIDs = std::move(teams);
    logo->ClubIDs = std::move(clubs);
    return logo;
}

TEST(LogoGroups, SearchFiltersAndGrouping) {
    const std::vector logos{MakeLogo("1", "RED LIONS", {"a", "b"}, {}), MakeLogo("2", "Red", {"x"}, {"lion7"}),
                            MakeLogo("3", "Red", {"y", "b"}, {"9"})};
    logos[2]->Patches.emplace_back().code = "LG-1001";
    const LogoFilter alfa{Team, "Alfa", "a"}, beta{Team, "Beta", "b"}, nine{Club, "Nine", "9"};
    const std::vector offered = OfferedFilters({alfa, beta, {Team, "Beta", "x"}, {Team, "Bare", "z"}, nine}, logos);
    ASSERT_EQ(offered, (std::vector{alfa, beta, nine}));

    std::map<std::string, std::vector<std::string>> ids{{"a", {"1"}}, {"b", {"1", "3"}}, {"x", {"2"}},
                                                        {"y", {"3"}}, {"9", {"3"}},      {"lion7", {"2"}}};
    const LogoIDsOf logoIDsOf = [&](LogoFilterType, const std::string& id) -> const auto& { return ids[id]; };
    struct Case {
        LogoQuery query;
        std::string rows;
    };
    for (const Case& c : {
             Case{{}, "12|3|"},
             Case{{"red  lion", {}, {}}, "12|"},
             Case{{"dlio", {}, {}}, "1|"},
             Case{{"lg-10", {}, {}}, "3|"},
             Case{{"lg-10", {}, Team}, ""},
             Case{{"", {}, Team}, "Alfa|1|Beta|13|Team Name not found|2|"},
             Case{{"lions", {}, Team}, "Alfa|1|Beta|1|"},
             Case{{"", {}, Club}, "Club Name not found|2|Nine|3|"},
             Case{{"", {beta, nine, alfa}, {}}, "Beta|13|Alfa|1|Nine|3|"},
             Case{{"lions", {nine, beta}, {}}, "Beta|1|"},
         }) {
        std::string rows;
        for (const LogoRow& row : ToRows(GroupLogos(logos, c.query, offered, logoIDsOf), 2)) {
            rows += row.title;
            for (const LogoDataPtr& logo : row.logos) rows += logo->id;
            rows += "|";
        }
        EXPECT_EQ(rows, c.rows) << c.query.search;
    }
}

}  // namespace
}  // namespace ostrel
