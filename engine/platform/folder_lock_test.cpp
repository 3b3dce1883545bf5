#include "engine/platform/folder_lock.h"

#include <gtest/gtest.h>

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

}  // namespace
}  // namespace engine
