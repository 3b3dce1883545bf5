/*
 * Tests the presets, the synchronisation switch and the check for open saves against a manager
 * with one team, kit, bundle and design. The fixture's helpers find the folders of presets and
 * saves, so that tests can write or damage files directly and then see what the tools make of
 * them.
 */
#include "central/manager/manager_test.h"
#include "devtools/mode/presets.h"
#include "devtools/mode/save_tools.h"
#include "engine/core/log.h"

namespace ostrel {
namespace {

struct DeveloperTools : ManagerTest {
    std::string Preset(const std::string& below) {
        return engine::JoinPath(machine.application.FilesFolder(), "EditorTools/Presets/" + below);
    }
    std::string FolderOf(const std::shared_ptr<SavedataKit>& save) {
        return manager->CurrentActiveSavedataAdapter->PathToKit(save, team, false);
    }
    // A preset is made from the stored files, so changes to the kit in memory must be written
    // before one is created.
    void Store() { ASSERT_TRUE(engine::WriteFileAtomically(FolderOf(kit) + "/K.json", engine::json::Write(*kit))); }
};

TEST_F(DeveloperTools, AKitMakesANewPresetEachTimeAndThatANewKit) {
    kit->Code = 12;
    kit->LastSyncFingerprint = "synchronised";
    Store();
    // Two calls must give two separate presets, as the count below shows.
    ASSERT_TRUE(CreateKitPreset(kit) && CreateKitPreset(kit));
    const auto presets = ListKitPresets(PresetPlace::Local);
    ASSERT_EQ(presets.size(), 2u);
    const auto& record = static_cast<SavedataKit&>(*presets[0].savedata);
    EXPECT_NE(record.ID, "K");
    EXPECT_EQ(engine::ListFiles(Preset("Kits/" + record.ID), "*.json"),
              std::vector{Preset("Kits/" + record.ID + "/" + record.ID + ".json")});

    const auto copy = CopyKitPresetToTeam(record, presets[0].path, team);
    ASSERT_TRUE(copy);
    EXPECT_EQ(team->GetKitByID(copy->ID), copy);
    // The copy must not pass for the original on the server, so the code 12 and the fingerprint
    // are not carried over, and it counts as a local edit.
    EXPECT_EQ(copy->Code, -420);
    EXPECT_EQ(copy->LastSyncFingerprint, "");
    EXPECT_EQ(copy->Status, Status::EditedLocally);
    EXPECT_EQ(engine::ReadFileOrEmpty(FolderOf(copy) + "/FRONT.png"), "front");
}

TEST_F(DeveloperTools, NamesInAPresetLeadNowhereElse) {
    kit->RelatedFileInfos = {std::make_shared<RelatedFileInfo>("../secret.png")};
    Store();
    ASSERT_TRUE(CreateKitPreset(kit));
    // From the preset's own folder, "../secret.png" leads to this file. It exists, so the refusal
    // below cannot be put down to a missing file.
    ASSERT_TRUE(engine::WriteFileAtomically(Preset("Kits/secret.png"), "secret"));
    const PresetDataEntry preset = ListKitPresets(PresetPlace::Local).at(0);
    const size_t kits = team->Kits.size();
    EXPECT_FALSE(CopyKitPresetToTeam(static_cast<SavedataKit&>(*preset.savedata), preset.path, team));
    EXPECT_EQ(team->Kits.size(), kits);

    ViewPreset(*preset.savedata);
    preset.savedata->ID = "..";
    ViewPreset(*preset.savedata);
    // Only the first view opened a folder; with the ID ".." nothing was opened.
    EXPECT_EQ(machine.browser.opened, std::vector{preset.path});
}

TEST_F(DeveloperTools, ABundleHasOnePresetAndADesignStandsAloneInIt) {
    const auto second = manager->DuplicateCustomToBundle(custom, bundle, true);
    // The preset of the second design takes the bundle's one place, so both the whole bundle and
    // its first design are refused afterwards.
    ASSERT_TRUE(second && CreateCustomPreset(*second));
    EXPECT_FALSE(CreateCustomBundlePreset(bundle));
    EXPECT_FALSE(CreateCustomPreset(*custom));
    // A folder with unreadable JSON and one without a file must be left out of the list and not
    // spoil it.
    ASSERT_TRUE(engine::WriteFileAtomically(Preset("CustomBundles/broken/a.json"), "{"));
    ASSERT_TRUE(engine::MakeFolder(Preset("CustomBundles/empty")));

    const auto presets = ListCustomBundlePresets(PresetPlace::Local);
    ASSERT_EQ(presets.size(), 1u);
    const auto record = std::static_pointer_cast<SavedataCustomBundle>(presets[0].savedata);
    ASSERT_EQ(record->Customs.size(), 1u);
    EXPECT_EQ(record->Customs[0]->customID, second->customID);
    // The preset holds one design, but the bundle it came from still has both.
    EXPECT_EQ(bundle->Customs.size(), 2u);
    EXPECT_TRUE(manager->DuplicateCustomBundleToTeam(record, team, presets[0].path));
}

TEST_F(DeveloperTools, AFailedCopyIsNoPreset) {
    EXPECT_TRUE(CreateTeamPreset(team) && CreateTeamPreset(team));
    ASSERT_TRUE(engine::WriteFileAtomically(FolderOf(kit) + "/K.json", "{"));
    EXPECT_FALSE(CreateKitPreset(kit));
    // First the kit's record is unreadable, then its whole folder is gone; neither attempt may
    // leave a folder among the presets.
    ASSERT_TRUE(engine::DeleteFolder(Path(""), FolderOf(kit)));
    EXPECT_FALSE(CreateKitPreset(kit));
    EXPECT_TRUE(engine::ListFolders(Preset("Kits")).empty());
}

TEST_F(DeveloperTools, EnablingTheSynchronisationKeepsUnsentEdits) {
    CloudSyncSwitch sync;
    const auto statuses = [this] { return std::vector{team->Status, bundle->Status, kit->Status}; };
    team->Status = bundle->Status = kit->Status = Status::Synced;
    sync.Disable(team);
    EXPECT_EQ(statuses(), (std::vector{Status::Locked, Status::Locked, Status::Disabled}));
    // Disabling the kit a second time must not replace the remembered Synced with Disabled, or
    // enabling could not restore it.
    sync.Disable(kit);
    sync.Enable(team);
    EXPECT_EQ(statuses(), std::vector(3, Status::Synced));

    kit->Status = Status::EditedLocally;  // before
    sync.Disable(team);
    bundle->Name = "Edited meanwhile";
    sync.Enable(team);
    // The team was untouched and returns to Synced, the bundle was renamed while disabled, and the
    // kit had unsent edits from before.
    EXPECT_EQ(statuses(), (std::vector{Status::Synced, Status::EditedLocally, Status::EditedLocally}));
}

TEST_F(DeveloperTools, ATeamIsOpenWhileOneOfItsSavesIs) {
    EXPECT_FALSE(IsOpenAnywhere(team));
    // "K" is the ID of the kit, which belongs to the team but not to the bundle.
    menu.edited = "K";
    EXPECT_TRUE(IsOpenAnywhere(team));
    EXPECT_FALSE(IsOpenAnywhere(bundle));
}

}  // namespace
}  // namespace ostrel
