#include "engine/ui/controls/tabs.h"
#include "logos/browser/logo_browser_manager.h"
#include "logos/browser/logo_library_scroll_view.h"
#include "logos/library/test_logos.h"

namespace ostrel {
namespace {

struct LogoBrowser : LogosTest {
    LogoBrowserManager* browser = nullptr;
    std::optional<ChosenLogo> chosen;
    int cancelled = 0;

    LogoBrowser() {
        RegisterLogoBrowserPanels();
        browser = AddScreen<LogoBrowserManager>(machine.scene, "LogoBrowser", layers::kLogoBrowser);
    }
    void Show(bool isTeamLogo = false) {
        chosen.reset();
        browser->ShowLogoBrowser(
            kit, [this](const ChosenLogo& logo) { chosen = logo; }, [this] { ++cancelled; }, isTeamLogo);
        Settle();
    }
    engine::Object& Part(const char* name) { return *browser->GetObject().FindDeep(name); }
    void Press(engine::Object& holder) {
        holder.GetInChildren<UI_Button>()->Click();
        Settle();
    }
    engine::RecyclingList& Grid() { return *Part("myScroller").Get<engine::RecyclingList>(); }
    engine::Toggle& TeamFilter() { return *Part("teamSectionFilters").GetInChildren<engine::Toggle>(); }
};

TEST_F(LogoBrowser, TheLibraryIsForShopsAndTheLastTabIsKept) {
    const auto state = [&](bool isTeamLogo) {
        Show(isTeamLogo);
        const engine::Tabs& tabs = *Part("tabs").Get<engine::Tabs>();
        return std::pair(tabs.Tab(1)->IsActive(), tabs.Index());
    };
    EXPECT_EQ(state(false), std::pair(true, 1));
    EXPECT_EQ(state(true), std::pair(false, 0));
    EXPECT_EQ(state(false), std::pair(true, 0));
    users->GetCurrentUserData()->Type = OstrelUserData::UserType::Agent;
    EXPECT_EQ(state(false), std::pair(false, 0));
    EXPECT_EQ(cancelled, 3) << "each opener hears of its end";
}

TEST_F(LogoBrowser, AnImportKnowsNothingOfTheTileChosenBefore) {
    AddToKit("CREST.png", "CREST.pdf");
    PutInto(*kit, "CREST.png", Png());
    PutInto(*kit, "CREST.pdf", "drawing");
    kit->GetRelatedFileInfoByFilename("CREST.png")->FingerPrint = "CREST";
    Show(true);
    Press(Part("logosContainer"));
    Press(Part("ConfirmButton"));
    ASSERT_TRUE(chosen);
    EXPECT_TRUE(chosen->IsFromVector());

    Show(true);
    Press(Part("logosContainer"));
    machine.pickers.AnswerNext(Put("own/photo.png", Png(8, 8)));
    Press(Part("fromFolders"));
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->texture->Width(), 8);
    EXPECT_FALSE(chosen->IsFromVector());
    EXPECT_FALSE(browser->IsOpen());
}

// A photo takes seconds to read.
TEST_F(LogoBrowser, WhoLeavesWhileAPictureIsReadGetsNone) {
    machine.pickers.AnswerNext(Put("own/photo.png", Png(8, 8)));
    Show(true);
    Part("fromFolders").GetInChildren<UI_Button>()->Click();
    while (!dialogs->IsLoading()) machine.Step();
    browser->OnCancelPressed();
    EXPECT_FALSE(dialogs->IsLoading());
    Settle();
    EXPECT_FALSE(chosen);
    EXPECT_EQ(cancelled, 1);
}

TEST_F(LogoBrowser, WhoStoresThePictureGetsItEncoded) {
    browser->ShowLogoBrowser(kit, [this](const ChosenLogo& logo) { chosen = logo; }, {}, true, true);
    machine.pickers.AnswerNext(Put("own/photo.jpg", engine::EncodeJpeg({8, 8, {200, 16, 46, 255}}, 90)));
    Press(Part("fromFolders"));
    ASSERT_TRUE(chosen && chosen->png);
    EXPECT_EQ(*chosen->png, engine::EncodePng(chosen->texture->Pixels()));
}

// With a larger file, the whole save could never be sent.
TEST_F(LogoBrowser, APhotoIsStoredNoLargerThanItCanBeSent) {
    engine::Picture photo(200, 100);
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 200; ++x)
            photo.At(x, y) = {uint8_t(x * y * 7), uint8_t(x * x + y * 31), uint8_t(y * x), 255};
    import->mostBytes = std::ssize(engine::EncodePng(photo)) / 3;
    browser->ShowLogoBrowser(kit, [this](const ChosenLogo& logo) { chosen = logo; }, {}, true, true);
    machine.pickers.AnswerNext(Put("own/photo.jpg", engine::EncodeJpeg(photo, 20)));
    Press(Part("fromFolders"));
    ASSERT_TRUE(chosen && chosen->png);
    EXPECT_LE(std::ssize(*chosen->png), import->mostBytes);
    EXPECT_NEAR(chosen->texture->Width(), 2 * chosen->texture->Height(), 2);
    EXPECT_EQ(*chosen->png, engine::EncodePng(chosen->texture->Pixels())) << "an eraser begins with it";
}

