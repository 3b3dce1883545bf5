#include "savedata/patch/custom_patch_info.h"

#include <gtest/gtest.h>

#include "engine/core/records/json.h"
#include "savedata/custom/custom_flow_info.h"
#include "savedata/fake_services.h"
#include "savedata/patch/patch_values.h"

namespace ostrel {
namespace {

LogoPatchInfo Logo() {
    return {"Front",
            Enums::PatchTypeEnum::logo,
            "logo.png",
            "logo.svg",
            "",
            0,
            0,
            {0.1f, -0.2f, 5},
            "",
            true,
            false,
            "old.svg",
            {ColorData{}},
            "L1",
            "",
            "",
            "",
            std::make_shared<MaskCropData>()};
}

TEST(CustomPatchInfo, SizesKeepOneDecimalHalvesAwayFromZero) {
    const std::pair<float, float> cases[] = {{7.25f, 7.3f}, {3.05f, 3.1f}, {7.404f, 7.4f}, {12.34f, 12.3f}, {0, 0}};
    for (const auto& [cm, stored] : cases) {
        const CustomPatchInfo patch(Logo(), {cm, 1}, CustomProductType::SHIRT);
        EXPECT_EQ(patch.LogoWidth, stored) << cm;
    }
    const TextPatchInfo text("Back", Enums::PatchTypeEnum::text, "", 7.26f, 4, {1, 1}, {0, 0, 0},
                             OstrelFontType::FUTURA, "09", true, "01", 2.5f, Enums::PatchTextTypeEnum::Name, "");
    const CustomPatchInfo patch(text, CustomProductType::SHIRT);
    EXPECT_EQ(patch.LogoWidth, 7.26f);
    EXPECT_EQ(patch.GetLogoWidthCM(), 7.3f);
}

TEST(CustomPatchInfo, ClonesKeepTheirIdentity) {
    const CustomPatchInfo patch(Logo(), {5, 5}, CustomProductType::SHIRT);
    EXPECT_NE(patch.ID, CustomPatchInfo(Logo(), {5, 5}, CustomProductType::SHIRT).ID);
    EXPECT_EQ(patch.OriginalVectorFileName, "logo.svg");
    const auto clone = patch.Clone();
    EXPECT_EQ(clone->ID, patch.ID);
    EXPECT_EQ(clone->maskCropData, patch.maskCropData);
    EXPECT_EQ(engine::json::Write(*clone), engine::json::Write(patch));
}

TEST(CustomPatchInfo, AnUpdateTakesWhatItsKindHas) {
    CustomPatchInfo patch(Logo(), {5, 5}, CustomProductType::SHIRT);
    const std::string id = patch.ID;
    patch.Colors.emplace_back().pantoneID = "09";
    patch.FontColorID = "01";

    CustomPatchInfo source(Logo(), {1, 4}, CustomProductType::SHORTS);
    source.AreaName = "Back";
    source.LogoWidth = 7.26f;
    patch.UpdateCustomPatchInfo(&source);
    EXPECT_EQ(patch.GetSizeCM(), glm::vec2(7.3f, 4));
    EXPECT_EQ(patch.ProductType, CustomProductType::SHORTS);
    EXPECT_EQ(patch.ID, id);
    EXPECT_EQ(patch.AreaName, "Front");
    EXPECT_EQ(patch.Colors.size(), 1u);
    EXPECT_EQ(patch.FontColorID, "01");
    EXPECT_EQ(patch.SuggestedColor.size(), 1u);

    source.LogoType = Enums::PatchTypeEnum::text;
    source.FontColorID = "07";
    patch.UpdateCustomPatchInfo(&source);
    EXPECT_EQ(patch.LogoWidth, 7.26f);
    EXPECT_EQ(patch.FontColorID, "07");
    EXPECT_TRUE(patch.SuggestedColor.empty());
    patch.UpdateCustomPatchInfo(nullptr);
    EXPECT_TRUE(FakeSaveWorld::HasError("PatchInfo to update from is null"));
}

TEST(CustomProductInfo, SizesAreNormalisedToThePaperPattern) {
    const CustomProductInfo product(CustomProductType::SHIRT, {600, 800});
    EXPECT_EQ(product.GetPatchSizeCM({0.5f, 0.25f}), glm::vec2(30, 20));
    CustomPatchInfo patch;
    patch.LogoWidth = 12.34f;
    patch.LogoHeight = 5;
    EXPECT_FLOAT_EQ(product.GetPatchSizeNormalized(patch).x, 0.205f);
    product.SetPatchSizeNormalized(patch, {0.1234f, 0.1f});
    EXPECT_EQ(patch.LogoWidth, 7.4f);
    product.SetPatchOffset(patch, {5e-8f, -1e-7f});
    EXPECT_EQ(patch.Position, glm::vec2(0, -1e-7f));
}

TEST(CustomProductInfo, NoSizeLeavesNoImpossibleNumbersInTheSave) {
    const CustomProductInfo product(CustomProductType::SHIRT, {0, 0});
    CustomPatchInfo patch;
    patch.LogoWidth = 5;
    const glm::vec2 size = product.GetPatchSizeNormalized(patch);
    patch.Position = size;
    patch.SetOriginalAspectRatio({0, 5});
    const std::string text = engine::json::Write(patch);
    EXPECT_NE(text.find(R"("Position":{"x":0,"y":0})"), std::string::npos);
    EXPECT_NE(text.find(R"("originalAspectRatio":0,)"), std::string::npos);
}

TEST(CustomFlowInfo, TheFirstEntryOfAProductCounts) {
    CustomFlowInfo order;
    for (const float width : {1.0f, 2.0f})
        order.AddProductInfo(std::make_shared<CustomProductInfo>(CustomProductType::SHIRT, glm::vec2(width, 1)));
    EXPECT_EQ(order.GetProductInfo(CustomProductType::SHIRT)->CartamodelloSizeMM.x, 1);
    order.RemoveProductInfo(CustomProductType::SHIRT);
    EXPECT_EQ(order.GetProductInfo(CustomProductType::SHIRT)->CartamodelloSizeMM.x, 2);
    EXPECT_EQ(order.GetProductInfo(CustomProductType::SOCKS), nullptr);

    const auto patch = std::make_shared<CustomPatchInfo>();
    patch->TextPatchType = Enums::PatchTextTypeEnum::Initials;
    order.ProductInfos[0]->AddLogoInfo(patch);
    EXPECT_FALSE(order.ProductInfos[0]->ContainsNameLogoInfo());
    EXPECT_FALSE(order.ProductInfos[0]->RemovePatchInfoByID("other"));
    const auto clone = order.Clone();
    EXPECT_NE(clone->ProductInfos[0]->LogoInfos[0], patch);
    EXPECT_EQ(clone->ProductInfos[0]->LogoInfos[0]->ID, patch->ID);
}

}  // namespace
}  // namespace ostrel
