#include "customflow/rules/cf_patch_data.h"

#include <gtest/gtest.h>

#include "customflow/rules/test_bundles.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

struct MergingTest : testing::Test, FakeSaveWorld {
    std::shared_ptr<SavedataCustomBundle> bundle = std::make_shared<SavedataCustomBundle>();

    MergingTest() {
        for (const auto& [name, fingerprint] :
             {std::pair{"crest.png", "B"}, {"same.png", "B"}, {"other.png", "A"}, {"new.png", ""}, {"newer.png", ""}})
            bundle->RelatedFileInfos.emplace_back(std::make_shared<RelatedFileInfo>(name))->FingerPrint = fingerprint;
    }
    CFPatchDataHolder Merge(const std::vector<CustomPatchInfo>& patches) {
        bundle->Customs.clear();
        for (const CustomPatchInfo& patch : patches) AddProduct(*bundle, CustomProductType::SHIRT, {patch});
        return CFPatchDataHolder::ForAllProducts(bundle);
    }
};

TEST_F(MergingTest, RecordsMergeWhenTheyAreTheSamePatch) {
    using Patch = CustomPatchInfo;
    struct Case {
        const char* name;
        Patch (*make)();
        void (*change)(Patch& first, Patch& second);
        bool merges;
    };
    const Case cases[] = {
        {"the same picture under another name", LogoPatch, [](Patch&, Patch& b) { b.LogoFileName = "same.png"; }, true},
        {"another picture", LogoPatch, [](Patch&, Patch& b) { b.LogoFileName = "other.png"; }, false},
        {"a missing picture", LogoPatch, [](Patch& a, Patch& b) { a.LogoFileName = b.LogoFileName = "x.png"; }, false},
        {"no fingerprints yet", LogoPatch,
         [](Patch& a, Patch& b) { a.LogoFileName = "new.png", b.LogoFileName = "newer.png"; }, false},
        {"blanks in the vector's name", LogoPatch, [](Patch&, Patch& b) { b.VectorFileName = "mylogo.ai"; }, true},
        {"another vector", LogoPatch, [](Patch&, Patch& b) { b.VectorFileName = "b.ai"; }, false},
        {"less than half a millimetre", LogoPatch, [](Patch&, Patch& b) { b.LogoWidth = 10.04f; }, true},
        {"half a millimetre", LogoPatch, [](Patch&, Patch& b) { b.LogoHeight = 5.05f; }, false},
        {"colours in another order", LogoPatch, [](Patch&, Patch& b) { std::swap(b.Colors[0], b.Colors[1]); }, true},
        {"a palette in sight", LogoPatch, [](Patch&, Patch& b) { b.ColorPalette = Enums::PatchColorPalette::PantoneC; },
         true},
        {"the first repeats a colour", LogoPatch, [](Patch& a, Patch&) { a.Colors[1] = a.Colors[0]; }, false},
        {"the second repeats a colour", LogoPatch, [](Patch&, Patch& b) { b.Colors[1] = b.Colors[0]; }, false},
        {"a blank after the notes", LogoPatch, [](Patch& a, Patch& b) { a.PatchNotes = "x", b.PatchNotes = "x "; },
         true},
        {"notes on one", LogoPatch, [](Patch& a, Patch&) { a.PatchNotes = " "; }, false},
        {"numbers of another width", NumberPatch, [](Patch&, Patch& b) { b.LogoWidth = 3; }, true},
        {"an outline on one", NumberPatch, [](Patch&, Patch& b) { b.HasOutline = true; }, false},
        {"a name and a number", NumberPatch, [](Patch&, Patch& b) { b.TextPatchType = Enums::PatchTextTypeEnum::Name; },
         false},
        {"initials", NumberPatch,
         [](Patch& a, Patch& b) { a.TextPatchType = b.TextPatchType = Enums::PatchTextTypeEnum::Initials; }, false},
    };
    for (const Case& c : cases) {
        Patch first = c.make(), second = c.make();
        c.change(first, second);
        EXPECT_EQ(Merge({first, second}).AllPatches().size(), c.merges ? 1u : 2u) << c.name;
    }
}

TEST_F(MergingTest, AWorkingCopyKeepsItsLeadRecordToItselfAndWritesToEveryPlace) {
    const auto patch = Merge({LogoPatch(), LogoPatch()}).AllPatches().at(0);
    EXPECT_EQ(patch->LogoInfo(), bundle->Customs[0]->AllPatches()[0]);
    CFPatchData copy(*patch);
    copy.LogoInfo()->LogoWidth = 1;
    copy.SetNotes("thinner lines");
    for (const auto& custom : bundle->Customs) {
        EXPECT_EQ(custom->AllPatches()[0]->LogoWidth, 10);
        EXPECT_EQ(custom->AllPatches()[0]->PatchNotes, "thinner lines");
    }
}

TEST_F(MergingTest, OneProductListsEveryRecordForItself) {
    AddProduct(*bundle, CustomProductType::SHIRT, {LogoPatch(), LogoPatch()});
    AddProduct(*bundle, CustomProductType::SHIRT, {LogoPatch()});
    EXPECT_EQ(CFPatchDataHolder::ForProduct(bundle, bundle->Customs[0], CustomProductType::SHIRT).AllPatches().size(),
              2u);
}

TEST_F(MergingTest, LogosComeFirstAndEqualPicturesTogether) {
    CustomPatchInfo other = LogoPatch(), larger = LogoPatch();
    other.LogoFileName = "other.png";
    larger.LogoFileName = "same.png";
    larger.LogoWidth = 20;
    CFPatchDataHolder holder = Merge({NumberPatch(), LogoPatch(), other, larger});
    holder.SortPatches();
    std::vector<std::string> order;
    for (const auto& patch : holder.AllPatches()) order.push_back(patch->LogoInfo()->LogoFileName);
    EXPECT_EQ(order, (std::vector<std::string>{"other.png", "crest.png", "same.png", ""}));
}

}  // namespace
}  // namespace ostrel
