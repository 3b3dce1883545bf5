#include "patches/rules/patch_articles.h"

#include "foundation/configuration/app_config.h"
#include "patches/rules/test_kit.h"

namespace ostrel {
namespace {

struct PatchArticles : testing::Test, TestKit {};

TEST_F(PatchArticles, ADraftIsOrderedUnderThoseOfToday) {
    PatchInfoSavedata former = Transfer();
    former.SKU = "PT-OLD";
    former.price = 3;
    former.quantity = 20;
    former.personalizationCodeJRTU = "PT-OLD ";  // in place of a code
    const auto crest = Put("SHIRT", "F1", Type::logo, former);
    PatchInfoSavedata today = Transfer();
    today.quantity = 20;
    today.personalizationCodeJRTU = "PT-TR-S";
    const auto same = Put("BAG", "F1", Type::logo, today);
    PatchInfoSavedata withdrawn = former;
    withdrawn.patchProcessingType = Processing::None;
    const auto open = Put("SHIRT", "B1", Type::logo, withdrawn);
    const auto hidden = Put("SHIRT", "FE0", Type::logo, former);
    hidden->areaType = AreaType::FreeAreaLab;

    EXPECT_TRUE(TakeArticlesOfToday(kit));
    const PatchInfoSavedata& patch = *crest->patchProcessingData;
    EXPECT_EQ(std::tuple(*patch.SKU, patch.price, *patch.personalizationCodeJRTU), std::tuple("PT-TR-S", 0, "PT-TR-S"));
    EXPECT_EQ(patch.quantity, 0) << "it looks like the other now, and is asked for";
    EXPECT_EQ(same->patchProcessingData->quantity, 20);
    EXPECT_EQ(open->patchProcessingData->SKU, "PT-OLD") << "nobody makes it: the shop chooses again";
    EXPECT_EQ(hidden->patchProcessingData->price, 3) << "the laboratory may allow it again";
    EXPECT_FALSE(TakeArticlesOfToday(kit));

    for (const auto& [version, article] : {std::pair{kit->savedataVersion + 1, "PT-NEW"}, {0, "PT-TR-S"}}) {
        crest->patchProcessingData->SKU = "PT-NEW";
        kit->savedataVersion = version;
        TakeArticlesOfToday(kit);
        EXPECT_EQ(*crest->patchProcessingData->SKU, article) << "who knows less changes nothing back";
    }
    EXPECT_EQ(kit->savedataVersion, AppConfig::Self().savedataVersion_kit);
}

}  // namespace
}  // namespace ostrel
