#include "engine/platform/folder_lock.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

TEST(FolderLock, KeepsASecondOneOutWhileItLives) {
    const TemporaryFolder temporary;
    const std::string folder = temporary.Path() + "/data";
    {
        const FolderLock first(folder);
        EXPECT_FALSE(first.IsHeldByAnother());
        EXPECT_TRUE(FolderLock(folder).IsHeldByAnother());
        EXPECT_FALSE(FolderLock(folder + "2").IsHeldByAnother());
    }
    EXPECT_FALSE(FolderLock(folder).IsHeldByAnother());
}

TEST(FolderLock, OthersCannotLookIntoANewFolder) {
    const TemporaryFolder temporary;
    const auto modeOf = [](const std::string& path) {
        return int(std::filesystem::status(path).permissions() & std::filesystem::perms::all);
    };
    const std::string made = temporary.Path() + "/share/made/", shared = temporary.Path() + "/shared";
    ASSERT_TRUE(MakeFolder(shared));
    const int usual = modeOf(shared);
    const FolderLock first(made), second(shared);
    EXPECT_EQ(modeOf(made), 0700);
    EXPECT_EQ(modeOf(temporary.Path() + "/share"), usual);
    EXPECT_EQ(modeOf(shared), usual) << "it may be /tmp";
    CloseToOthers(shared);
    EXPECT_EQ(modeOf(shared), 0700);
}

}  // namespace
}  // namespace engine
