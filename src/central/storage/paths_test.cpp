/*
 * Checks where the storage puts each kind of save, and that bad names, missing teams and
 * unsuitable base folders neither lead out of the save tree nor damage it. The tests work on the
 * team T, kit K and bundle B of the shared fixture. Where nothing may change, a test writes all
 * saves, keeps Loaded() as a snapshot and compares it after the refused calls.
 */
#include <gtest/gtest.h>

#include "central/storage/test_saves.h"

namespace ostrel {
namespace {

// The test framework builds a new fixture object for each test, so each one has its own TestSaves.
struct StoragePaths : testing::Test, TestSaves {};

TEST_F(StoragePaths, EachSaveHasItsFolder) {
    EXPECT_EQ(layout.PathToTeam(team, false), Path("T"));
    EXPECT_EQ(layout.PathToKit(kit, team, false), Path("T/Kits/K"));
    EXPECT_EQ(layout.PathToCustomBundle(bundle, team, false), Path("T/CustomBundles/B"));
    // Has to stay before the first call with true, which creates T along with T/Kits/K.
    EXPECT_FALSE(engine::FolderExists(Path("T")));
    EXPECT_EQ(layout.PathToKit(kit, team, true), Path("T/Kits/K"));
    EXPECT_TRUE(engine::FolderExists(Path("T/Kits/K")));

    EXPECT_EQ(layout.GetImagePath("K", "T", Enums::CloudSaveType::KIT, "a.png"), Path("T/Kits/K/a.png"));
    EXPECT_EQ(layout.GetImagePath("T", "T", Enums::CloudSaveType::TEAM, "a.png"), Path("T/a.png"));
    EXPECT_EQ(layout.GetTempImagePath("a.png", Enums::CloudSaveType::CUSTOMBUNDLE), Path("a.png"));
    EXPECT_EQ(layout.GetTempImagePath("a.png", Enums::CloudSaveType::KIT), Path("TEMP/a.png"));

    // A temporary kit loses both its team and its ID in the path, so all such kits share TEMP.
    kit->isTempKit = true;
    EXPECT_EQ(layout.PathToKit(kit, team, false), Path("TEMP"));
    kit->isTempKit = false;
    // A missing team gives the base folder, but a missing kit gives an empty path. Deletes and
    // writes must therefore not take a path that is not empty as proof of a save's own folder.
    EXPECT_EQ(layout.PathToKit(kit, nullptr, false), BaseFolder());
    EXPECT_EQ(layout.PathToKit(nullptr, team, false), "");
    EXPECT_EQ(layout.PathToCustomBundle(bundle, nullptr, false), BaseFolder());
}

TEST_F(StoragePaths, OnlyPlainNamesLeadIntoAFolder) {
    WriteAll();
    const std::string before = Loaded();
    // As a kit of T, ".." would give T/Kits/.., which is T itself: deleting that kit would delete
    // the team.
    for (const std::string name : {"", ".", "..", "../T", "a/b", "/etc", "a\\b"}) {
        EXPECT_EQ(layout.PathToTeam(name, true), "") << name;
        EXPECT_EQ(layout.PathToKit(name, "T", true), "") << name;
        EXPECT_EQ(layout.PathToKit("K", name, true), "") << name;
        EXPECT_EQ(layout.GetImagePath("K", "T", Enums::CloudSaveType::KIT, name), "") << name;
        EXPECT_FALSE(layout.SaveKitImageFromCloudSync("K", "T", name, "x", {})) << name;
        EXPECT_FALSE(layout.SaveTeamImageFromCloudSync(name, "a.png", "x", {})) << name;
        // Here the IDs are fine and only the file name is bad. It has to be refused before the
        // folder for "new" is created, which the check below proves.
        EXPECT_FALSE(layout.SaveKitImageFromCloudSync("new", "new", name, "x", {})) << name;
        EXPECT_FALSE(layout.SaveCustomBundleImageFromCloudSync("new", "new", name, "x", {})) << name;
        EXPECT_FALSE(engine::FolderExists(layout.PathToTeam("new", false))) << name;
        // Deletes return nothing, so only the comparison after the loop shows that they left the
        // saves alone.
        layout.DeleteKitLogo(kit, team, name, {});
        const auto other = std::make_shared<SavedataKit>();
        other->ID = name;
        EXPECT_FALSE(layout.WriteKitData(other, team, {}, false, false)) << name;
        layout.DeleteKitData(other, team, {});
        layout.DeleteTeamData(std::make_shared<SavedataTeam>(name), {}, "");
    }
    EXPECT_EQ(Loaded(), before);
}

// The path of a save without a team is the folder with all saves.
TEST_F(StoragePaths, NothingReplacesOrDeletesTheFolderOfAllSaves) {
    WriteAll();
    const std::string before = Loaded();
    layout.DeleteKitData(kit, nullptr, {});
    layout.DeleteCustomBundleData(bundle, nullptr, {});
    EXPECT_FALSE(layout.MoveSaveFolder(Path("T"), BaseFolder()));
    EXPECT_FALSE(layout.CopySaveFolder(Path("T"), BaseFolder()));
    EXPECT_FALSE(layout.MoveSaveFolder(BaseFolder(), Path("T/Kits/K")));
    // This destination is beside the base folder, not inside it.
    EXPECT_FALSE(layout.CopySaveFolder(Path("T"), machine.application.FilesFolder() + "/1002"));
    EXPECT_TRUE(HasError("not below"));
    EXPECT_FALSE(layout.WriteKitData(kit, nullptr, {}, false, false));
    EXPECT_FALSE(layout.WriteCustomBundleData(bundle, nullptr, {}, false, false));
    EXPECT_EQ(Loaded(), before);

    // Comes last because it is the one call here that may remove the base folder.
    layout.DeleteAllData();
    EXPECT_FALSE(engine::FolderExists(BaseFolder()));
}

TEST_F(StoragePaths, AFolderOfAllUsersIsNoFolderForSaves) {
    const std::string files = machine.application.FilesFolder();
    ASSERT_TRUE(engine::WriteFileAtomically(files + "/catalog.json", "{}"));
    // The path ending in "/1001/.." begins like a user's folder but resolves to the files folder,
    // so comparing the start of the text would not be enough.
    for (const std::string& path : {std::string(), files, files + "/", files + "/1001/..", files + "/Staging",
                                    machine.application.DataFolder()}) {
        SaveDataAdapter_ClubShop refused(path);
        EXPECT_EQ(refused.GetBaseFolder(), "") << path;
        // Turns true only if the callback runs, before LoadSaveData returns, and gets no store.
        bool answered = false;
        refused.LoadSaveData([&](auto store) { answered = !store; });
        EXPECT_TRUE(answered);
        EXPECT_FALSE(refused.WriteTeamData(team, {}, false, false));
        refused.DeleteAllData();
    }
    // The file stands for data of all users: DeleteAllData on a refused adapter must not reach it.
    EXPECT_TRUE(engine::FileExists(files + "/catalog.json"));
}

}  // namespace
}  // namespace ostrel
