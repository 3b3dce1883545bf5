#include "logos/library/logo_refresh.h"

#include "logos/library/test_logos.h"

namespace ostrel {
namespace {

struct Refresh : LogosTest {
    bool RefreshIDs() { return IsOk(RefreshKitLogoLibraryID); }
    bool RefreshKitVectors() { return IsOk(CheckAndDownloadInKitNewVectorIfHashIsOutdatedForAllPatches); }
    template <class Step>
    bool IsOk(Step step) {
        bool isOk = false;
        library->Start(step(kit, &isOk));
        Settle();
        return isOk;
    }
    std::shared_ptr<UniformAreaSaveData> AddKnown(const std::string& vector, const char* id) {
        const auto area = AddToKit("FRONT.png", vector);
        area->patchProcessingData->logoLibraryID = id;
        return area;
    }
};

TEST_F(Refresh, PatchesGetTheIDOfTheirFile) {
    EXPECT_TRUE(RefreshIDs());
    EXPECT_EQ(Requests("/check"), 0);

    Serve(42);
    Serve(0);
    PutInto(*kit, "WOLF.pdf", VectorOf(42));
    PutInto(*kit, "NOUGHT.pdf", VectorOf(0));
    const std::array areas{AddToKit("FRONT.png", "WOLF.pdf"), AddToKit("BACK.png", "WOLF.pdf"),
                           AddToKit("FRONT.png", "NOUGHT.pdf"), AddToKit("FRONT.png", "MISSING.pdf")};
    failing["/check"] = 500;
    EXPECT_FALSE(RefreshIDs());
    failing.clear();
    EXPECT_TRUE(RefreshIDs());

    std::string ids;
    for (const auto& area : areas) ids += area->patchProcessingData->logoLibraryID.value_or("-") + " ";
    EXPECT_EQ(ids, "42 42 - - ");
    EXPECT_EQ(*Load()->GetKitByID("K")->GetAllUniforms()[0]->areas[0]->patchProcessingData->logoLibraryID, "42");
    EXPECT_FALSE(engine::Contains(std::get<engine::HttpBytes>(machine.http.Requests().back().body).bytes, R"("")"));
    EXPECT_TRUE(RefreshIDs());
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

    failing["/vector/43"] = 503;
    EXPECT_FALSE(RefreshKitVectors());

    const auto stored = Load()->GetKitByID("K");
    EXPECT_EQ(stored->GetAllVectorFilenames(), (std::vector<std::string>{"42_vector.pdf", "B.pdf", "C.pdf"}));
    EXPECT_EQ(stored->GetAllUniforms()[0]->areas[0]->originalVectorFileName, "wolf.pdf");
    EXPECT_EQ(submitted[0]->patchInfo->vectorFileName, "42_vector.pdf");
    EXPECT_TRUE(layout.AllRelatedFilesExist(*stored, "T"));
    EXPECT_FALSE(engine::FileExists(replaced));
    EXPECT_TRUE(engine::FileExists(kept));
    EXPECT_EQ(Requests("/vector/44"), 0) << "its hash differs in case alone";

    for (const int status : {200, 404}) {  // not with the logo's file
        failing["/vector/43"] = status;
        EXPECT_TRUE(RefreshKitVectors()) << "it would never open again: " << status;
        EXPECT_TRUE(engine::FileExists(kept));
    }
}

TEST_F(Refresh, ACodeOfTheReplacedDrawingGoesUnlessTheLibraryStillHasIt) {
    using enum Enums::CSPatchWorkflow;
    auto& profile = Serve(42).Patches.emplace_back();
    profile.code = "LG-1";
    PatchInfoSavedata& patch = *AddKnown("A.pdf", "42")->patchProcessingData;
    patch.SKU = "PT-HD";
    struct Case {
        Enums::CSPatchWorkflow workflow;
        WorkflowStatus status;
        const char *code, *after;
    };
    for (const Case& c : {Case{FORNITURA, WorkflowStatus::REVIEW, "LG-2", ""},
                          {FORNITURA, WorkflowStatus::REVIEW, "LG-1", "LG-1"},
                          {FORNITURA, WorkflowStatus::REVIEW, "PT-HD", "PT-HD"},
                          {CSINDIRETTO, WorkflowStatus::DEFAULT, "LG-2", ""},
                          {CSINDIRETTO, WorkflowStatus::REVIEW, "LG-2", "LG-2"}}) {
        kit->CSPatchWorkflow = c.workflow;
        kit->WFStatus = c.status;
        patch.personalizationCodeJRTU = c.code;
        // The second time, the new file has the name of the old one.
        PutInto(*kit, *patch.vectorFileName, "older");
        EXPECT_TRUE(RefreshKitVectors());
        EXPECT_EQ(patch.vectorFileName, "42_vector.pdf");
        EXPECT_EQ(patch.personalizationCodeJRTU, c.after) << c.code;
    }
}

TEST_F(Refresh, AnOpeningThatWasCalledOffLeavesTheKitToItsNextEditor) {
    Serve(42);
    const std::string kept = PutInto(*kit, "A.pdf", "older");
    const auto area = AddKnown("A.pdf", "42");
    machine.http.HoldReplies(true);
    bool isOk = false;
    auto opening = library->Start(CheckAndDownloadInKitNewVectorIfHashIsOutdatedForAllPatches(kit, &isOk));
    Settle();
    machine.http.Release();  // the logo's record
    Settle();
    ASSERT_EQ(Requests("/vector/42"), 1);
    opening.Stop();
    machine.http.ReleaseAll();
    Settle();
    EXPECT_EQ(area->vectorFileName, "A.pdf");
    EXPECT_TRUE(engine::FileExists(kept));
}

TEST_F(Refresh, AnOldFileThatIsAlsoAnAttachmentStays) {
    Serve(42);
    const std::string name = engine::Md5Upper("older") + ".pdf", path = PutInto(*bundle, name, "older");
    bundle->AddAttachmentToSaveData("wolf.pdf", path, "", {}, {});
    const auto patch = AddToBundle("", name);
    patch->LogoLibraryID = "42";

    bool isOk = false;
    library->Start(CheckAndDownloadInCustomNewVectorIfHashIsOutdatedForAllPatches(bundle, &isOk));
    machine.Run(1);

    EXPECT_TRUE(isOk);
    EXPECT_EQ(patch->VectorFileName, "42_vector.pdf");
    EXPECT_EQ(manager->ReadFile(*bundle, patch->VectorFileName).bytes, VectorOf(42));
    EXPECT_TRUE(engine::FileExists(path));
    EXPECT_TRUE(Load()->GetCustomBundleByID("B")->RelatedFileInfoContains("42_vector.pdf"));
}

}  // namespace
}  // namespace ostrel
