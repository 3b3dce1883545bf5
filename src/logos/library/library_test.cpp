#include <gmock/gmock.h>

#include "engine/core/files/interrupted_file_system.h"
#include "logos/library/test_logos.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using Library = LogosTest;

TEST_F(Library, TheListFillsTheTablesAndKnowsTheNames) {
    auto& wolf = Serve(42, "Wolf");
    wolf.TeamIDs = {"T", "not ours"};
    wolf.ClubIDs = {"77"};
    wolf.PatchesTracking = {{.brochureCode = "B1"}, {.brochureCode = "B1"}, {.brochureCode = "B2"}};
    Serve(42, "Twin").TeamIDs = {"T"};
    int answers = 0;
    library->OnLogoLibraryOpen([&] { ++answers; });
    library->OnLogoLibraryOpen([&] { ++answers; });
    EXPECT_TRUE(dialogs->IsLoading());
    Settle();

    EXPECT_EQ(answers, 1) << "the second came while the first was under way";
    EXPECT_FALSE(dialogs->IsLoading());
    const engine::HttpRequest& sent = machine.http.Requests().back();
    EXPECT_EQ(sent.address, "http://host/list/1001");
    EXPECT_EQ(sent.headers, (engine::HttpFields{{"Authorization", "Bearer token-of-anna"}}));
    const LogoDataPtr logo = library->SearchLogoDataByHash(served[0].Hash);
    ASSERT_TRUE(logo);
    EXPECT_EQ(logo->LogoName, "Wolf");
    EXPECT_THAT(logo->TeamNames, ElementsAre("Lupi"));
    EXPECT_THAT(logo->ClubNames, ElementsAre("Wolves"));
    EXPECT_THAT(logo->BrochureCodes, ElementsAre("B1", "B2"));
    EXPECT_THAT(library->GetTeamIDRelatedLogos("T"), ElementsAre("42"));
}

TEST_F(Library, AListIsReadAgainOnlyWhenItHasChangedButItsNamesAlways) {
    const auto first = [&] {
        LogoDataPtr logo;
        library->GetLogoList([&](const LogoLibraryList* list) { logo = list->logoList.at(0); });
        Settle();
        return logo;
    };
    Serve(42, "Wolf").TeamIDs = {"T"};
    const LogoDataPtr wolf = first();
    team->Name = "Volpi";
    EXPECT_EQ(first(), wolf);
    EXPECT_THAT(wolf->TeamNames, ElementsAre("Volpi"));
    served[0].LogoName = "Lynx";
    EXPECT_EQ(first()->LogoName, "Lynx");
}

TEST_F(Library, AFailedListIsToldAndCanBeTriedAgain) {
    Serve(42);
    for (const auto& [service, status] : {std::pair("/clubs", 500), std::pair("/list", 401), std::pair("/list", 200)}) {
        failing = {{service, status}};
        library->GenerateDictionaries({});
        Settle();
        EXPECT_TRUE(WasTold()) << service << " " << status;
    }
    failing.clear();
    library->GenerateDictionaries({});
    Settle();
    EXPECT_TRUE(library->SearchLogoDataById("42"));
}

TEST_F(Library, AShopWithoutClubsIsAskedForThemOnce) {
    clubs = "[]";
    for (int search = 0; search < 2; ++search) {
        library->GetLogoList([](const LogoLibraryList*) {}, {});
        Settle();
    }
    EXPECT_EQ(Requests("/clubs"), 1);
    EXPECT_EQ(Requests("/list"), 2);
}

TEST_F(Library, WhatWasAskedForOneShopNeverReachesTheNext) {
    Serve(42);
    library->currentClubs.emplace_back();
    library->areClubsKnown = true;
    Put("LogoLibraryCache/41_preview.png", Png());
    std::string path = "no answer";
    library->GenerateDictionaries([] { ADD_FAILURE(); });
    library->DownloadLogoVector(LogoData(served[0]), [&](const std::string& answer) { path = answer; });
    users->Logout();
    Settle();

    EXPECT_EQ(path, "");
    EXPECT_FALSE(library->SearchLogoDataById("42"));
    EXPECT_TRUE(library->currentClubs.empty());
    EXPECT_FALSE(engine::FolderExists(Path("LogoLibraryCache")));
}

