#include <gtest/gtest.h>

#include "central/storage/old_saves/save_data_adapter_legacy.h"
#include "central/storage/test_saves.h"
#include "engine/core/files/interrupted_file_system.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using Conversion = SaveDataAdapter_ClubShop::Conversion;

// Whole paths, no lists of files, and one picture that has been lost.
constexpr const char* kOldFile = R"({"SavedataDatabase":{"Teams":[
    {"ID":"T1","Name":"Lupi","Logo":"crest.png",
     "Setups":[{"ID":"S1","Info":"Home","Code":12,"HasShirt":true,"ShirtProductID":"SH101","ShirtLogoFilenames":["S1_logo.png"],
                "SetupScreenshotFRONTSHIRT":"/var/mobile/Documents/S1_front.png"}],
     "Kits":[{"ID":"K1","kitName":"Training","defaultSubkit":{"uniforms":[
                {"ID":"U1","ScreenshotFrontFileName":"/sdcard/K1_front.png","ScreenshotBackFileName":"lost.png"}]}}]},
    {"ID":"T2","Name":"Falchi","Kits":[{"ID":"K2","kitName":"Staff"}]}]}})";
constexpr const char* kAllOfIt =
    "Lupi crest.png; Training K1_front.png; Home S1_front.png S1_logo.png; Falchi; Staff; ";

struct OldDevice {
    engine::Headless machine;
    const std::string files = machine.application.FilesFolder();
    SaveDataAdapter_Legacy old{files};

    OldDevice() {
        const QuickDisk disk;
        engine::LogBook::Shared().Clear();
        Put(old.legacySavefileName, kOldFile);
        for (const char* name : {"crest.png", "S1_logo.png", "S1_front.png", "K1_front.png", "temp_1.png", "photo.jpg"})
            Put(name, name);
    }
    void Put(const std::string& below, const std::string& bytes) {
        EXPECT_TRUE(engine::WriteFileAtomically(Path(below), bytes));
    }
    std::string Path(const std::string& below) const { return engine::JoinPath(files, below); }
    Conversion Convert(bool fails = false) {
        return SaveDataAdapter_ClubShop(Path("Guest")).ConvertSavefileFromLegacy(old, fails);
    }

    // Each save of the guest, with those of its listed files that are there and whole.
    std::string GuestsSaves() {
        SaveDataAdapter_ClubShop guest(Path("Guest"));
        std::string text;
        const auto describe = [&](const SavedataBase& save, const std::string& teamID) {
            text += save.GetName(true);
            for (const auto& file : save.RelatedFileInfos)
                if (engine::ReadFileOrEmpty(
                        guest.GetImagePath(save.ID, teamID, save.GetCloudSaveType(), file->FileName)) == file->FileName)
                    text += " " + file->FileName;
            text += "; ";
        };
        guest.LoadSaveData([&](const auto& store) {
            for (const auto& team : store->GetAllTeams()) {
                describe(*team, team->ID);
                for (const auto& kit : team->Kits) describe(*kit, team->ID);
                for (const auto& bundle : team->GetCustomBundles()) describe(*bundle, team->ID);
            }
        });
        return text;
    }
};

TEST(OldSaves, AllComeAlongAndTheOldFileIsKept) {
    OldDevice device;
    device.Put("LegacyBackup/earlier.png", "");
    ASSERT_EQ(device.Convert(), Conversion::Done);
    EXPECT_EQ(device.GuestsSaves(), kAllOfIt);
    EXPECT_TRUE(TestSaves::HasError("Kit Product Screenshot: lost.png not found"));
    EXPECT_EQ(engine::ReadFileOrEmpty(device.Path("LegacyBackup_1/OstrelCustomSavedata.json")), kOldFile);
    EXPECT_EQ(engine::ListFiles(device.Path("LegacyBackup_1"), "*.png").size(), 4u);
    EXPECT_EQ(engine::ListFiles(device.files), std::vector{device.Path("photo.jpg")});
    EXPECT_FALSE(engine::FolderExists(device.Path("Guest/T1/Setups")));

    const auto bundle = engine::json::ReadShared<SavedataCustomBundle>(
        engine::ReadFileOrEmpty(device.Path("Guest/T1/CustomBundles/S1/S1.json")));
    EXPECT_EQ(bundle->Status, Enums::CloudSyncStatus::EditedLocally);
    EXPECT_EQ(bundle->Code, 12);
    const SavedataCustom& custom = *bundle->Customs.at(0);
    EXPECT_TRUE(custom.IsOldVersion());
    EXPECT_EQ(custom.customID + " " + custom.ShirtProductID + " " + custom.SetupScreenshotFRONTSHIRT,
              "S1 SH101 S1_front.png");
}

TEST(OldSaves, AStopAtAnyStepIsFinishedByTheNextStart) {
    for (const auto kind : {engine::Interruption::Fail, engine::Interruption::Stop}) {
        for (int step = 1;; ++step) {
            SCOPED_TRACE("step " + std::to_string(step));
            OldDevice device;
            {
                engine::InterruptedFileSystem disk(step, kind);
                const bool isDone = device.Convert() == Conversion::Done;
                ASSERT_TRUE(isDone || disk.Happened());
                if (!disk.Happened()) break;
            }
            const QuickDisk disk;
            const std::string where = device.old.LegacySaveDataExist() ? "" : "LegacyBackup/";
            ASSERT_EQ(engine::ReadFileOrEmpty(device.Path(where + device.old.legacySavefileName)), kOldFile);
            if (where.empty()) {
                ASSERT_EQ(device.Convert(), Conversion::Done);
            }
            ASSERT_EQ(device.GuestsSaves(), kAllOfIt);
            if (kind == engine::Interruption::Stop) {
                ASSERT_FALSE(engine::FolderExists(device.Path("Guest.converting")));
            }
        }
    }
}

