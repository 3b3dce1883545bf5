#include "customflow/rules/product_extras.h"

#include <gtest/gtest.h>

#include "customflow/rules/requirements.h"
#include "customflow/rules/rights.h"
#include "customflow/rules/suggested_sizes.h"
#include "customflow/rules/test_bundles.h"
#include "engine/core/records/json.h"
#include "savedata/custom/patch_extras.h"

namespace ostrel {
namespace {

struct ExtrasTest : testing::Test {
    using Tier = CustomProductOrderQuantity;
    const OstrelCustomExtraInfoDescriptor extras{"P",
                                                 {{manicheLungheRuleID, true, Tier::NONE},
                                                  {"AM-0757", true, Tier::TIER2},
                                                  {"AM-0669", true, Tier::NONE},
                                                  {"AM-0758", true, Tier::NONE},
                                                  {"AM-0671", true, Tier::NONE},
                                                  {"AM-0001", false, Tier::NONE}}};
    SavedataCustomBundle bundle;
    CustomProductInfo& shirt = AddProduct(bundle, CustomProductType::SHIRT, {NumberPatch()});

    static std::string Text(const std::vector<ExtraChoice>& choices) {
        std::string text;
        for (const ExtraChoice& c : choices) text += c.ruleID.substr(3) + (c.lacksPatch ? "x " : c.isOn ? "+ " : "- ");
        return text;
    }
};

TEST_F(ExtrasTest, TheQuantityAndThePatchesDecideWhatIsOffered) {
    EXPECT_EQ(Text(ListExtras(extras, shirt, Tier::NONE)), "0669- 0758+ 0671x ");
    EXPECT_EQ(Text(ListExtras(extras, shirt, Tier::TIER1)), "0669- 0758+ 0671x ");
    EXPECT_EQ(Text(ListExtras(extras, shirt, Tier::TIER3)), "0757- 0669- 0758+ 0671x ");
}

TEST_F(ExtrasTest, WhatWasJustChosenWinsOverWhatIsStoredAndThatOverTheDefault) {
    WriteExtras(shirt, {{"AM-0758", false}, {"AM-0669", true}, {"AM-0671", true}});
    auto choices = ListExtras(extras, shirt, Tier::TIER1);
    EXPECT_EQ(Text(choices), "0669+ 0758- 0671x ");
    SwitchExtra(choices, 0, false);
    EXPECT_EQ(Text(ListExtras(extras, shirt, Tier::TIER2, choices)), "0757- 0669- 0758- 0671x ");
}

TEST_F(ExtrasTest, ANameOrNumberIsOrderedWhereTheProductCarriesOne) {
    const auto stored = [this] {
        std::string text;
        for (const auto& extra : shirt.ExtraInfo) text += extra->Code.substr(3) + (extra->IsEnabled ? "+ " : "- ");
        return text;
    };
    FollowPatchesInExtras(shirt, &extras);
    EXPECT_EQ(stored(), "0758+ ") << "nobody has opened the dialog";
    WriteExtras(shirt, ListExtras(extras, shirt, Tier::TIER1));
    CustomPatchInfo name = NumberPatch();
    name.TextPatchType = Enums::PatchTextTypeEnum::Name;
    shirt.AddLogoInfo(name.Clone());
    FollowPatchesInExtras(shirt, &extras);
    EXPECT_EQ(stored(), "0669- 0758+ 0671+ ") << "the name came after the dialog";

    auto choices = ListExtras(extras, shirt, Tier::TIER1);
    SwitchExtra(choices, 2, false);
    WriteExtras(shirt, choices);
    shirt.LogoInfos.erase(shirt.LogoInfos.begin());
    FollowPatchesInExtras(shirt, &extras);
    EXPECT_EQ(stored(), "0669- 0671- ") << "the number is gone; the name was taken off";
}

TEST_F(ExtrasTest, OneExtraTakesAnotherAlongButNotTheOtherWayRound) {
    auto choices = ListExtras(extras, shirt, Tier::TIER2);
    SwitchExtra(choices, 0, true);
    EXPECT_EQ(Text(choices), "0757+ 0669+ 0758+ 0671x ");
    SwitchExtra(choices, 1, false);
    EXPECT_EQ(Text(choices), "0757+ 0669- 0758+ 0671x ");
}

// The table changes under an order, wherever that stands, and everybody opens it.
TEST_F(ExtrasTest, WhatWasOrderedStaysThoughItIsMadeNoLonger) {
    WriteExtras(shirt, {{"AM-0757", true}, {"AM-0669", true}, {"AM-0758", true}});
    shirt.ProductQuantity = Tier::TIER2;
    shirt.SleeveType = CustomProductSleeveType::LONG_SLEEVE;
    const std::string ordered = engine::json::Write(shirt);
    ProductExtras today, unknown;
    today.Add({"P", {"P", {{manicheLungheRuleID, false}, {"AM-0757", false}, {"AM-0669", true, Tier::TIER3}}}, {}});
    for (const ProductExtras* extras : {&today, &unknown})
        for (const auto status : engine::AllMembers<WorkflowStatus>())
            for (const auto role : engine::AllMembers<OstrelUserData::UserType>()) {
                SettleOrderData({role, status, false}, shirt, "P", *extras);
                EXPECT_EQ(engine::json::Write(shirt), ordered) << engine::MemberName(status);
                EXPECT_EQ(NameWithdrawnChoices(shirt, "P", *extras).size(), extras == &today ? 4u : 0u);
            }
    EXPECT_FALSE(CheckRequirements_DRAFT_TO_WAITING_REVIEW(bundle, today)) << "the shop must choose again";
    EXPECT_TRUE(CheckRequirements_NEEDINFO_TO_WAITING_REVIEW(bundle, today)) << "what was sent goes on";

    auto choices = ListExtras(*today.GetCustomProductExtraInfoAvailabilityByProductID("P"), shirt, Tier::TIER2);
    EXPECT_EQ(Text(choices), "0757+ 0669+ 0758+ ");
    WriteExtras(shirt, choices);
    EXPECT_EQ(engine::json::Write(shirt), ordered);
    for (size_t i = 0; i < choices.size(); ++i) SwitchExtra(choices, i, false);
    WriteExtras(shirt, choices);
    shirt.SleeveType = CustomProductSleeveType::SHORT_SLEEVE;
    EXPECT_TRUE(CheckRequirements_DRAFT_TO_WAITING_REVIEW(bundle, today));
}

TEST_F(ExtrasTest, ADraftForgetsAChoiceThatMeansNothing) {
    shirt.SleeveType = CustomProductSleeveType::SHORT_SLEEVE;
    ProductExtras extras;
    extras.Add({"P", {"P", {}}, {}});
    SettleOrderData({OstrelUserData::UserType::Store, WorkflowStatus::NEED_INFO, false}, shirt, "P", extras);
    EXPECT_EQ(shirt.SleeveType, CustomProductSleeveType::SHORT_SLEEVE);
    SettleOrderData({OstrelUserData::UserType::Store, WorkflowStatus::DEFAULT, false}, shirt, "P", extras);
    EXPECT_EQ(shirt.SleeveType, CustomProductSleeveType::NONE);
}

TEST(SuggestedSizes, ASportWithoutAnEntryGetsTheGeneralOne) {
    const auto heights = [](CustomProductType product, OstrelSport sport) {
        const auto* sizes = CFSuggestedDimensionSO::Self().GetSuggestedPatchSize(
            Enums::PatchTypeEnum::numbers, GetLogoPositionFromAreaName("BackNumber"), product, sport);
        return sizes ? sizes->suggestedSizes : std::vector<float>();
    };
    EXPECT_EQ(heights(CustomProductType::SHIRT, OstrelSport::RUGBY), (std::vector<float>{10, 22, 25}));
    EXPECT_EQ(heights(CustomProductType::SHIRT, OstrelSport::BASKETBALL), (std::vector<float>{10, 20, 25}));
    EXPECT_TRUE(heights(CustomProductType::SOCKS, OstrelSport::RUGBY).empty());
}

}  // namespace
}  // namespace ostrel
