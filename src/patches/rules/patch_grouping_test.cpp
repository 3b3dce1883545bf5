#include "engine/core/text/text.h"
#include "patches/rules/submitted_patches.h"
#include "patches/rules/test_kit.h"
#include "savedata/kit/patch_look.h"

namespace ostrel {
namespace {

struct KitPatches : testing::Test, TestKit {
    using Palette = Enums::PatchColorPalette;
    using Change = std::function<void(UniformAreaSaveData&, PatchInfoSavedata&)>;

    void Submit() {
        const CSPatchList patches = GroupPatches(kit);
        for (size_t i = 0; i < patches.size(); ++i) patches[i]->SetPatchID(std::to_string(i));
        kit->SetPatchInfosOnSubmit(SerializePatches(*kit, patches));
    }
    bool IsAsSubmitted(size_t index) {
        const auto patch = GroupPatches(kit).at(index);
        return IsPlacedAsSubmitted(*patch) &&
               patch->IsEqualToSerializedCSPatchData_LabEditCheck(
                   *kit->SerializedPatchDataOnSubmit->allSerializedCSPatchData.at(index));
    }
};

TEST_F(KitPatches, AreasWithTheSameProductionAreOnePatch) {
    const struct {
        const char* name;
        Type type;
        Change change;
        size_t patches;
    } cases[] = {
        {"the same", Type::logo, [](auto&, auto&) {}, 1},
        {"same bytes, other file", Type::logo, [](auto& area, auto&) { area.logoFileName = "wolf again.png"; }, 1},
        {"other logo", Type::logo, [](auto& area, auto&) { area.logoFileName = "lion.png"; }, 2},
        {"emptied", Type::logo, [](auto& area, auto& record) { area.logoFileName = "", record.SKU = "x"; }, 1},
        {"height written otherwise", Type::logo, [](auto&, auto& record) { record.heightTagliaUnica = "7.50"; }, 1},
        {"palette in sight", Type::logo, [](auto&, auto& record) { record.patchColorPalette = Palette::Madeira; }, 1},
        {"other height", Type::logo, [](auto&, auto& record) { record.heightTagliaUnica = "7"; }, 2},
        {"size of the other kind", Type::logo, [](auto&, auto& record) { record.heightJunior = "7"; }, 1},
        {"colours in other order", Type::logo, [](auto&, auto& record) { std::ranges::reverse(record.usedColors); }, 1},
        {"other colour", Type::logo, [](auto&, auto& record) { record.usedColors[1] = Color("O3"); }, 2},
        {"one colour twice", Type::logo, [](auto&, auto& r) { r.usedColors[1] = r.usedColors[0]; }, 2},
        {"other code", Type::logo, [](auto&, auto& record) { record.personalizationCodeJRTU = "B"; }, 2},
        {"no code", Type::logo, [](auto&, auto& record) { record.personalizationCodeJRTU = ""; }, 1},
        {"font of a logo", Type::logo, [](auto& area, auto&) { area.fontId = 4; }, 1},
        {"font of a name", Type::text, [](auto& area, auto&) { area.fontId = 4; }, 2},
        {"a name where a logo stood", Type::text, [](auto&, auto& record) { record.logoFilename = "lion.png"; }, 1},
        {"name and number", Type::text, [](auto& area, auto&) { area.logoType = Type::numbers; }, 2},
    };
    for (const auto& c : cases) {
        Clear();
        Put("SHIRT", "F1", c.type, Transfer())->patchProcessingData->personalizationCodeJRTU = "A";
        const Area second = Put("BAG", "F1", c.type, Transfer());
        c.change(*second, *second->patchProcessingData);
        EXPECT_EQ(GroupPatches(kit).size(), c.patches) << c.name;
    }
}

TEST_F(KitPatches, ALogoFromAVectorFileStaysOneInACopyWithNewRecords) {
    const Area front = Put("SHIRT", "F1", Type::logo);
    front->originFromVector = true;
    GroupPatches(kit).at(0)->UpdateRelatedUniformAreaVectorInfo();
    EXPECT_TRUE(front->originFromVector);
}

TEST_F(KitPatches, LogosWithoutFingerprintsStayApart) {
    kit->RelatedFileInfos.clear();
    Put("SHIRT", "F1", Type::logo);
    Put("SHIRT", "B1", Type::logo, {}, "lion.png");
    EXPECT_EQ(GroupPatches(kit).size(), 2u);
}

TEST_F(KitPatches, RecordsOfAPatchShareTheirCodesAndWhatIsSet) {
    const Area front = Put("SHIRT", "F1", Type::logo, {.personalizationCodeJRTU = "JR"});
    const Area back = Put("SHIRT", "B1", Type::logo, {.personalizationCodeSR = "SR"});
    const Area bag = Put("BAG", "F1", Type::logo);
    const auto patch = GroupPatches(kit).at(0);
    EXPECT_EQ(patch->AllUniforms().size(), 2u);
    EXPECT_EQ(bag->patchProcessingData->personalizationCodeJRTU, "JR");
    EXPECT_EQ(front->patchProcessingData->personalizationCodeSR, "SR");

    patch->SetPrice(*patch->PatchInfo(), 3, true);
    EXPECT_TRUE(HasError("more than one uniform"));
    EXPECT_EQ(patch->GetPrice(), 0);

    patch->SetDataFromPatchInfo(Transfer(), false);
    patch->UpdateRelatedUniformAreaVectorInfo();
    EXPECT_EQ(back->patchProcessingData->SKU, "PT-TR-S");
    EXPECT_EQ(back->patchProcessingData->areaName, "B1");
    EXPECT_EQ(bag->vectorFileName, "wolf.pdf");
    EXPECT_TRUE(kit->RelatedFileInfoContains("wolf.pdf"));
}

TEST_F(KitPatches, AreTakenFromTheAreasByWhoWorksOnThemNotByWhoLooks) {
    const PatchInfoSavedata& number = *Put("SHIRT", "B1", Type::numbers)->patchProcessingData;
    const PatchInfoSavedata stored = number;
    GroupPatchesAsStored(kit);
    EXPECT_TRUE(engine::json::Equal(number, stored));
    GroupPatches(kit);
    EXPECT_EQ(std::pair(number.fontID, OrEmpty(number.fontColorID)), std::pair(3, std::string("09")));
}

TEST_F(KitPatches, ACodeIsNotThatOfAnotherOutline) {
    const struct {
        const char *name, *outline, *code, *codeLater;
        size_t patches;
    } cases[] = {
        {"the same", "01", "", "A", 1},
        {"never noted", "", "", "A", 1},
        {"changed since", "02", "", "", 2},
        {"one code for both", "02", "A", "A", 1},
    };
    for (const auto& c : cases) {
        Clear();
        const Area shirt = Put("SHIRT", "B1", Type::numbers, Lettering(Processing::Number));
        const Area bag = Put("BAG", "F1", Type::numbers, Lettering(Processing::Number));
        shirt->fontOutlineId = "01";
        shirt->patchProcessingData->personalizationCodeJRTU = "A";
        bag->fontOutlineId = c.outline;
        bag->patchProcessingData->personalizationCodeJRTU = c.code;
        const CSPatchList patches = GroupPatches(kit);
        EXPECT_EQ(patches.size(), c.patches) << c.name;
        EXPECT_EQ(patches[0]->GetPlaces().size(), 3 - c.patches) << c.name;
        EXPECT_EQ(bag->patchProcessingData->personalizationCodeJRTU, c.codeLater) << c.name;
    }
}

TEST_F(KitPatches, ACodeReachesAllOfItsOutlineAndNoOtherWhateverTheirOrder) {
    struct Number {
        std::string outline, code, codeLater;
    };
    std::vector<Number> numbers{{"01", "", ""}, {"02", "", "A"}, {"02", "A", "A"}};
    for (int order = 0; order < 6; ++order) {
        Clear();
        std::vector<Area> areas;
        for (const char* product : {"SHIRT", "BAG", "OLD"}) {
            const Number& number = numbers[areas.size()];
            areas.push_back(Put(product, "F1", Type::numbers, Lettering(Processing::Number)));
            areas.back()->fontOutlineId = number.outline;
            areas.back()->patchProcessingData->personalizationCodeJRTU = number.code;
        }
        EXPECT_EQ(GroupPatches(kit).size(), 2u) << order;
        for (size_t i = 0; i < areas.size(); ++i)
            EXPECT_EQ(areas[i]->patchProcessingData->personalizationCodeJRTU, numbers[i].codeLater)
                << order << " " << i;
        std::ranges::next_permutation(numbers, {}, [](const Number& each) { return each.outline + each.code; });
    }
}

TEST_F(KitPatches, ALogoWithoutACodeBringsNoOtherTheCodeOfAThird) {
    std::vector<std::string> codes{"", "LG-1", "LG-2"};
    do {
        Clear();
        for (const char* product : {"SHIRT", "BAG", "OLD"}) Put(product, "F1", Type::logo, Transfer());
        const auto& uniforms = kit->defaultSubkit->uniforms;
        for (size_t i = 0; i < codes.size(); ++i)
            uniforms[i]->areas[0]->patchProcessingData->personalizationCodeJRTU = codes[i];
        EXPECT_EQ(GroupPatches(kit).size(), 2u);
        for (size_t i = 0; i < codes.size(); ++i)
            EXPECT_TRUE(codes[i].empty() ||
                        uniforms[i]->areas[0]->patchProcessingData->personalizationCodeJRTU == codes[i])
                << engine::Join(codes, ", ");
    } while (std::ranges::next_permutation(codes).found);
}

TEST_F(KitPatches, WhatCountsAsAChangeOfTheLaboratory) {
    const struct {
        const char* name;
        Type type;
        UserType user;
        Change change;
        bool isAsSubmitted;
    } cases[] = {
        {"a code", Type::logo, UserType::Lab, [](auto&, auto& r) { r.personalizationCodeJRTU = "A"; }, true},
        {"a logo's width", Type::logo, UserType::Lab, [](auto&, auto& r) { r.widthTagliaUnica = "1"; }, false},
        {"a name's width", Type::text, UserType::Lab, [](auto&, auto& r) { r.widthTagliaUnica = "1"; }, true},
        {"a name's height", Type::text, UserType::Lab, [](auto&, auto& r) { r.heightTagliaUnica = "1"; }, false},
        {"initials' height", Type::initials, UserType::Lab, [](auto&, auto& r) { r.heightTagliaUnica = "1"; }, true},
        {"a new colour", Type::logo, UserType::Lab, [](auto&, auto& r) { r.usedColors[0] = Color("O3"); }, false},
        {"a palette in sight", Type::logo, UserType::Lab,
         [](auto&, auto& r) { r.patchColorPalette = Palette::PantoneC; }, true},
        {"a lost colour", Type::logo, UserType::Lab, [](auto&, auto& r) { r.usedColors.pop_back(); }, true},
        {"… for the shop", Type::logo, UserType::Store, [](auto&, auto& r) { r.usedColors.pop_back(); }, false},
        {"another area", Type::logo, UserType::Lab, [](auto& area, auto&) { area.areaName = "B1"; }, false},
        {"a logo's place", Type::logo, UserType::Lab, [](auto& area, auto&) { area.logoPosition.x = 1; }, false},
        {"a logo's size", Type::logo, UserType::Lab, [](auto& area, auto&) { area.logoScale = {2, 2, 1}; }, false},
        {"a name's, set by editors", Type::text, UserType::Lab, [](auto& a, auto&) { a.logoScale.x = 2; }, true},
        {"an outline's colour", Type::text, UserType::Lab, [](auto& area, auto&) { area.fontOutlineId = "02"; }, false},
        {"the shop's note", Type::logo, UserType::Lab, [](auto& area, auto&) { area.logoNotes = "Silver"; }, false},
    };
    for (const auto& c : cases) {
        Clear();
        user.Type = c.user;
        const Area area = Put("SHIRT", "F1", c.type, Transfer());
        area->logoScale = {3, 3, 1};
        area->fontOutlineId = "01";
        area->logoNotes = "Gold thread";
        Submit();
        c.change(*area, *area->patchProcessingData);
        EXPECT_EQ(IsAsSubmitted(0), c.isAsSubmitted) << c.name;
    }
}

TEST_F(KitPatches, ASizeThatTheCatalogueHasWithdrawnIsNoChangeOfTheLaboratory) {
    for (const char* product : {"SHIRT", "BAG"}) {  // the bag takes no single front logo any more
        Clear();
        const Area area = Put(product, "F1", Type::logo, Transfer());
        area->patchProcessingData->dimension = Dimension::LogoUnicoFronte;
        Submit();
        area->patchProcessingData->dimension = Dimension::None;
        EXPECT_EQ(IsAsSubmitted(0), product == std::string("BAG"));
        area->patchProcessingData->SKU = "PT-TR-L";
        EXPECT_FALSE(IsAsSubmitted(0));
    }
}

TEST_F(KitPatches, AResetSendsEachAreaBackToItsOwnPatch) {
    const Area front = Put("SHIRT", "F1", Type::logo, Transfer());
    const Area back = Put("SHIRT", "B1", Type::logo, Transfer());
    back->patchProcessingData->widthTagliaUnica = "20";
    Submit();
    const Area added = Put("BAG", "F1", Type::logo, Transfer());
    for (const Area& area : {front, back, added}) area->patchProcessingData->widthTagliaUnica = "5";

    ASSERT_TRUE(ResetSinglePatchToOriginal(*GroupPatches(kit).at(0)));
    EXPECT_TRUE(IsAsSubmitted(0));
    EXPECT_TRUE(IsAsSubmitted(1));
    EXPECT_EQ(added->patchProcessingData->widthTagliaUnica, "5");  // it was never submitted
    EXPECT_FALSE(ResetSinglePatchToOriginal(*GroupPatches(kit).at(2)));
}

TEST_F(KitPatches, AResetAlsoTakesBackWhatWasPutIntoAnArea) {
    const Area number = Put("SHIRT", "B1", Type::numbers, Lettering(Processing::Number));
    std::string& picture = kit->GetUniformByID("SHIRT")->MD5FigurinoFront;
    picture = "SHOWN";
    number->patchProcessingData->personalizationCodeJRTU = "LG-1";
    Submit();
    const Change changes[] = {[](auto& area, auto&) { area.fontId = 5, area.fontColorId = "01"; },
                              [](auto& area, auto&) { area.logoType = Type::logo, area.logoFileName = "lion.png"; }};
    for (const Change& change : changes) {
        change(*number, *number->patchProcessingData);
        number->patchProcessingData->personalizationCodeJRTU = "";
        ASSERT_FALSE(IsAsSubmitted(0));
        ASSERT_TRUE(ResetSinglePatchToOriginal(*GroupPatches(kit).at(0)));
        EXPECT_TRUE(IsAsSubmitted(0)) << &change - changes;
        EXPECT_EQ(number->patchProcessingData->personalizationCodeJRTU, "LG-1") << "it was made for that look";
        EXPECT_EQ(std::exchange(picture, "SHOWN"), "") << "the picture shows what was there";
    }
    number->patchProcessingData->heightTagliaUnica = "5";
    ASSERT_TRUE(ResetSinglePatchToOriginal(*GroupPatches(kit).at(0)));
    EXPECT_EQ(picture, "SHOWN");
}

TEST_F(KitPatches, AResetBringsBackWhatWasRemovedAndTakesAwayWhatWasAdded) {
    for (const bool isFromEarlierVersion : {false, true}) {
        Clear();
        const Area front = Put("SHIRT", "F1", Type::logo, Transfer());
        front->logoPosition = {1, 2, 10};
        front->logoScale = {3, 3, 1};
        front->logoNotes = "Gold thread";
        Submit();
        if (isFromEarlierVersion) kit->SerializedPatchDataOnSubmit->products.clear();
        front->logoFileName = front->logoNotes = "";
        front->logoPosition = {0, 0, 0};
        front->logoScale = {1, 1, 1};
        front->patchProcessingData = std::make_shared<PatchInfoSavedata>();
        Put("SHIRT", "B1", Type::numbers, Lettering(Processing::Number));
        const Area hidden = Put("SHIRT", "BE0", Type::numbers, Lettering(Processing::Number));
        hidden->areaType = AreaType::FreeAreaLab;
        ResetAllPatchesToOriginal(*kit);
        EXPECT_EQ(GroupPatches(kit).size(), 1u);
        EXPECT_EQ(kit->GetUniformByID("SHIRT")->GetAreaByName("BE0"), hidden);
        EXPECT_TRUE(IsAsSubmitted(0));
        EXPECT_EQ(front->logoNotes, isFromEarlierVersion ? "" : "Gold thread");
        EXPECT_EQ(front->logoPosition.x, isFromEarlierVersion ? 0 : 1);
        EXPECT_EQ(front->logoScale.x, isFromEarlierVersion ? 0 : 3) << "nothing tells where it stood";
    }
}

TEST_F(KitPatches, AResetShowsAgainWhatStoodOnFreeAreas) {
    for (const bool isAlsoOnTheChest : {false, true}) {
        Clear();
        if (isAlsoOnTheChest) Put("SHIRT", "F1", Type::logo, Transfer());
        Put("SHIRT", "FE0", Type::logo, Transfer())->areaType = AreaType::FreeAreaLab;
        kit->SetFreeCustomizationLabEnabled(true);
        Submit();
        SavedataUniform& shirt = *kit->GetUniformByID("SHIRT");
        for (const bool isForbidden : {true, false}) {
            isForbidden ? kit->SetFreeCustomizationLabEnabled(false) : void(shirt.areas.pop_back());
            ASSERT_EQ(GroupPatches(kit).size(), isAlsoOnTheChest);
            shirt.MD5FigurinoFront = "WITHOUT IT";
            ResetAllPatchesToOriginal(*kit);
            EXPECT_TRUE(IsAsSubmitted(0)) << isAlsoOnTheChest;
            EXPECT_EQ(shirt.GetAreaByName("FE0")->areaType, AreaType::FreeAreaLab) << "or no picture shows it";
            EXPECT_EQ(shirt.MD5FigurinoFront, "");
        }
    }
}

TEST_F(KitPatches, AnotherColourOfAProductIsAChangeAndASuccessorIsNone) {
    struct : ISkuUpdates {
        std::string GetUpdatedUniformSKU(const std::string& sku) override { return sku == "SHIRT" ? "SHIRT 2" : sku; }
    } updates;
    Put("SHIRT", "F1", Type::logo, Transfer());
    Submit();
    SavedataUniform& shirt = *kit->GetUniformByID("SHIRT");
    shirt.SKU = "SHIRT 2";
    EXPECT_TRUE(HasSubmittedSKUs(*kit));
    ResetAllPatchesToOriginal(*kit);
    EXPECT_EQ(shirt.LongSkuName, "SHIRT") << "nothing was looked up";

    shirt.SKU = "RED SHIRT";
    shirt.MD5FigurinoFront = "SHOWN";
    EXPECT_FALSE(HasSubmittedSKUs(*kit));
    ResetAllPatchesToOriginal(*kit);
    EXPECT_EQ(shirt.SKU, "SHIRT 2");
    EXPECT_EQ(shirt.MD5FigurinoFront, "");
    EXPECT_TRUE(HasSubmittedSKUs(*kit));
}

TEST_F(KitPatches, TheSubmittedVectorFileStaysWhileAResetMayNeedIt) {
    const Area area = Put("SHIRT", "F1", Type::logo, Transfer());
    Submit();
    kit->UpdateRelatedFileInfos(false);
    area->patchProcessingData->vectorFileName = "redrawn.pdf";
    for (const WorkflowStatus status : {WorkflowStatus::REVIEW, WorkflowStatus::LAB_APPROVED}) {
        kit->WFStatus = status;
        kit->UpdateRelatedFileInfos(false);
        EXPECT_EQ(kit->RelatedFileInfoContains("wolf.pdf"), status == WorkflowStatus::REVIEW);
    }
}

TEST_F(KitPatches, AnAreaThatIsGoneComesBackOnce) {
    Put("SHIRT", "B1", Type::numbers, Lettering(Processing::Number));
    Submit();
    auto& areas = kit->GetUniformByID("SHIRT")->areas;
    areas.clear();
    for (int i = 0; i < 2; ++i) ResetAllPatchesToOriginal(*kit);
    EXPECT_EQ(areas.size(), 1u);
    EXPECT_TRUE(IsAsSubmitted(0));
}

}  // namespace
}  // namespace ostrel