TEST_F(LogoBrowser, TheImportedLogoComesFirstNextTime) {
    const std::string photo = engine::EncodeJpeg({8, 8, {200, 16, 46, 255}}, 90);
    for (const auto& [name, fingerprint] :
         {std::pair("A.png", std::string("A")), std::pair("B.png", engine::Md5Upper(photo))}) {
        AddToKit(name);
        PutInto(*kit, name, Png());
        kit->GetRelatedFileInfoByFilename(name)->FingerPrint = fingerprint;
    }
    const auto first = [&] {
        Show(true);
        return Part("logosContainer").Child(0)->Get<LogoBrowserLogoTemplateBehaviour>()->Info().RFI.FileName;
    };
    EXPECT_EQ(first(), "A.png");
    machine.pickers.AnswerNext(Put("own/photo.jpg", photo));
    Press(Part("fromFolders"));
    machine.Run(0.1);
    EXPECT_EQ(first(), "B.png");
}

TEST_F(LogoBrowser, ADownloadThatEndsAfterTheClosingReachesNobody) {
    Serve(42);
    Show();
    Press(Grid().CellOf(0)->GetObject());
    machine.http.HoldReplies(true);
    Press(Part("ConfirmButton"));
    ASSERT_TRUE(dialogs->IsLoading());
    browser->OnCancelPressed();
    EXPECT_FALSE(dialogs->IsLoading());

    machine.http.HoldReplies(false);
    Show();
    machine.http.ReleaseAll();
    Settle();
    EXPECT_FALSE(chosen);
    EXPECT_EQ(cancelled, 1);
}

TEST_F(LogoBrowser, OnlyThePreviewsOnTheScreenAreHeld) {
    const QuickDisk disk;
    for (int code = 1; code <= 100; ++code) Serve(code);
    const auto isHeld = [&](const char* id) { return static_cast<bool>(library->SearchLogoDataById(id)->preview); };
    Show();
    EXPECT_EQ(Grid().Count(), 15);
    EXPECT_TRUE(isHeld("1") && !isHeld("100"));
    Grid().SetVerticalPosition(0);
    Settle();
    EXPECT_TRUE(!isHeld("1") && isHeld("100"));
    Grid().SetVerticalPosition(1);
    Settle();
    EXPECT_TRUE(isHeld("1"));
    EXPECT_EQ(Requests("/preview/1/"), 1) << "it came back from the disk";
}

TEST_F(LogoBrowser, AWhiteLogoStandsOnADarkGround) {
    engine::Picture wordmark(4, 2);  // on nothing
    wordmark.At(1, 1) = {255, 255, 255, 255};
    for (const bool isWhite : {false, true}) {
        if (isWhite) preview = engine::EncodePng(wordmark);
        served.clear();
        Serve(isWhite ? 43 : 42);
        Show();
        EXPECT_EQ(Grid().CellOf(0)->GetObject().FindDeep("behindWhite")->IsActive(), isWhite);
        browser->OnCancelPressed();
    }
}

TEST_F(LogoBrowser, ASearchWaitsForAPauseAndAFilterForASecond) {
    Serve(42, "Wolf").TeamIDs = {"T"};
    Show();
    auto& search = *Part("searchBarInputField").Get<engine::InputField>();
    machine.http.ClearRequests();
    for (const char* typed : {"b", "be", "bear"}) {
        search.SetText(typed);
        machine.Run(0.5);
    }
    EXPECT_EQ(Requests("/list/"), 0);
    machine.Run(1);
    EXPECT_TRUE(Part("noResultGO").IsActive());

    Press(Part("resetFiltersButton"));
    TeamFilter().SetOn(true);
    TeamFilter().SetOn(false);
    Settle();
    EXPECT_TRUE(TeamFilter().IsOn());
    EXPECT_EQ(Grid().Count(), 2) << "the team's name, and its logo";
    const engine::Toggle& byTeam = *Part("teamGroupByToggle").Get<engine::Toggle>();
    EXPECT_TRUE(byTeam.IsOn() && !byTeam.IsInteractable());
}

TEST_F(LogoBrowser, AFailedListShowsTheLastOneButNeverAnotherShops) {
    Serve(42).TeamIDs = {"T"};
    Show();
    failing["/list"] = 500;
    Press(Part("RefreshButton"));
    EXPECT_TRUE(WasTold());
    EXPECT_EQ(Grid().Count(), 1);

    library->OnAccountSwitched();
    EXPECT_EQ(cancelled, 1);
    Show();
    EXPECT_EQ(Grid().Count(), 0);
    EXPECT_FALSE(Part("teamSectionFilters").IsActive());
    EXPECT_FALSE(Part("loadingList").IsActive());
}

}  // namespace
}  // namespace ostrel
