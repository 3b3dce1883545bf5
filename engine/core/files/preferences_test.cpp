#include "engine/core/files/preferences.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/interrupted_file_system.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

TEST(Preferences, AreOnDiskWithEveryChange) {
    TemporaryFolder folder;
    Preferences preferences(folder / "preferences.json");
    preferences.SetInt("Launched", 666);
    preferences.SetFloat("scale", 0.1f);
    preferences.SetText("shop", "Größe \"1\"\n");
    preferences.SetText("gone", "x");
    preferences.Delete("gone");

    Preferences again(folder / "preferences.json");
    EXPECT_EQ(again.GetInt("Launched"), 666);
    EXPECT_EQ(again.GetFloat("scale"), 0.1f);
    EXPECT_EQ(again.GetText("shop"), "Größe \"1\"\n");
    EXPECT_FALSE(again.Has("gone"));
    EXPECT_EQ(again.GetInt("gone", 5), 5);
    EXPECT_EQ(again.GetInt("shop", 5), 5);
    EXPECT_EQ(again.GetText("Launched", "none"), "none");
}

TEST(Preferences, ABatchIsAllOrNothing) {
    TemporaryFolder folder;
    std::string path = folder / "preferences.json";
    Preferences preferences(path);
    preferences.SetText("user", "old");
    {
        Preferences::Batch batch(preferences);
        preferences.SetText("user", "new");
        EXPECT_EQ(Preferences(path).GetText("user"), "old");
        preferences.SetText("shop", "new");
    }
    EXPECT_EQ(Preferences(path).GetText("user") + Preferences(path).GetText("shop"), "newnew");
    {
        InterruptedFileSystem disk(1, Interruption::Fail);
        preferences.SetText("user", "third");
    }
    EXPECT_EQ(Preferences(path).GetText("user"), "new");
    EXPECT_TRUE(preferences.Save());
    EXPECT_EQ(Preferences(path).GetText("user"), "third");
}

TEST(Preferences, AnUnreadableFileCountsAsEmptyAndIsKept) {
    TemporaryFolder folder;
    std::string path = folder / "preferences.json";
    ASSERT_TRUE(WriteFileAtomically(path, R"({"preferences":[{"name":"a","kind":0,"value":"1"},)"));
    Preferences preferences(path);
    EXPECT_FALSE(preferences.Has("a"));
    preferences.SetInt("b", 1);
    EXPECT_TRUE(FileExists(path + ".unreadable"));
    EXPECT_EQ(Preferences(path).GetInt("b"), 1);
}

}  // namespace
}  // namespace engine
