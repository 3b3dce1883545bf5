#include "engine/core/files/files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/core/files/interrupted_file_system.h"
#include "engine/core/files/temporary_folder.h"

namespace engine {
namespace {

std::vector<std::string> Names(const std::vector<std::string>& paths) {
    std::vector<std::string> names;
    for (const std::string& path : paths) names.push_back(FileName(path));
    return names;
}

TEST(Files, TakesPathsApart) {
    struct Case {
        const char *path, *folder, *name, *stem, *extension;
    };
    const Case cases[] = {
        {"a/b.c.PNG", "a", "b.c.PNG", "b.c", ".PNG"},
        {"/a", "/", "a", "a", ""},
        {"a.b/c", "a.b", "c", "c", ""},
        {".png", "", ".png", "", ".png"},
        {"a.", "", "a.", "a", ""},
        {"", "", "", "", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.path);
        EXPECT_EQ(FileFolder(c.path), c.folder);
        EXPECT_EQ(FileName(c.path), c.name);
        EXPECT_EQ(FileStem(c.path), c.stem);
        EXPECT_EQ(FileExtension(c.path), c.extension);
    }
    EXPECT_EQ(JoinPath("a/", "/b"), "a/b");
    EXPECT_EQ(JoinPath("", "/b"), "/b");
}

TEST(Files, OnlyPlainNamesAreJoined) {
    for (std::string_view name : {"", ".", "..", "a/b", "/a", "..\\a", "a\\b"})
        EXPECT_FALSE(SafeJoin("f", name)) << name;
    EXPECT_FALSE(SafeJoin("f", std::string_view("a\0b", 3)));
    EXPECT_EQ(SafeJoin("f", "..a b.png"), "f/..a b.png");
    EXPECT_EQ(ToPlainName("../a\\b: c"), "..ab: c");
    EXPECT_EQ(ToPlainName("./."), "");
}

// Whatever an atomic write (or copy, or move) meets at any of its steps: old bytes or new bytes, nothing else.
TEST(Files, AtomicOperationsLeaveTheOldOrTheNewFileWhereverTheyBreakOff) {
    const std::pair<const char*, std::function<FileResult(const TemporaryFolder&)>> operations[] = {
        {"write", [](auto& folder) { return WriteFileAtomically(folder / "save", "new bytes"); }},
        {"copy", [](auto& folder) { return CopyFile(folder / "source", folder / "save"); }},
        {"copy onto itself", [](auto& folder) { return CopyFile(folder / "save", folder / "save"); }},
        {"move", [](auto& folder) { return MoveFile(folder / "source", folder / "save"); }},
    };
    for (auto& [name, operation] : operations) {
        for (Interruption kind : {Interruption::Fail, Interruption::Stop}) {
            int step = 1;
            for (bool happened = true; happened; ++step) {
                SCOPED_TRACE(std::string(name) + (kind == Interruption::Fail ? " fails" : " stops") + " at step " +
                             std::to_string(step));
                ASSERT_LT(step, 20);
                TemporaryFolder folder;
                ASSERT_TRUE(WriteFileAtomically(folder / "save", "old"));
                ASSERT_TRUE(WriteFileAtomically(folder / "source", "new bytes"));
                FileResult result;
                {
                    InterruptedFileSystem disk(step, kind);
                    result = operation(folder);
                    happened = disk.Happened();
                }
                std::string bytes = ReadFileOrEmpty(folder / "save");
                bool ontoItself = name == std::string("copy onto itself");
                EXPECT_EQ(bytes, result && !ontoItself ? "new bytes" : "old");
                EXPECT_TRUE(result || happened);
                // Left-overs are neither listed nor in the way of the next write.
                EXPECT_LE(ListFiles(folder.Path()).size(), 2u);
                EXPECT_TRUE(WriteFileAtomically(folder / "save", "next"));
                EXPECT_EQ(ReadFileOrEmpty(folder / "save"), "next");
            }
            EXPECT_GT(step, 2);
        }
    }
}

TEST(Files, ACopyWritesThroughNoLinkThatLiesInItsWay) {
    TemporaryFolder folder;
    ASSERT_TRUE(WriteFileAtomically(folder / "precious", "old"));
    ASSERT_TRUE(WriteFileAtomically(folder / "source", "new"));
    ASSERT_EQ(symlink((folder / "precious").c_str(), (folder / "link").c_str()), 0);
    ASSERT_TRUE(FileSystem::Current().Copy(folder / "source", folder / "link"));
    EXPECT_EQ(ReadFileOrEmpty(folder / "precious"), "old");
    EXPECT_EQ(ReadFileOrEmpty(folder / "link"), "new");
}

TEST(Files, TellsFailuresApart) {
    TemporaryFolder folder;
    EXPECT_EQ(ReadFile(folder / "none").error, FileError::Missing);
    EXPECT_EQ(ReadFile(folder.Path()).error, FileError::Failed);
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    EXPECT_EQ(ReadFile(folder / "pipe").error, FileError::Failed) << "nobody writes into it";
    EXPECT_EQ(CopyFile(folder / "none", folder / "b").error, FileError::Missing);
    ASSERT_TRUE(WriteFileAtomically(folder / "new/sub/a", "a"));
    EXPECT_EQ(CopyFile(folder / "new/sub/a", folder / std::string(300, 'x')).error, FileError::TooLong);
    EXPECT_EQ(CopyFile(folder / "new/sub/a", folder / "new/sub/a", IfExists::Refuse).error, FileError::Exists);
    EXPECT_TRUE(WriteFileAtomically(folder / std::string(255, 'x'), "the longest name"));
    EXPECT_TRUE(DeleteFile(folder / "none"));
    EXPECT_EQ(DeleteFile(folder / "new").error, FileError::Refused);
    EXPECT_EQ(FileSize(folder / "new/sub/a"), 1);
    EXPECT_GT(FileBirthTime(folder / "new/sub/a"), *MakeInstant(2020, 1, 1));
}

TEST(Files, ListsByPatternInOrder) {
    TemporaryFolder folder;
    for (const char* name : {"b.json", "a.json", "A.JSON", "c.png", "sub/d.json", "sub/deeper/e.json"})
        ASSERT_TRUE(WriteFileAtomically(folder / name, name));
    EXPECT_EQ(Names(ListFiles(folder.Path())), (std::vector<std::string>{"A.JSON", "a.json", "b.json", "c.png"}));
    EXPECT_EQ(Names(ListFiles(folder.Path(), "*.json")), (std::vector<std::string>{"a.json", "b.json"}));
    EXPECT_EQ(Names(ListFiles(folder.Path(), "?.*n*")), (std::vector<std::string>{"a.json", "b.json", "c.png"}));
    EXPECT_EQ(Names(ListFilesBelow(folder.Path(), "*.json")),
              (std::vector<std::string>{"a.json", "b.json", "d.json", "e.json"}));
    EXPECT_EQ(ListFolders(folder.Path()), std::vector<std::string>{folder / "sub"});
    EXPECT_TRUE(ListFiles(folder / "none").empty());
}

TEST(Files, FoldersAreDeletedOnlyBelowTheirOwnerAndLinksAreNotFollowed) {
    TemporaryFolder folder;
    std::string owner = folder / "owner";
    ASSERT_TRUE(WriteFileAtomically(folder / "outside/precious", "x"));
    ASSERT_TRUE(WriteFileAtomically(owner + "/a/b/c", "x"));
    ASSERT_EQ(symlink((folder / "outside").c_str(), (owner + "/a/link").c_str()), 0);

    const std::string refused[] = {owner, owner + "/", owner + "/a/..", owner + "/../outside", folder.Path(),
                                   "/",   "",          owner + "/.",    owner + "/a/link/sub", folder / "ownerless"};
    for (const std::string& path : refused) EXPECT_EQ(DeleteFolder(owner, path).error, FileError::Refused) << path;
    EXPECT_EQ(DeleteFolder("/", folder / "outside").error, FileError::Refused);
    EXPECT_EQ(MoveFolder(owner, folder / "outside", owner + "/x").error, FileError::Refused);

    ASSERT_TRUE(CopyFolder(owner + "/a", owner + "/copy"));
    EXPECT_EQ(ReadFileOrEmpty(owner + "/copy/b/c"), "x");
    EXPECT_EQ(CopyFolder(owner + "/a", owner + "/a/b/copy").error, FileError::Refused);
    EXPECT_TRUE(MoveFolder(owner, owner + "/a", owner + "/new/moved"));
    EXPECT_EQ(MoveFolder(owner, owner + "/copy", owner + "/new").error, FileError::Exists);
    EXPECT_TRUE(DeleteFolder(owner, owner + "/new/moved/"));
    EXPECT_TRUE(DeleteFolder(owner, owner + "/copy"));
    EXPECT_TRUE(DeleteFolder(owner, owner + "/none"));
    EXPECT_EQ(Names(ListFolders(owner)), std::vector<std::string>{"new"});
    EXPECT_EQ(ReadFileOrEmpty(folder / "outside/precious"), "x");
}

}  // namespace
}  // namespace engine
