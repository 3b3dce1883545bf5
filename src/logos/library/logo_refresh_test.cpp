#include "logos/library/logo_refresh.h"

#include "logos/library/test_logos.h"

namespace ostrel {
namespace {

struct Refresh : LogosTest {
    std::string RefreshIDs() {
        std::string answer;
        RefreshKitLogoLibraryID(
            [&](bool isOk, bool isChanged) {
                answer = std::string(isOk ? "ok" : "failed") + (isChanged ? ", changed" : "");
            },
            kit);
        Settle();
        return answer;
    }
    std::optional<bool> RefreshKitVectors() {
        std::optional<bool> answer;
        CheckAndDownloadInKitNewVectorIfHashIsOutdatedForAllPatches([&](bool isOk) { answer = isOk; }, kit);
        Settle();
        return answer;
    }
    std::shared_ptr<UniformAreaSaveData> AddKnown(const std::string& vector, const char* id) {
        const auto area = AddToKit("FRONT.png", vector);
        area->patchProcessingData->logoLibraryID = id;
        return area;
    }
};

TEST_F(Refresh, PatchesGetTheIDOfTheirFile) {
    EXPECT_EQ(RefreshIDs(), "ok");
    EXPECT_EQ(Requests("/check"), 0);

    Serve(42);
    Serve(0);
    PutInto(*kit, "WOLF.pdf", VectorOf(42));
    PutInto(*kit, "NOUGHT.pdf", VectorOf(0));
    const std::array areas{AddToKit("FRONT.png", "WOLF.pdf"), AddToKit("BACK.png", "WOLF.pdf"),
                           AddToKit("FRONT.png", "NOUGHT.pdf"), AddToKit("FRONT.png", "MISSING.pdf")};
    failing["/check"] = 500;
    EXPECT_EQ(RefreshIDs(), "failed");
    failing.clear();
    EXPECT_EQ(RefreshIDs(), "ok, changed");

    std::string ids;
    for (const auto& area : areas) ids += area->patchProcessingData->logoLibraryID.value_or("-") + " ";
    EXPECT_EQ(ids, "42 42 - - ");
    EXPECT_FALSE(engine::Contains(std::get<engine::HttpBytes>(machine.http.Requests().back().body).bytes, R"("")"));
    EXPECT_EQ(RefreshIDs(), "ok");
}

TEST_F(Refresh, AFailedDownloadLeavesASaveWithAllItsFiles) {
    Serve(42);
    Serve(43);
    auto& current = Serve(44);
    current.Hash = engine::ToUpper(current.Hash);
    const std::string replaced = PutInto(*kit, "A.pdf", "older"), kept = PutInto(*kit, "B.pdf", "older");
    PutInto(*kit, "C.pdf", VectorOf(44));
    AddKnown("A.pdf", "42")->originalVectorFileName = "wolf.pdf";
    AddKnown("B.pdf", "43");
    AddKnown("C.pdf", "44");
    kit->SerializedPatchDataOnSubmit = std::make_shared<SerializedKitPatchData>();
    auto& submitted = kit->SerializedPatchDataOnSubmit->allSerializedCSPatchData;
    submitted.emplace_back(std::make_shared<SerializedCSPatchData>())->patchInfo->vectorFileName = "A.pdf";

    failing["/vector/43"] = 200;  // but not with the logo's file
    EXPECT_EQ(RefreshKitVectors(), false);

    const auto stored = Load()->GetKitByID("K");
    EXPECT_EQ(stored->GetAllVectorFilenames(), (std::vector<std::string>{"42_vector.pdf", "B.pdf", "C.pdf"}));
    EXPECT_EQ(stored->GetAllUniforms()[0]->areas[0]->originalVectorFileName, "wolf.pdf");
    EXPECT_EQ(submitted[0]->patchInfo->vectorFileName, "42_vector.pdf");
    EXPECT_TRUE(layout.AllRelatedFilesExist(*stored, "T"));
    EXPECT_FALSE(engine::FileExists(replaced));
    EXPECT_TRUE(engine::FileExists(kept));
    EXPECT_EQ(Requests("/vector/44"), 0) << "its hash differs in case alone";
}

TEST_F(Refresh, AnOldFileThatIsAlsoAnAttachmentStays) {
    Serve(42);
    const std::string name = engine::Md5Upper("older") + ".pdf", path = PutInto(*bundle, name, "older");
    bundle->AddAttachmentToSaveData("wolf.pdf", path, "", {}, {});
    const auto patch = AddToBundle("", name);
    patch->LogoLibraryID = "42";

    bool isOk = false;
    CheckAndDownloadInCustomNewVectorIfHashIsOutdatedForAllPatches([&](bool answer) { isOk = answer; }, bundle);
    machine.Run(1);

    EXPECT_TRUE(isOk);
    EXPECT_EQ(patch->VectorFileName, "42_vector.pdf");
    EXPECT_EQ(manager->ReadFile(*bundle, patch->VectorFileName).bytes, VectorOf(42));
    EXPECT_TRUE(engine::FileExists(path));
    EXPECT_TRUE(Load()->GetCustomBundleByID("B")->RelatedFileInfoContains("42_vector.pdf"));
}

}  // namespace
}  // namespace ostrel
