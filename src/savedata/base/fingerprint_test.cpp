#include <gtest/gtest.h>

#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

class FingerprintTest : public testing::Test, public FakeSaveWorld {
protected:
    // The job of a save, run to its end.
    template <class Save>
    std::string FingerprintOf(const std::shared_ptr<Save>& save) {
        bool done = false;
        save->CalculateFingerprint([&] { done = true; });
        for (int frame = 0; !done && frame < 100; ++frame) Frames(1);
        EXPECT_TRUE(done);
        EXPECT_TRUE(cloud.running.empty());
        return save->FingerPrint;
    }
    std::shared_ptr<SavedataKit> MakeKit() {
        auto kit = std::make_shared<SavedataKit>();
        kit->ID = "kit";
        kit->Status = Enums::CloudSyncStatus::EditedLocally;
        auto uniform = std::make_shared<SavedataUniform>();
        for (const char* logo : {"a.png", "b.png", "c.png"}) {
            uniform->areas.push_back(std::make_shared<UniformAreaSaveData>());
            uniform->areas.back()->logoFileName = logo;
        }
        kit->defaultSubkit->uniforms.push_back(uniform);
        folders.files = {{"a.png", "same"}, {"b.png", "same"}, {"c.png", "other"}};
        return kit;
    }
};

TEST_F(FingerprintTest, OnlySavesEditedHereGetANewOne) {
    auto kit = MakeKit();
    kit->FingerPrint = "old";
    kit->Status = Enums::CloudSyncStatus::Synced;
    EXPECT_EQ(FingerprintOf(kit), "old");
    kit->Status = Enums::CloudSyncStatus::EditedLocally;
    EXPECT_EQ(FingerprintOf(kit).size(), 32u);
}

TEST_F(FingerprintTest, LeavesOutWhoStoredTheSaveLast) {
    auto kit = MakeKit();
    auto bundle = std::make_shared<SavedataCustomBundle>();
    auto team = std::make_shared<SavedataTeam>("team");
    for (SavedataBase* save : std::initializer_list<SavedataBase*>{kit.get(), bundle.get(), team.get()})
        save->Status = Enums::CloudSyncStatus::EditedLocally;
    const std::string before[] = {FingerprintOf(kit), FingerprintOf(bundle), FingerprintOf(team)};

    for (SavedataBase* save : std::initializer_list<SavedataBase*>{kit.get(), bundle.get(), team.get()}) {
        save->UpdateCloudSaveInfo("bruno", "desk-2", "Desk");
        save->CreationDate.clear();
        save->CreationUser.clear();
        save->CreationDeviceID.clear();
        save->syncVersion = 7;
        save->LastFailedSyncDate = "x";
        save->UpdateSavedataCodeInfo({57, "A", "A-57"});
    }
    kit->MessageHistory->SetReadMessages("anna", 3);
    EXPECT_EQ(FingerprintOf(kit), before[0]);
    EXPECT_EQ(FingerprintOf(bundle), before[1]);
    EXPECT_EQ(FingerprintOf(team), before[2]);
    kit->kitInfo = "new";
    bundle->FollowSuggestions = true;
    team->Name = "new";
    EXPECT_NE(FingerprintOf(kit), before[0]);
    EXPECT_NE(FingerprintOf(bundle), before[1]);
    EXPECT_NE(FingerprintOf(team), before[2]);
}

TEST_F(FingerprintTest, LogosOfTheSameContentBecomeOneFile) {
    auto kit = MakeKit();
    FingerprintOf(kit);
    const auto& areas = kit->defaultSubkit->uniforms[0]->areas;
    EXPECT_EQ(areas[1]->logoFileName, "a.png");
    EXPECT_EQ(areas[1]->patchProcessingData->logoFilename, "a.png");
    EXPECT_EQ(areas[2]->logoFileName, "c.png");
    EXPECT_EQ(kit->RelatedFileInfos.size(), 2u);
    EXPECT_EQ(folders.deleted, std::vector<std::string>{"b.png"});
    EXPECT_EQ(kit->RelatedFileInfos[0]->FingerPrint, engine::Md5Upper("same"));
    EXPECT_TRUE(HasLog("3 => 2"));
}

TEST_F(FingerprintTest, AMissingFileStaysWithoutFingerprint) {
    auto kit = MakeKit();
    folders.files.erase("c.png");
    EXPECT_EQ(FingerprintOf(kit).size(), 32u);
    EXPECT_EQ(kit->GetRelatedFileInfoByFilename("c.png")->FingerPrint, "");
}

TEST_F(FingerprintTest, HashingIsCutIntoSlices) {
    double milliseconds = 0;
    world.GetClock().workMilliseconds = [&] { return milliseconds += 10; };  // a slice is over at once
    auto kit = MakeKit();
    bool done = false;
    kit->CalculateFingerprint([&] { done = true; });
    Frames(2);
    EXPECT_FALSE(done);
    kit->RelatedFileInfos.clear();  // an editor works on the kit meanwhile
    kit->defaultSubkit->uniforms.clear();
    Frames(5);
    EXPECT_TRUE(done);
}

}  // namespace
}  // namespace ostrel
