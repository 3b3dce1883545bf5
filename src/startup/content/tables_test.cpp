#include <gmock/gmock.h>

#include "engine/core/files/files.h"
#include "engine/core/files/interrupted_file_system.h"
#include "startup/content/csv_text.h"
#include "startup/content/table_caches.h"
#include "startup/content/test_world.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;

TEST(CsvText, LinesAndColumns) {
    const CsvText server("A,,B,A,C\r\n\"1,2\",3\r\n,\r\n", CSVDatabaseType::SERVER);
    EXPECT_THAT(server.columns, ElementsAre(Pair("A", 0), Pair("B", 1), Pair("C", 2)));
    EXPECT_THAT(server.lines, SizeIs(3)) << "only one empty last line goes";
    EXPECT_THAT(server.Cells(1), ElementsAre("1", "2\"", "3"));

    const CsvText sheet("\"A\",\"B\"\n\"1,2\",\"3\"", CSVDatabaseType::GOOGLESHEET);
    EXPECT_THAT(sheet.columns, ElementsAre(Pair("A", 0), Pair("B", 1)));
    EXPECT_THAT(sheet.Cells(1), ElementsAre("1,2", "3"));

    for (const auto source : {CSVDatabaseType::SERVER, CSVDatabaseType::GOOGLESHEET})
        EXPECT_THAT(CsvText("\uFEFFA\n1", source).columns, ElementsAre(Pair("A", 0)))
            << "as spreadsheet programs write";
}

// Wherever the program ends, the next start finds one whole set.
TEST(TableCaches, ASetIsReplacedAsAWhole) {
    for (int step = 1;; ++step) {
        engine::TemporaryFolder folder;
        const std::string a = engine::JoinPath(folder.Path(), "A.json"), b = engine::JoinPath(folder.Path(), "B.json");
        ASSERT_TRUE(engine::WriteFileAtomically(a, "old") && engine::WriteFileAtomically(b, "old"));
        bool hasHappened = false;
        {
            const engine::InterruptedFileSystem disk(step, engine::Interruption::Stop);
            TableCaches caches(folder.Path());
            caches.Begin();
            if (caches.Add("A.json", "new") && caches.Add("B.json", "new")) (void)caches.Complete();
            hasHappened = disk.Happened();
        }
        TableCaches(folder.Path()).Recover();
        EXPECT_EQ(engine::ReadFileOrEmpty(a), engine::ReadFileOrEmpty(b)) << "cut at step " << step;
        EXPECT_THAT(engine::ListFolders(folder.Path()), IsEmpty());
        if (hasHappened) continue;
        EXPECT_EQ(engine::ReadFileOrEmpty(a), "new");
        break;
    }
}

class Tables : public testing::Test {
protected:
    Tables() {
        first = std::make_shared<Words>(), second = std::make_shared<Words>();
        // The rows that ship are those of two real tables.
        downloader.DownloadDatabases = {CSVDatabase::OnServer("Colors", "COLORNUMBER", first),
                                        CSVDatabase::OnServer("ColorPalettes", "PaletteID", second)};
        Serve("1", "one", "eins");
    }
    void Serve(const std::string& version, const std::string& one, const std::string& other) {
        world.pages["/pkgs/V_2/CSV_" + version + "/Colors.csv"] = "COLORNUMBER\n" + one;
        world.pages["/pkgs/V_2/CSV_" + version + "/ColorPalettes.csv"] = "PaletteID\n" + other;
    }
    bool Download(const std::string& version) {
        std::vector<bool> answers;
        downloader.DownloadDataRuntime("V_2", version, [&](bool succeeded) { answers.push_back(succeeded); });
        world.Run(1);
        EXPECT_THAT(answers, SizeIs(1));
        return answers.at(0);
    }
    void StartFromFiles(const std::string& package, const std::string& csv) {
        Connection::Self().CurrentDatabaseVersion = package;
        Connection::Self().CurrentCSVVersion = csv;
        int answers = 0;
        downloader.LoadDataRuntimeFromFiles([&](bool succeeded) { answers += succeeded; });
        world.Run(1);
        EXPECT_EQ(answers, 1);
    }

    StartUpWorld world;
    DownloaderManager& downloader = world.Add<DownloaderManager>();
    std::shared_ptr<Words> first, second;
};

TEST_F(Tables, ComeBackFromTheirCaches) {
    ASSERT_TRUE(Download("1"));
    first->words.clear();
    // Only the tables are newer than what ships.
    StartFromFiles(downloader.BundledDatabaseVersion, "1");
    EXPECT_THAT(first->words, ElementsAre("one"));
    EXPECT_EQ(first->compiled, 1);

    StartFromFiles(downloader.BundledDatabaseVersion, downloader.BundledCSVVersion);
    EXPECT_THAT(first->words, SizeIs(testing::Gt(10u)));
}

