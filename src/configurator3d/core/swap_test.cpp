#include "configurator3d/core/configurator_test.h"
#include "engine/core/records/json.h"

namespace ostrel {
namespace {

struct Swapping : ConfiguratorTest {
    int swaps = 0;
    std::vector<bool> loading;
    engine::Subscription onSwap, onLoading;

    Swapping() {
        onSwap = configurator->OnProductSwiped.Subscribe([this](Type) { ++swaps; });
        onLoading = configurator->OnLoadingEvent.Subscribe([this](bool isLoading) { loading.push_back(isLoading); });
    }
    std::string Text() const { return engine::json::Write(Record()); }
};

TEST_F(Swapping, ColoursOfTheSessionGoAlong) {
    ASSERT_TRUE(Open("S1"));
    configurator->ApplyAreaColoreColor("Body", "02");
    configurator->ChangeProduct(true);
    Wait();
    EXPECT_EQ(swaps, 1);
    EXPECT_THAT(loading, testing::ElementsAre(true, false));
    EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S2");
    EXPECT_EQ(ColorOf("Body"), "02");
    EXPECT_EQ(ColorOf("Collar"), "01") << "the product's own";
    EXPECT_EQ(Shown("Body"), Colour("02"));
    EXPECT_EQ(configurator->customRootPosition->Find("Alfa"), nullptr);
    EXPECT_FALSE(bundles->LoadedBundleContainsURL(UrlOf("S1")));
}

TEST_F(Swapping, AModelThatCannotBeLoadedBringsTheFormerOneBack) {
    pages.erase("beta");
    ASSERT_TRUE(Open("S1"));
    configurator->ApplyAreaColoreColor("Body", "02");
    AddLogo("Front", "LOGO.png");
    const std::string before = Text();
    configurator->ChangeProduct(true);
    Wait();
    EXPECT_EQ(swaps, 0);
    EXPECT_THAT(loading, testing::ElementsAre(true, false));
    EXPECT_TRUE(HasError("could not be replaced"));
    EXPECT_EQ(Text(), before);
    EXPECT_EQ(Shown("Body"), Colour("02"));
}

TEST_F(Swapping, AnAddedProductThatCannotBeLoadedLeavesNoTrace) {
    pages.erase("gamma");
    ASSERT_TRUE(Open("S1"));
    const std::string before = Text();
    EXPECT_FALSE(AddProduct("H1"));
    EXPECT_EQ(Text(), before);
    EXPECT_EQ(configurator->GetCurrentVisualizedProductType(), Type::SHIRT);
}

// The new product has another pattern, takes only brand colours, and has no "STRIPE".
TEST_F(Swapping, AllConflictsAreRepairedTogether) {
    CustomMetadata& successor = *range->customProducts[1]->metadata;
    successor.cartamodelloSizeMM = {2000, 2000};
    successor.designLimit = DesignRules::ONLYFIXED;
    successor.Templates.pop_back();
    AddTemplate(successor, "CHEVRON", Enums::TemplateCategory::FOOTBALL);
    successor.AreePatch[0]->SizeMM = {50, 50};
    successor.AreePatch[0]->Size = {0.025f, 0.025f};

    ASSERT_TRUE(Open("S1"));
    const std::string pantone = ColorManager::Self()->GetColorListFromPantoneCFPalette()[0].pantoneId;
    configurator->ApplyTemplate("STRIPE");
    configurator->ApplyTemplateColor(0, pantone);
    configurator->ApplyAreaColoreColor("Body", pantone);
    const auto orderData = Record().CustomFlowInfo->GetProductInfo(Type::SHIRT);
    EXPECT_EQ(orderData->GetDesignInfo(), OpenDesignInfo::OpenDesign);
    const auto logo = AddLogo("Front", "LOGO.png", {10, 5});
    Wait();

    configurator->ChangeProduct(true);
    Answer(true);
    EXPECT_TRUE(texts.Has("WARNING_PANTONE_PALETTE_QUICKCHANGE") && texts.Has("WARNING_TEMPLATE_QUICKCHANGE"));
    EXPECT_EQ(swaps, 1);
    EXPECT_EQ(Record().GetTemplateID(Type::SHIRT), "CHEVRON");
    EXPECT_EQ(Record().GetTemplateColorID(Type::SHIRT, 0), "02");
    EXPECT_EQ(ColorOf("Body"), "01");
    EXPECT_EQ(orderData->GetDesignInfo(), OpenDesignInfo::FixedDesign);
    EXPECT_EQ(orderData->GetCartamodelloSizeMM(), glm::vec2(2000));
    EXPECT_EQ(logo->GetSizeCM(), glm::vec2(5, 2.5f));
}

TEST_F(Swapping, ASqueezedNameTakesTheRoomOfAWiderProduct) {
    CustomMetadata_AreaPatch& back = *range->customProducts[1]->metadata->AreePatch[1];
    back.PatchType = Enums::PatchTypeEnum::text;
    back.SizeMM = {900, 100};
    back.Size = {0.9f, 0.1f};
    ASSERT_TRUE(Open("S1"));
    ASSERT_TRUE(logos->GenerateTextPatch(*Find("S1"), *Find("S1")->AreePatch[1], {}, Enums::PatchTextTypeEnum::Name,
                                         "PLAYER", {}));
    const auto name = Record().GetAllPatchTexts(Type::SHIRT)[0];
    EXPECT_EQ(name->GetSizeCM(), glm::vec2(10, 10));
    configurator->ChangeProduct(true);
    Wait();
    EXPECT_GT(name->GetLogoWidthCM(), 30);
    EXPECT_EQ(name->GetLogoHeightCM(), 10);
}

TEST_F(Swapping, ANameGetsAFontOfTheNewProduct) {
    CustomMetadata_AreaPatch& back = *range->customProducts[1]->metadata->AreePatch[1];
    back.PatchType = Enums::PatchTypeEnum::text;
    back.AvailableFonts = {OstrelFontType::BARCA, OstrelFontType::LIBEL};
    ASSERT_TRUE(Open("S1"));
    ASSERT_TRUE(logos->GenerateTextPatch(*Find("S1"), *Find("S1")->AreePatch[1], {}, Enums::PatchTextTypeEnum::Name,
                                         "PLAYER", {OstrelFontType::ATHLETIC, "09", true, "02"}));
    const auto name = Record().GetAllPatchTexts(Type::SHIRT)[0];
    configurator->ChangeProduct(true);
    Answer(false);
    EXPECT_TRUE(texts.Has("CUSTOMOUTDATETYPE_200"));
    EXPECT_EQ(name->FontID, OstrelFontType::ATHLETIC);
    configurator->ChangeProduct(true);
    Answer(true);
    EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S2");
    EXPECT_EQ(name->FontID, OstrelFontType::BARCA);
    EXPECT_FALSE(name->HasOutline);
}

TEST_F(Swapping, ANameGoesWhereTheNewProductTakesANumber) {
    range->customProducts[1]->metadata->AreePatch[1]->PatchType = Enums::PatchTypeEnum::numbers;
    ASSERT_TRUE(Open("S1"));
    ASSERT_TRUE(logos->GenerateTextPatch(*Find("S1"), *Find("S1")->AreePatch[1], {}, Enums::PatchTextTypeEnum::Name,
                                         "PLAYER", {}));
    for (const bool goesOn : {false, true}) {
        configurator->ChangeProduct(true);
        Answer(goesOn);
        EXPECT_TRUE(texts.Has("WARNING_PATCHAREAS_QUICKCHANGE"));
        EXPECT_EQ(Record().GetAllPatchTexts(Type::SHIRT).empty(), goesOn);
    }
}

TEST_F(Swapping, WhatHasNoTemplatesHasNoneToLose) {
    for (const int i : {0, 1}) {
        range->customProducts[static_cast<size_t>(i)]->metadata->Templates.clear();
        range->customProducts[static_cast<size_t>(i)]->metadata->defaultTemplateID.clear();
    }
    ASSERT_TRUE(Open("S1"));
    configurator->ChangeProduct(true);
    Wait();
    EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S2");
}

TEST_F(Swapping, AProductThatTakesFewerLogosIsRefused) {
    ASSERT_TRUE(Open("S1"));
    AddLogo("Front", "LOGO.png");
    std::string refused;
    const auto listening = configurator->OnLogoLimitExceeded.Subscribe(
        [&](const CustomMetadata& product) { refused = product.productID; });
    for (const auto& [limit, shown] : {std::pair(0, "S1"), std::pair(1, "S2")}) {
        range->customProducts[1]->metadata->maxLogos = limit;
        configurator->ChangeProduct(true);
        Wait();
        EXPECT_EQ(Record().GetProductID(Type::SHIRT), shown) << limit;
        EXPECT_EQ(std::exchange(refused, {}), limit == 0 ? "S2" : "");
    }
}

TEST_F(Swapping, ARememberedColourGoesOnlyWhereThePaletteAllowsIt) {
    range->customProducts[1]->metadata->AreeColore[0]->ColorPaletteID = "01";
    ASSERT_TRUE(Open("S1"));
    const std::string pantone = ColorManager::Self()->GetColorListFromPantoneCFPalette()[0].pantoneId;
    for (const std::string& color : {pantone, std::string("05")}) {  // the brand has "05", this palette has not
        configurator->ApplyAreaColoreColor("Body", color);
        configurator->ChangeProduct(true);
        Answer(true);
        EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S2");
        EXPECT_EQ(ColorOf("Body"), "01");
        configurator->ChangeProduct(false);
        Wait();
        EXPECT_EQ(ColorOf("Body"), color);
    }
}

// "STRIPE" brings a hero of its own to the first product, and is the usual template of the second.
TEST_F(Swapping, HeroesGoAlongUnderTheNamesOfTheNewProduct) {
    const auto hero = [](const char* name) {
        return std::make_shared<CustomMetadata_Hero>(CustomMetadata_Hero{.Name = name, .DefaultColorID = "01"});
    };
    CustomMetadata &first = *range->customProducts[0]->metadata, &second = *range->customProducts[1]->metadata;
    first.DefaultHeroesData = second.DefaultHeroesData = {hero("HERO_DEFAULT_bar")};
    first.Templates.back()->HeroOverrides = {hero("HERO_STRIPE_bar")};
    second.defaultTemplateID = "STRIPE";
    ASSERT_TRUE(Open("S1"));
    configurator->ApplyTemplate("STRIPE");
    configurator->SetHeroColor("HERO_STRIPE_bar", "02");
    for (const char* name : {"HERO_DEFAULT_bar", "HERO_STRIPE_bar"}) {
        configurator->ChangeProduct(true);
        Wait();
        ASSERT_EQ(logos->Heroes(Type::SHIRT).size(), 1u);
        EXPECT_EQ(logos->Heroes(Type::SHIRT)[0].heroName, name);
        EXPECT_EQ(logos->Heroes(Type::SHIRT)[0].color, Colour("02"));
    }
    second.DefaultHeroesData[0]->ColorPaletteID = "01";  // has no "05"
    configurator->SetHeroColor("HERO_STRIPE_bar", "05");
    configurator->ChangeProduct(true);
    Answer(true);
    EXPECT_EQ(Record().GetHeroColor(Type::SHIRT, "HERO_DEFAULT_bar"), "01");
}

// Each product has a yoke from the start, and "STRIPE" a hem of its own.
TEST_F(Swapping, ALookAtAnotherProductOrTemplateLeavesHeroesAsTheyWere) {
    const auto hero = [](const char* name, CustomMetadata_Hero::HeroGroup group) {
        return std::make_shared<CustomMetadata_Hero>(CustomMetadata_Hero{.Name = name,
                                                                         .DefaultColorID = "09",
                                                                         .ColorPaletteID = "05",
                                                                         .DefaultActive = true,
                                                                         .Togglable = true,
                                                                         .Group = group});
    };
    for (const int i : {0, 1}) {
        CustomMetadata& product = *range->customProducts[static_cast<size_t>(i)]->metadata;
        product.DefaultHeroesData = {hero("HERO_DEFAULT_yoke", CustomMetadata_Hero::HeroGroup::BACK)};
        product.Templates.back()->HeroOverrides = {hero("HERO_STRIPE_hem", CustomMetadata_Hero::HeroGroup::SIDES)};
        product.Templates.back()->HeroOverrides[0]->DefaultActive = false;
    }
    range->customProducts[1]->metadata->designLimit = DesignRules::ONLYFIXED;
    const std::string pantone = ColorManager::Self()->GetColorListFromPantoneCFPalette()[0].pantoneId;
    const auto shown = [this] {
        std::string text;
        for (const LogManHero& each : logos->Heroes(Type::SHIRT))
            if (each.color.a > 0) text += each.heroName + " ";
        for (const auto& each : Record().GetAllHeroesData(Type::SHIRT))
            text += each->GetHeroName() + " " + each->GetColor() + " ";
        return text;
    };
    ASSERT_TRUE(Open("S1"));
    configurator->ShowHero(Type::SHIRT, "HERO_DEFAULT_yoke", false);
    configurator->ApplyTemplate("STRIPE");
    EXPECT_EQ(shown(), "HERO_STRIPE_hem HERO_STRIPE_hem 09 ") << "it shows at the first look";
    for (const std::string& color : {std::string("05"), pantone, std::string()}) {
        configurator->ShowHero(Type::SHIRT, "HERO_STRIPE_hem", !color.empty());
        if (!color.empty()) configurator->SetHeroColor("HERO_STRIPE_hem", color);
        const std::string before = shown();
        configurator->ApplyTemplate("SOLID");
        EXPECT_EQ(shown(), "");
        configurator->ApplyTemplate("STRIPE");
        EXPECT_EQ(shown(), before);
        for (const bool isNext : {true, false}) {
            configurator->ChangeProduct(isNext);
            color == pantone&& isNext ? Answer(true) : Wait();
        }
        EXPECT_EQ(Record().GetProductID(Type::SHIRT), "S1");
        EXPECT_EQ(shown(), before);
    }
    // What the user cannot switch on comes with its product.
    range->customProducts[1]->metadata->DefaultHeroesData[0]->Togglable = false;
    configurator->ChangeProduct(true);
    Wait();
    EXPECT_EQ(shown(), "HERO_DEFAULT_yoke HERO_DEFAULT_yoke 09 ");
}

TEST_F(Swapping, AClosingStoresNoHalfDoneSwapOrAddition) {
    ASSERT_TRUE(Open("S1") && SaveIntoTeam());
    const auto edited = configurator->CurrentEditingCustom();
    for (const bool isSwap : {true, false}) {
        isSwap ? configurator->ChangeProduct(true)
               : configurator->AddNewProductToCurrentEditingCustom(Find("H1"), {}, {});
        configurator->CloseConfigurator(false);
        Wait();
        const auto stored = Load()->GetCustomBundleByID("B")->Customs.back();
        EXPECT_EQ(stored->GetProductID(Type::SHIRT), "S1");
        EXPECT_FALSE(stored->HasProduct(Type::SHORTS));
        EXPECT_FALSE(texts.Has("LOADING_ERROR"));
        configurator->CompileExistingCustom(edited, {});
        Wait();
        ASSERT_TRUE(configurator->IsOpen());
    }
}

}  // namespace
}  // namespace ostrel