TEST_F(Library, EachHashIsAskedForOnceAndThreeAtATime) {
    const std::string hash = Serve(42).Hash;
    std::string heard;
    const auto note = [&](const LogoDataPtr& logo) { heard += logo ? logo->id + " " : "none "; };
    machine.http.HoldReplies(true);
    library->GetLogoByHash(hash, [&](const LogoDataPtr&) { library->GetLogoByHash(hash, note); });
    for (const std::string& each : {hash, std::string("a/../b"), std::string("c"), std::string("d")})
        library->GetLogoByHash(each, note);
    Settle();
    ASSERT_EQ(machine.http.HeldRequests().size(), 3u);
    EXPECT_EQ(machine.http.HeldRequests()[1].address, "http://host/hash/a%2F%2E%2E%2Fb");

    machine.http.HoldReplies(false);
    machine.http.ReleaseAll();
    Settle();
    library->GetLogoByHash("d", note);
    EXPECT_EQ(heard, "42 42 none none none none ");
    EXPECT_EQ(Requests("/hash/"), 4) << "a failure is kept, too";

    library->ClearLogoByHashCacheDictionaryAndRequestQueue();
    library->GetLogoByHash("d", [](const LogoDataPtr&) { ADD_FAILURE(); });
    machine.Step();
    library->ClearLogoByHashCacheDictionaryAndRequestQueue();
    Settle();
}

TEST_F(Library, APreviewComesFromMemoryOrDiskOnceItWasFetched) {
    Serve(42);
    library->GenerateDictionaries({});
    Settle();
    const auto preview = [&](const std::string& id) {
        LogoLibraryManager::TexturePtr texture;
        library->GetLogoPreview(id, "", [&](const auto& answer) { texture = answer; });
        Settle();
        return texture;
    };
    const auto first = preview("42");
    EXPECT_EQ(first->Width(), 4);
    EXPECT_EQ(preview("42"), first);
    library->DestroyLogoPreviewByID("42");
    EXPECT_NE(preview("42"), first);
    EXPECT_EQ(Requests("/preview/42/300"), 1);

    failing["/preview/"] = 200;
    EXPECT_EQ(preview("43")->Width(), 1) << "what came is no picture";
    EXPECT_FALSE(engine::FileExists(library->GetPreviewPathByLogoID("43")));
}

TEST_F(Library, ACachedVectorCountsOnlyWithTheRightHash) {
    LogoData logo(Serve(42));
    logo.hash = engine::ToUpper(logo.hash);
    Put("LogoLibraryCache/42_vector.pdf", "an older one");
    for (int i = 0; i < 2; ++i) {
        std::string bytes;
        library->GetLogoVector(logo, [&](const std::string& path) { bytes = engine::ReadFileOrEmpty(path); });
        Settle();
        EXPECT_EQ(bytes, VectorOf(42));
    }
    EXPECT_EQ(Requests("/vector/"), 1);
}

TEST_F(Library, NamesFromOutsideReachNeitherTheDiskNorTheService) {
    for (const auto& [id, extension] :
         {std::pair("../42", "pdf"), std::pair("42", "pdf/../../x"), std::pair("42", "")}) {
        std::string path = "no answer";
        LogoData logo;
        logo.id = id;
        logo.LogoExtension = extension;
        library->DownloadLogoVector(logo, [&](const std::string& answer) { path = answer; });
        EXPECT_EQ(path, "") << id << " " << extension;
    }
    EXPECT_TRUE(machine.http.Requests().empty());

    const std::string before = Loaded();
    for (const char* name : {"", ".", ".."}) {
        library->cacheDirectoryName = name;
        library->ClearAll();
    }
    EXPECT_EQ(Loaded(), before);
}

TEST_F(Library, TheProbeTakesAnyAnswerThatIsNoError) {
    EXPECT_TRUE(library->IsLogoCheckServiceAvailable()) << "nobody has asked yet";
    for (const auto& [status, isAvailable] : {std::pair(204, true), std::pair(200, true), std::pair(500, false)}) {
        failing["/check"] = status;
        library->SetLogoCheckAPIServiceAvailable();
        Settle();
        EXPECT_EQ(library->isLogoCheckServiceAvailable, isAvailable) << status;
    }
    failing["/check"] = 200;
    EXPECT_FALSE(library->IsLogoCheckServiceAvailable());
    Settle();
    EXPECT_TRUE(library->IsLogoCheckServiceAvailable()) << "for the next try";
}

TEST(LogoCache, TheOldestGoUntilItFits) {
    struct Case {
        float megabytes;
        int filesToPreserve;
        bool canDelete;
        std::string left;
    };
    for (const Case& c :
         {Case{2.5f, 2, true, "cd"}, Case{0, 3, true, "bcd"}, Case{4, 0, true, "abcd"}, Case{0, 0, false, "abcd"}}) {
        const engine::TemporaryFolder folder;
        LogoCache cache(folder.Path());
        for (const char* name : {"a", "b", "c", "d"}) {
            const QuickDisk disk;
            ASSERT_TRUE(cache.Store(folder / name, std::string(1 << 20, 'x')));
        }
        const engine::InterruptedFileSystem disk(c.canDelete ? 1000 : 1, engine::Interruption::Stop);
        cache.Prune({c.megabytes, c.filesToPreserve});
        std::string left;
        for (const std::string& path : engine::ListFiles(folder.Path())) left += engine::FileName(path);
        EXPECT_EQ(left, c.left) << c.megabytes << " " << c.filesToPreserve;
    }
}

}  // namespace
}  // namespace ostrel
