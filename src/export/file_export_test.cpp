#include "export/file_export.h"

#include "central/manager/manager_test.h"

namespace ostrel {
namespace {

using FileExport = ManagerTest;

TEST_F(FileExport, AnExportGoesOnAfterAFailureAndStaysInItsFolders) {
    const std::string folder = engine::JoinPath(machine.application.DataFolder(), "out");
    ASSERT_TRUE(engine::MakeFolder(folder));
    const auto failed = CopyFilesOfSave(
        *kit,
        {{"../../LOGO.png", "logo.png"}, {"GONE.png", "gone.png"}, {"FRONT.png", "../front.png"}, {"BACK.png", ".."}},
        folder);
    EXPECT_EQ(failed, (std::vector<std::string>{"logo.png", "gone.png"}));
    EXPECT_EQ(engine::ListFiles(folder), (std::vector<std::string>{folder + "/BACK.png", folder + "/front.png"}));
}

TEST_F(FileExport, AFilledInSheetIsNotReplacedByAnEmptyOne) {
    const std::string folder = engine::JoinPath(machine.application.DataFolder(), "home");
    const std::string first = engine::JoinPath(folder, "order.xlsx"),
                      second = engine::JoinPath(folder, "order (2).xlsx");
    for (int again = 0; again < 2; ++again) EXPECT_EQ(WriteBeside("empty", folder, "order.xlsx"), first);
    ASSERT_TRUE(engine::WriteFileAtomically(first, "10 shirts"));
    for (int again = 0; again < 2; ++again) EXPECT_EQ(WriteBeside("empty", folder, "order.xlsx"), second);
    EXPECT_EQ(engine::ReadFileOrEmpty(first), "10 shirts");
}

TEST_F(FileExport, AnExportReplacesNothingOfTheUsersAndHidesNothing) {
    const std::string folder = engine::JoinPath(machine.application.DataFolder(), "home");
    const auto write = [&](const std::string& name, const std::string& bytes) {
        ASSERT_TRUE(engine::WriteFileAtomically(engine::JoinPath(folder, name), bytes));
    };
    write(".bashrc", "mine");
    write("logo.pdf", "mine");
    const std::vector<ExportedFile> exported{{"FRONT.png", ".bashrc"},
                                             {"FRONT.png", "logo.pdf"},
                                             {"FRONT.png", "..."},
                                             {"FRONT.png", "crest\u202Egnp.desktop"},
                                             {"FRONT.png", std::string(300, 'w') + ".pdf"}};
    for (int again = 0; again < 2; ++again) EXPECT_TRUE(CopyFilesOfSave(*kit, exported, folder).empty());
    std::map<std::string, std::string> files;
    std::vector<std::string> names;
    ASSERT_TRUE(engine::FileSystem::Current().List(folder, names));
    for (const std::string& name : names) files[name] = engine::ReadFileOrEmpty(engine::JoinPath(folder, name));
    EXPECT_EQ(files, (std::map<std::string, std::string>{{".bashrc", "mine"},
                                                         {"FRONT.png", "front"},
                                                         {"bashrc", "front"},
                                                         {"crestgnp.desktop", "front"},
                                                         {"logo (2).pdf", "front"},
                                                         {"logo.pdf", "mine"},
                                                         {std::string(50, 'w') + ".pdf", "front"}}));
}

}  // namespace
}  // namespace ostrel
