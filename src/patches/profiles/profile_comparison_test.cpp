#include "patches/profiles/patch_compatibility_manager.h"
#include "patches/rules/test_kit.h"

namespace ostrel {
namespace {

struct Profiles : testing::Test, TestKit {
    using Palette = Enums::PatchColorPalette;
    PatchProfile profile{.type = PatchProfile::kOfKit,
                         .applicationType = Application::StampaACaldo,
                         .processingType = Processing::Transfer,
                         .dimension = Dimension::Small,
                         .colors = {Color("O2"), Color("O1")},
                         .size = Size::TagliaUnica,
                         .width = "8",
                         .height = "7.5"};
};

TEST_F(Profiles, WhenAKitsPatchMatches) {
    const struct {
        const char* name;
        std::function<void(PatchInfoSavedata&, PatchProfile&)> change;
        bool matches, matchesWithoutCodes;
    } cases[] = {
        {"comma and point, colours in any order", [](auto&, auto&) {}, true, true},
        {"the same size written otherwise", [](auto& r, auto&) { r.widthTagliaUnica = "8.0"; }, true, true},
        {"another code", [](auto&, auto& p) { p.code = "LG-1"; }, false, true},
        {"a colour twice", [](auto& r, auto&) { r.usedColors.push_back(Color("O1")); }, false, false},
        {"another palette in sight", [](auto&, auto& p) { p.colorPalette = Palette::PantoneC; }, true, true},
        {"the vector file's colours", [](auto&, auto& p) { p.colorPalette = Palette::UseVectorFileColors; }, false,
         false},
        {"of the custom flow", [](auto&, auto& p) { p.type = PatchProfile::kOfCustomFlow; }, false, false},
        {"no kind of size, another code", [](auto& r, auto& p) { r.size = p.size = Size::None, p.code = "A"; }, false,
         true},
        {"another senior height",
         [](auto& r, auto& p) { r.size = p.size = Size::JuniorAndSenior, p.heightSenior = "9"; }, false, false},
    };
    for (const auto& c : cases) {
        PatchInfoSavedata record = Transfer();
        PatchProfile other = profile;
        c.change(record, other);
        EXPECT_EQ(CompareLocalPatchWithLogoLibraryPatch(record, other, false), c.matches) << c.name;
        EXPECT_EQ(CompareLocalPatchWithLogoLibraryPatch(record, other, true), c.matchesWithoutCodes) << c.name;
    }
}

TEST_F(Profiles, ACustomsPatchMatchesBySizeAndColours) {
    CustomPatchInfo patch;
    patch.LogoWidth = 7.96f;
    patch.LogoHeight = 7.46f;
    EXPECT_FALSE(CompareLocalPatchWithLogoLibraryPatch(patch, profile, true));
    profile.type = PatchProfile::kOfCustomFlow;
    profile.width = "8,00";
    EXPECT_TRUE(CompareLocalPatchWithLogoLibraryPatch(patch, profile, true));
    EXPECT_FALSE(CompareLocalPatchWithLogoLibraryPatch(patch, profile, false));
    for (const auto& color : profile.colors) patch.AddColor(CFColorScrollerData(color));
    EXPECT_TRUE(CompareLocalPatchWithLogoLibraryPatch(patch, profile, false));
    profile.width = "wide";
    EXPECT_FALSE(CompareLocalPatchWithLogoLibraryPatch(patch, profile, true));
    EXPECT_TRUE(HasError("Error during float parse of: wide"));
}

TEST_F(Profiles, OnHowManyAreasAPatchFits) {
    Put("SHIRT", "F1", Type::logo);
    Put("SHIRT", "B1", Type::logo);
    Put("BAG", "F1", Type::logo);
    Put("OLD", "F1", Type::logo);
    Put("OLD", "FreeArea1", Type::logo)->areaType = AreaType::FreeAreaLab;
    kit->SetFreeCustomizationLabEnabled(true);
    const auto places = GroupPatches(kit).at(0)->GetPlaces();
    const struct {
        std::function<void(PatchInfoSavedata&)> change;
        const char* areas;
    } cases[] = {
        {[](auto&) {}, "4/5"},
        {[](auto& r) { r.widthTagliaUnica = "10"; }, "3/5"},
        {[](auto& r) { r.heightTagliaUnica = "25.5"; }, "2/5"},
        {[](auto& r) { r.heightTagliaUnica = "-1"; }, "1/5"},
        {[](auto& r) { r.size = Size::JuniorAndSenior, r.heightSenior = "9,5"; }, "3/5"},
        {[](auto& r) { r.dimension = Dimension::LogoUnicoFronte; }, "2/5"},
        {[](auto& r) { r.usedColors.resize(5); }, "0/5"},
        {[](auto& r) { r.usedColors.resize(5), r.patchApplicationType = Application::None; }, "4/5"},
    };
    for (const auto& c : cases) {
        PatchInfoSavedata record = Transfer();
        c.change(record);
        EXPECT_EQ(PatchCompatibilityManager::CountCompatible(record, places, Workflow::FORNITURA).ToText(), c.areas)
            << &c - cases;
    }
    EXPECT_TRUE(HasError("No areas found for SKU: \"OLD\" - Product may be obsolete"));
    EXPECT_EQ(PatchCompatibilityManager::CountCompatible(profile, places, Workflow::CSLAB).ToText(), "4/5");
    profile.applicationType = Application::None;
    EXPECT_EQ(PatchCompatibilityManager::CountCompatible(profile, places, Workflow::CSLAB).ToText(), "0/5");
}

}  // namespace
}  // namespace ostrel
