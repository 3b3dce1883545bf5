#include <gmock/gmock.h>

#include "kitbuilder/rules/catalogue_filters.h"
#include "kitbuilder/rules/kit_copies.h"
#include "kitbuilder/rules/kit_items.h"
#include "refdata/test_world.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using Variant = DatabaseController::FullVariant;
using Values = std::vector<std::string>;

TEST(CatalogueFilters, OfferWhatTheTablesKnowInTheirOrder) {
    const ReferenceWorld world;
    struct Case {
        FilterType type;
        std::string Variant::* column;
        Values rows, offered;
    };
    const Case cases[] = {
        {FilterType::SPORT,
         &Variant::variantSportName,
         {"TENNIS", "RUGBY", "POLO", "SOCCER"},
         {"SOCCER", "RUGBY", "POLO", "TENNIS"}},
        {FilterType::GENDER, &Variant::variantGenreName, {"WOMAN", "MAN,WOMAN", "MAN"}, {"WOMAN", "MAN"}},
        {FilterType::CATEGORY, &Variant::variantCategoryName, {"JACKET", "OUTLET", "T-SHIRT"}, {"T-SHIRT", "JACKET"}},
        {FilterType::COLOR, &Variant::variantColor1Code, {"02", "", "77", "01"}, {"02", "01"}},
        {FilterType::TOTALLOOK, &Variant::variantTotalLook, {"|tl2|TL1|", "|TL2|NONE|"}, {"TL1", "TL2"}},
    };
    for (const Case& c : cases) {
        DatabaseController::Variants rows;
        for (const std::string& value : c.rows) rows.emplace_back().*c.column = value;
        Values offered;
        for (const FilterOption& option : GetFilterOptions(c.type, rows)) offered.push_back(option.value);
        EXPECT_EQ(offered, c.offered);
    }
}

TEST(CatalogueFilters, OneColourRanksByHowMuchOfItShows) {
    DatabaseController::Variants variants{{.variantSKU = "third", .variantColor3Code = "01"},
                                          {.variantSKU = "second", .variantColor2Code = "01"},
                                          {.variantSKU = "first", .variantColor1Code = "01"}};
    RankByColor(variants, "01");
    EXPECT_EQ(variants[0].variantSKU + " " + variants[1].variantSKU, "first second");
}

TEST(KitCopies, KeepTheirNumberAndANewGroupTakesTheSmallestFreeOne) {
    SavedataKit kit;
    auto& copies = kit.defaultSubkit->uniformReferences;
    for (const char* id : {"A", "B", "A", "C"}) copies.push_back(std::make_shared<SavedataUniformRef>(id));
    DuplicateNumberIdentifiers numbers;
    numbers.Update(kit);
    copies[1]->ID = "D";
    numbers.Update(kit);
    EXPECT_THAT(
        (std::array{numbers.NumberOf("A"), numbers.NumberOf("B"), numbers.NumberOf("C"), numbers.NumberOf("D")}),
        ElementsAre(0, std::nullopt, 2, 1));
}

TEST(KitItems, ACategoryThatWouldOfferAProductTwiceIsRefusedWithoutAChange) {
    const ReferenceWorld world;
    SavedataKit kit;
    SavedataSubKit& subkit = *kit.SubKits.emplace_back(std::make_shared<SavedataSubKit>());
    subkit.ID = "S";
    subkit.uniforms.emplace_back(std::make_shared<SavedataUniform>())->ID = "A";
    subkit.uniformReferences = {std::make_shared<SavedataUniformRef>("A")};
    EXPECT_TRUE(CheckCategory(kit, "S", Enums::SubkitCategory::KIT)->Result);
    EXPECT_FALSE(CheckCategory(kit, "S", Enums::SubkitCategory::OTHER)->Result);
    EXPECT_EQ(subkit.GetCSSubkitCategory(), Enums::SubkitCategory::NONE);
}

}  // namespace
}  // namespace ostrel
