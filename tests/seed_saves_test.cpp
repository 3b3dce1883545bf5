// The saves that the demo world begins with are taken by a device as they are: nothing is deleted, nothing looks
// changed.
#include "central/manager/manager_test.h"
#include "startup/content/test_content_folder.h"

namespace ostrel {
namespace {

struct SeedSaves : testing::TestWithParam<const char*> {
    engine::Headless machine;
    std::string folder = engine::JoinPath(machine.application.FilesFolder(), GetParam());
    GameplayManager* manager = machine.scene.Add<GameplayManager>();
};

TEST_P(SeedSaves, ADeviceTakesThemAsTheyAre) {
    engine::LogBook::Shared().Clear();
    ASSERT_TRUE(engine::CopyFolder(ContentFolder() + "/seed/" + GetParam(), folder));
    ASSERT_TRUE(engine::DeleteFolder(folder, folder + "/SendToStore"));  // comes from the cloud
    const auto before = engine::ListFilesBelow(folder);
    manager->SetAdapterAndLoadData(std::make_shared<SaveDataAdapter_ClubShop>(folder));
    EXPECT_EQ(engine::ListFilesBelow(folder), before);

    const auto saves = manager->CurrentSavedata().GetAllSaves();
    const auto records = std::ranges::count_if(before, [](const auto& path) { return path.ends_with(".json"); });
    const int deletedTeams = std::string_view(GetParam()) == "1001";
    EXPECT_EQ(int(saves.size()), int(records) - deletedTeams);
    for (const auto& save : saves) {
        const std::string name = save->GetName(false), fingerprint = save->GetFingerprint();
        const auto team = manager->CurrentSavedata().GetTeamBySaveID(save->GetID());
        EXPECT_TRUE(manager->CurrentActiveSavedataAdapter->AllRelatedFilesExist(*save, team->ID)) << name;
        for (const auto& file : save->GetRelatedFileInfos()) file->FingerPrint.clear();
        save->SetLastSyncFingerprint("");  // as it was when it was uploaded
        save->SetCloudSyncStatus(Enums::CloudSyncStatus::EditedLocally);
        bool isDone = false;
        manager->Start(save->UpdateFingerprint(save, [&] { isDone = true; }));
        for (int frame = 0; frame < 1000 && !isDone; ++frame) machine.Step();
        EXPECT_EQ(save->GetFingerprint(), fingerprint) << name;
    }
    for (const engine::LogLine& line : engine::LogBook::Shared().Lines())
        EXPECT_NE(line.level, engine::LogLevel::Error) << line.text;
}

INSTANTIATE_TEST_SUITE_P(, SeedSaves, testing::Values("1001", "1002", "AG01", "guest"));

}  // namespace
}  // namespace ostrel