TEST_F(Tables, ABrokenDownloadChangesNothingOnDisk) {
    ASSERT_TRUE(Download("1"));
    Serve("3", "three", "");
    world.pages["/pkgs/V_2/CSV_3/ColorPalettes.csv"] = "";  // no header
    Serve("5", "five", "");
    world.pages["/pkgs/V_2/CSV_5/ColorPalettes.csv"] = R"({"error":"busy","code":7})";  // with status 200
    for (const char* version : {"3", "4: an error page", "5"}) {
        EXPECT_FALSE(Download(version)) << version;
        StartFromFiles("V_2", "1");
        EXPECT_THAT(first->words, ElementsAre("one")) << version;
        EXPECT_THAT(second->words, ElementsAre("eins")) << version;
    }
}

TEST_F(Tables, LinesOfALaterProgramAreLeftOutAndRemembered) {
    ASSERT_TRUE(Download("1"));
    Serve("2", "two\nREFUSED\n\nthree", "REFUSED");
    ASSERT_TRUE(Download("2"));
    for (const char* source : {"the server", "its cache"}) {
        EXPECT_THAT(first->words, ElementsAre("two", "three")) << source;
        EXPECT_THAT(first->unread, ElementsAre("REFUSED")) << source;
        EXPECT_THAT(second->words, ElementsAre("eins")) << source << ": where nothing can be read, all stays";
        EXPECT_THAT(second->unread, ElementsAre("")) << source;
        StartFromFiles("V_2", "2");
    }
    Serve("3", "two", "zwei");
    ASSERT_TRUE(Download("3"));
    EXPECT_THAT(first->unread, IsEmpty());
}

TEST_F(Tables, ThoseThatAFullDiskRefusesServeThisRun) {
    ASSERT_TRUE(Download("1"));
    Serve("2", "two", "zwei");
    {
        const engine::InterruptedFileSystem full(1, engine::Interruption::Stop);
        EXPECT_TRUE(Download("2"));
    }
    EXPECT_THAT(first->words, ElementsAre("two"));
    EXPECT_EQ(Connection::Self().CurrentCSVVersion, "2");
    EXPECT_FALSE(world.application.GetPreferences().Has(Connection::CSVVersion_PPKey)) << "the next start asks again";
    StartFromFiles("V_2", "1");
    EXPECT_THAT(first->words, ElementsAre("one"));
}

TEST_F(Tables, AnUnreadableCacheIsMadeAnewAndFetchedAtTheNextChance) {
    for (const char* damaged : {"{\"words\":[\"ei", "{}", "{\"words\":null}"}) {
        ASSERT_TRUE(Download("1"));
        Connection::Self().UpdateCSVVersion("1");
        const std::string cache = downloader.DownloadDatabases[1].GetFilePath();
        ASSERT_TRUE(engine::WriteFileAtomically(cache, damaged));
        StartFromFiles("V_2", "1");
        EXPECT_THAT(first->words, ElementsAre("one"));
        EXPECT_THAT(second->words, SizeIs(testing::Gt(5u))) << damaged;
        EXPECT_EQ(engine::ReadFileOrEmpty(cache), engine::json::Write(*second)) << damaged;
        EXPECT_FALSE(world.application.GetPreferences().Has(Connection::CSVVersion_PPKey)) << damaged;
    }
    ASSERT_TRUE(Download("1"));
    ASSERT_TRUE(engine::WriteFileAtomically(downloader.DownloadDatabases[1].GetFilePath(), "{\"words\":[]}"));
    StartFromFiles("V_2", "1");
    EXPECT_THAT(second->words, IsEmpty()) << "a table may have no rows";
}

TEST_F(Tables, AnUnreadableCacheIsFetchedAtOnceWithANetwork) {
    ASSERT_TRUE(Download("1"));
    Connection::Self().UpdateCSVVersion("1");
    Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
    const std::string cache = downloader.DownloadDatabases[1].GetFilePath();
    ASSERT_TRUE(engine::WriteFileAtomically(cache, "{\"words\":[\"ei"));
    StartFromFiles("V_2", "1");
    EXPECT_THAT(second->words, ElementsAre("eins"));
    EXPECT_EQ(engine::ReadFileOrEmpty(cache), "{\"words\":[\"eins\"]}");
    EXPECT_TRUE(world.application.GetPreferences().Has(Connection::CSVVersion_PPKey));

    // The server has them no longer.
    ASSERT_TRUE(engine::WriteFileAtomically(cache, ""));
    world.pages.clear();
    StartFromFiles("V_2", "1");
    EXPECT_THAT(first->words, ElementsAre("one"));
    EXPECT_THAT(second->words, SizeIs(testing::Gt(5u)));
    EXPECT_FALSE(world.application.GetPreferences().Has(Connection::CSVVersion_PPKey));
}

}  // namespace
}  // namespace ostrel
