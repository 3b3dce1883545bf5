// Nothing is lost when the disk or the program stops.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "central/storage/test_saves.h"
#include "engine/core/files/interrupted_file_system.h"
#include "engine/core/random.h"

namespace ostrel {
namespace {

struct Change {
    const char* name;
    std::function<bool(TestSaves&)> make;
};

const Change changes[] = {
    {"kit",
     [](TestSaves& saves) {
         saves.kit->kitName = std::string(20'000, 'x');
         return saves.layout.WriteKitData(saves.kit, saves.team, {}, false, false);
     }},
    {"bundle",
     [](TestSaves& saves) {
         saves.bundle->Name = "new";
         return saves.layout.WriteCustomBundleData(saves.bundle, saves.team, {}, false, false);
     }},
    {"team",
     [](TestSaves& saves) {
         saves.team->Name = "new";
         return saves.layout.WriteTeamData(saves.team, {}, false, false);
     }},
    {"new kit",
     [](TestSaves& saves) {
         const auto another = std::make_shared<SavedataKit>();
         another->ID = "K2";
         return saves.layout.WriteKitData(another, saves.team, {}, false, false);
     }},
    {"replaced by a copy",
     [](TestSaves& saves) { return saves.layout.CopySaveFolder(saves.Path("T/Kits/L"), saves.Path("T/Kits/K")); }},
    {"replaced by moving",
     [](TestSaves& saves) { return saves.layout.MoveSaveFolder(saves.Path("T/Kits/L"), saves.Path("T/Kits/K")); }},
    {"deleted",
     [](TestSaves& saves) {
         saves.layout.DeleteKitData(saves.kit, saves.team, {});
         return !engine::FolderExists(saves.Path("T/Kits/K"));
     }},
};

// A second version of kit "K", in a folder beside it.
void AddOtherVersion(TestSaves& saves) {
    const QuickDisk disk;
    ASSERT_TRUE(engine::CopyFolder(saves.Path("T/Kits/K"), saves.Path("T/Kits/L")));
    ASSERT_TRUE(engine::WriteFileAtomically(saves.Path("T/Kits/L/K.json"), R"({"ID":"K","kitName":"other"})"));
}

TEST(Durability, AStopAtAnyStepLeavesTheOldOrTheNew) {
    for (const Change& change : changes) {
        std::string before, after;
        {
            TestSaves saves;
            saves.WriteAll();
            AddOtherVersion(saves);
            before = saves.Loaded();
            ASSERT_TRUE(change.make(saves)) << change.name;
            after = saves.Loaded();
            ASSERT_NE(before, after) << change.name;
        }
        for (const auto kind : {engine::Interruption::Fail, engine::Interruption::Stop}) {
            for (int step = 1;; ++step) {
                SCOPED_TRACE(std::string(change.name) + " step " + std::to_string(step));
                TestSaves saves;
                saves.WriteAll();
                AddOtherVersion(saves);
                bool succeeded = false, happened = false;
                {
                    engine::InterruptedFileSystem disk(step, kind);
                    succeeded = change.make(saves);
                    happened = disk.Happened();
                }
                const std::string found = saves.Loaded();
                ASSERT_TRUE(found == before || found == after) << found;
                ASSERT_TRUE(!succeeded || found == after);  // what is reported as done is on the disk
                if (!happened) break;
                ASSERT_LT(step, 100);
            }
        }
    }
}

TEST(Durability, AFailedWriteIsToldAndLeavesMemoryAlone) {
    struct ReadOnlyDisk : engine::FileSystem {
        ReadOnlyDisk() { Use(this); }
        ~ReadOnlyDisk() override { Use(nullptr); }
        engine::FileResult Write(const std::string& path, std::string_view) override {
            return {engine::FileError::Refused, path};
        }
    };
    TestSaves saves;
    saves.WriteAll();
    const std::string before = saves.Loaded();
    bool completed = false;
    const auto complete = [&] { completed = true; };
    const auto tryAll = [&] {
        saves.kit->kitName = "changed";
        EXPECT_FALSE(saves.layout.WriteKitData(saves.kit, saves.team, complete, true, true));
        EXPECT_FALSE(saves.layout.SaveTeamImageFromCloudSync("T", "LOGO.png", "other", complete));
        EXPECT_FALSE(saves.layout.SaveLogoSetup(saves.custom, saves.team, "new.png", "x", complete));
        EXPECT_FALSE(saves.layout.CopyFileToKit(saves.Path("T/LOGO.png"), saves.kit, saves.team, "new.png", complete));
    };
    {
        engine::InterruptedFileSystem fullDisk(1, engine::Interruption::Stop);
        tryAll();
        EXPECT_TRUE(saves.troubles.wasFull);
    }
    {
        ReadOnlyDisk disk;
        EXPECT_FALSE(saves.layout.WriteKitData(saves.kit, saves.team, complete, false, false));
        EXPECT_FALSE(saves.troubles.wasFull);
    }
    EXPECT_EQ(saves.troubles.count, 5);
    EXPECT_FALSE(completed);
    EXPECT_EQ(saves.kit->kitName, "changed");
    EXPECT_EQ(saves.Loaded(), before);
    EXPECT_TRUE(saves.layout.WriteKitData(saves.kit, saves.team, complete, false, false));
    EXPECT_TRUE(completed);
}

// The child saves without a pause and says after each save how far it is; the parent ends it at any moment.
TEST(Durability, WhatWasReportedSurvivesAKilledProgram) {
    TestSaves saves;
    saves.WriteAll();
    engine::Random random(11);
    int last = 0;
    for (int round = 0; round < 100; ++round) {
        int report[2];
        ASSERT_EQ(pipe(report), 0);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            const QuickDisk disk;
            for (int number = last + 1;; ++number) {
                saves.kit->kitDetails = std::string(size_t(random.Between(0, 60'000 - 1)), 'x');
                saves.kit->kitInfo = saves.team->Info = saves.bundle->Details = std::to_string(number);
                const bool written = saves.layout.WriteKitData(saves.kit, saves.team, {}, false, false) &&
                                     saves.layout.WriteTeamData(saves.team, {}, false, false) &&
                                     saves.layout.WriteCustomBundleData(saves.bundle, saves.team, {}, false, false);
                if (!written || write(report[1], &number, sizeof number) != sizeof number) _exit(1);
            }
        }
        close(report[1]);
        ASSERT_EQ(read(report[0], &last, sizeof last), ssize_t(sizeof last));
        usleep(useconds_t(random.Between(0, 6'000 - 1)));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        for (int number = 0; read(report[0], &number, sizeof number) == sizeof number;) last = number;
        close(report[0]);

        const auto store = saves.Load();
        ASSERT_EQ(store->GetAllKits().size(), 1u);
        ASSERT_EQ(store->GetAllCustomBundles().size(), 1u);
        for (const std::string& text : {store->GetAllKits()[0]->kitInfo, store->GetAllTeams()[0]->Info,
                                        store->GetAllCustomBundles()[0]->Details}) {
            const int found = text.empty() ? 0 : std::stoi(text);
            ASSERT_TRUE(found == last || found == last + 1) << found << " instead of " << last;
        }
    }
}

}  // namespace
}  // namespace ostrel