TEST(OldSaves, WhatTheGuestHasStays) {
    OldDevice device;
    device.Put("Guest/T1/T1.json", R"({"ID":"T1","Name":"Wolves"})");
    device.Put("Guest/T1/Kits/K2/K2.json", R"({"ID":"K2","kitName":"Moved"})");
    EXPECT_EQ(device.Convert(true), Conversion::Failed);
    EXPECT_EQ(device.GuestsSaves(), "Wolves; Moved; ");
    EXPECT_EQ(engine::ListFolders(device.files), std::vector{device.Path("Guest")});
    EXPECT_EQ(device.Convert(), Conversion::Done);
    EXPECT_EQ(device.GuestsSaves(), "Wolves; Training K1_front.png; Moved; Home S1_front.png S1_logo.png; Falchi; ");
}

TEST(OldSaves, WhatIsEditedAfterAFailureComesAlong) {
    OldDevice device;
    device.Put("LegacyBackup", "in the way");
    ASSERT_EQ(device.Convert(), Conversion::Failed);
    device.old.LoadSaveData([&](const auto& store) {
        const auto kit = store->GetKitByID("K2");
        kit->kitName = "Edited";
        EXPECT_TRUE(device.old.WriteKitData(kit, store->GetTeamByID("T2"), {}, false, false));
    });
    ASSERT_TRUE(engine::DeleteFile(device.Path("LegacyBackup")));
    ASSERT_EQ(device.Convert(), Conversion::Done);
    EXPECT_TRUE(engine::Contains(device.GuestsSaves(), "Falchi; Edited; "));
}

TEST(OldSaves, OneOddRecordHoldsBackNobody) {
    const struct {
        const char *teams, *saves;
    } cases[] = {
        {R"({"Name":"no ID","Kits":[{"kitName":"none"}]})", "no ID; none; "},
        {R"({"ID":"T","Name":"A","Kits":[{"ID":"K","kitName":"B"}]},{"ID":"T","Name":"C"})", "C; A; B; "},
        {R"({"ID":"T","Name":"A","Kits":[{"ID":"K","kitName":"B"}],"Setups":[{"ID":"K","Info":"C"}]})", "A; B; C; "},
        {R"({"ID":"../T","Name":"no folder","Kits":[{"ID":"a/b","kitName":"none"}]})", "no folder; none; "},
        {R"({"ID":"TEMP","Name":"temporary","Kits":[{"ID":"K","kitName":"kit","isTempKit":true}]})",
         "temporary; kit; "},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.teams);
        OldDevice device;
        device.Put(device.old.legacySavefileName,
                   std::string(R"({"SavedataDatabase":{"Teams":[)") + each.teams + "]}}");
        EXPECT_EQ(device.Convert(), Conversion::Done);
        EXPECT_EQ(device.GuestsSaves(), each.saves);
    }
}

TEST(OldSaves, AnUnreadableFileIsLeftAlone) {
    OldDevice device;
    device.Put(device.old.legacySavefileName, "{\"Saved");
    EXPECT_EQ(device.Convert(), Conversion::Unreadable);
    EXPECT_FALSE(device.old.WriteTeamData(std::make_shared<SavedataTeam>("T"), {}, false, false));
    EXPECT_EQ(engine::ReadFileOrEmpty(device.Path(device.old.legacySavefileName)), "{\"Saved");
}

TEST(OldSaves, ALoadKeepsSetupsThatItCouldNotConvert) {
    OldDevice device;
    device.Put("Guest/T/T.json", R"({"ID":"T","Name":"Team"})");
    device.Put("Guest/T/Setups/A/A.json", R"({"ID":"A","Info":"Good","SetupScreenshotBACKSHIRT":"a.png"})");
    device.Put("Guest/T/Setups/A/a.png", "a.png");
    device.Put("Guest/T/CustomBundles/A/a.png", "half");
    device.Put("Guest/T/Setups/B/B.json", "{\"ID\":");
    EXPECT_EQ(device.GuestsSaves(), "Team; Good a.png; ");
    EXPECT_EQ(engine::ListFolders(device.Path("Guest/T/Setups")), std::vector{device.Path("Guest/T/Setups/B")});
}

TEST(OldSaves, WhileTheOldFileIsInUseEditsReachIt) {
    OldDevice device;
    std::shared_ptr<OstrelSavedata> store;
    device.old.LoadSaveData([&](auto loaded) { store = loaded; });
    const auto team = store->GetTeamByID("T2");
    const auto kit = std::make_shared<SavedataKit>();
    device.old.CleanAllKitImages(kit, team, {});  // without an ID: nothing is named after it
    kit->ID = "K3";
    kit->kitName = "New";
    device.old.DeleteKitData(store->GetKitByID("K2"), team, {});
    team->Kits.clear();
    EXPECT_TRUE(device.old.WriteKitData(kit, team, {}, false, false));
    EXPECT_FALSE(device.old.WriteCustomBundleData(std::make_shared<SavedataCustomBundle>(), team, {}, false, false));
    ASSERT_EQ(device.Convert(), Conversion::Done);
    EXPECT_EQ(device.GuestsSaves(),
              "Lupi crest.png; Training K1_front.png; Home S1_front.png S1_logo.png; Falchi; New; ");
}

}  // namespace
}  // namespace ostrel
