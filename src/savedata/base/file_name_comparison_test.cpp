#include "savedata/base/file_name_comparison.h"

#include <gtest/gtest.h>

namespace ostrel {
namespace {

TEST(FileNameComparison, IgnoresExtensionDateAndSpellingOfTheMarker) {
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"abc_logo.png", "abc_logo.jpg", true},
        {"abc_logo_20230415103000.png", "abc_logo.png", true},
        {"abc_logo_20230415103000.png", "abc_logo_20240101000000.png", true},
        {"abc_logo_20231315103000.png", "abc_logo.png", false},  // no such month
        {"abc_logo_2023041510300.png", "abc_logo.png", false},
        {"abc_20230415103000_logo.png", "abc_logo.png", false},
        {"abc_gtxt_logo.png", "abc_isgeneratedtext_logo.png", true},
        {"abc_gtxt_logo.png", "abc_logo.png", false},
        {"abc_gtxt.png", "abc_xyz.png", false},
        {"ABC.png", "abc.png", false},
        {"a__b.png", "a_b.png", false},
        {"20230415103000.png", "20240101000000.png", true},
        {"a.b.png", "a.c.png", false},
        {"plain", "plain.png", true},
    };
    for (const auto& [a, b, same] : cases) {
        EXPECT_EQ(AreFileNamesEqualIgnoreAdditionalInformations(a, b), same) << a << " " << b;
        EXPECT_EQ(AreFileNamesEqualIgnoreAdditionalInformations(b, a), same) << b << " " << a;
    }
}

TEST(FileNameComparison, DatesComeOff) {
    const std::pair<const char*, const char*> cases[] = {{"logo_20230105143000.png", "logo.png"},
                                                         {"a_b_20230105143000.png", "a_b.png"},
                                                         {"a_b_20231301000000.png", "a_b_20231301000000.png"},
                                                         {"folder/x.png", "x.png"},
                                                         {"logo_20230105143000", "logo"},
                                                         {"", ""}};
    for (const auto& [name, without] : cases) EXPECT_EQ(RemoveDateFromFilename(name), without) << name;
}

}  // namespace
}  // namespace ostrel
