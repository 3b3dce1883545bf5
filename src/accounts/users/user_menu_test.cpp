#include <gmock/gmock.h>

#include "accounts/users/fake_user_sync.h"
#include "accounts/users/sync_failures.h"
#include "accounts/users/test_accounts.h"
#include "accounts/users/user_menu_behaviour.h"
#include "engine/driver/finder.h"
#include "engine/ui/panels/panels.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/texts/catalog_manager.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Inboxes : IStoreInbox, IClubShopInbox, ICustomFlowInbox {
    int store = 0, clubShop = 0, supply = 0, custom = 0;
    int GetPendingSubmissions() override { return store; }
    void CloseIfOpen() override {}
    int GetClubShopNotifications() override { return clubShop; }
    int GetSupplyNotifications() override { return supply; }
    void OpenClubShop() override {}
    void OpenSupply() override {}
    int GetNotifications() override { return custom; }
    void Open() override {}
};

class UserMenu : public testing::Test, public AccountsWorld {
protected:
    UserMenu() {
        CatalogManager::Reset();
        RegisterFoundationPanels();
        RegisterAccountPanels();
        ModalManager::Create(scene);
        panel = engine::Panels::Self().Load<UserMenuBehaviour>("UserMenu", interface.AddCanvas(scene, "Canvas"));
        Pass(0.1);
    }
    void Press(const std::string& target) {
        Pass(0.6);  // fades and gates
        std::string reason;
        const auto visible = engine::FindVisible(interface);
        const engine::Seen* seen = engine::FindTarget(visible, target, reason);
        if (seen) reason = engine::WhyNotPressable(interface, *seen);
        ASSERT_EQ(reason, "") << target;
        const glm::vec2 at = interface.ToPixels(seen->box.Centre());
        for (auto kind : {engine::InputEvent::Kind::PointerMove, engine::InputEvent::Kind::PointerDown,
                          engine::InputEvent::Kind::PointerUp}) {
            interface.GetInput().Add({.kind = kind, .position = at});
            Step();
        }
        Pass(0.6);
    }
    bool CanPress(const std::string& target) {
        std::string reason;
        const auto visible = engine::FindVisible(interface);
        const engine::Seen* seen = engine::FindTarget(visible, target, reason);
        return seen && engine::WhyNotPressable(interface, *seen).empty();
    }
    void Type(const std::string& target, const std::string& text) {
        Press(target);
        using enum engine::InputEvent::Kind;
        const engine::InputEvent events[] = {{.kind = KeyDown, .key = engine::Key::LeftControl},
                                             {.kind = KeyDown, .key = engine::Key::A},
                                             {.kind = KeyUp, .key = engine::Key::A},
                                             {.kind = KeyUp, .key = engine::Key::LeftControl},
                                             {.kind = engine::InputEvent::Kind::Text, .text = text}};
        for (const auto& event : events) {
            interface.GetInput().Add(event);
            Step();
        }
    }
    // And signs out.
    void ExpectQuestionAtSignOut() {
        for (const char* answer : {"cancel", "confirm"}) {
            Press("logout");
            EXPECT_FALSE(User().IsGuest());
            Press(answer);
        }
        EXPECT_TRUE(User().IsGuest());
    }
    // Empty when it is hidden.
    std::string Shown(const std::string& name) {
        for (const engine::Seen& seen : engine::FindVisible(interface))
            if (seen.object->Name() == name) return seen.text;
        return {};
    }

    FakeSaveFolders folders;
    Inboxes inboxes;
    FakeUserSync sync;
    engine::Ref<UserMenuBehaviour> panel;
};

TEST_F(UserMenu, BadgesCountWhatWaits) {
    const struct {
        const char* user;
        int store, clubShop, supply, custom;
        std::vector<std::string> shown;  // on the user's button, then on each inbox
    } cases[] = {
        {"anna.shop", 2, 1000, 0, 3, {"999", "2", "999", "", "3"}},
        {"anna.shop", 0, 0, 0, 0, {"", "", "", "", ""}},
        {"carl.sales", 5, 1, 5, 4, {"1", "", "1", "", "4"}},
        {"carl.sales", 5, 0, 5, 4, {"", "", "", "", ""}},
    };
    for (const auto& [user, store, clubShop, supply, custom, shown] : cases) {
        SCOPED_TRACE(user);
        inboxes.store = store;
        inboxes.clubShop = clubShop;
        inboxes.supply = supply;
        inboxes.custom = custom;
        ASSERT_EQ(SignIn(user), 200);
        panel->OnUserButtonClick();
        Pass(0.5);
        EXPECT_EQ((std::vector{Shown("userBadge"), Shown("storeInboxBadge"), Shown("clubShopBadge"),
                               Shown("supplyBadge"), Shown("customFlowBadge")}),
                  shown);
        panel->OnLogoutButtonClick();
        Pass(0.5);
        EXPECT_EQ(Shown("userBadge"), "");
    }
}

TEST_F(UserMenu, SigningOutAsksWhenSomethingCouldNotBeKept) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    saves.hasUnsavedWork = true;
    panel->OnUserButtonClick();
    ExpectQuestionAtSignOut();
}

TEST_F(UserMenu, AnAgentIsAskedBeforeHeLeavesAShopWithUnsentWork) {
    const auto team = std::make_shared<SavedataTeam>("T");
    team->AddKit(std::make_shared<SavedataKit>());
    ASSERT_EQ(SignIn("aldo.agent"), 200);
    const auto work = [&] {
        accounts->ChangeStoreProfile(accounts->StoreInfoDict().All().front());
        Pass(1);
        folders.store.SavedataDatabase.Teams = {team};
        panel->OnUserButtonClick();
    };
    const auto isAtWork = [&] { return accounts->GetCurrentUserData(true)->currentAgentStoreInfo != nullptr; };
    work();
    team->Kits[0]->Status = Enums::CloudSyncStatus::EditedLocally;
    sync.calls.clear();
    Press("logoutStoreBtn");
    EXPECT_THAT(sync.calls, ElementsAre("reset", "pass")) << "it may be sent while he reads";
    Press("cancel");
    EXPECT_TRUE(isAtWork());
    Press("logoutStoreBtn");
    Press("confirm");
    EXPECT_FALSE(isAtWork());

    work();
    team->Kits[0]->Status = Enums::CloudSyncStatus::Synced;
    Press("logoutStoreBtn");
    EXPECT_FALSE(isAtWork()) << "nothing to ask";
}

// The shop waits for the laboratory's answer, which lies on a device where nobody is signed in.
TEST_F(UserMenu, SigningOutAsksWhenSomethingHasNotBeenSent) {
    const auto team = std::make_shared<SavedataTeam>("T");
    team->AddKit(std::make_shared<SavedataKit>());
    for (const char* user : {"lara.lab", "anna.shop"}) {
        ASSERT_EQ(SignIn(user), 200);
        folders.store.SavedataDatabase.Teams = {team};
        team->Kits[0]->Status = Enums::CloudSyncStatus::EditedLocally;
        panel->OnUserButtonClick();
        ExpectQuestionAtSignOut();
    }
}

TEST_F(UserMenu, WhatCanBeSentIsSentBeforeSigningOut) {
    const auto team = std::make_shared<SavedataTeam>("T");
    team->AddKit(std::make_shared<SavedataKit>());
    ASSERT_EQ(SignIn("anna.shop"), 200);
    folders.store.SavedataDatabase.Teams = {team};
    team->Kits[0]->Status = Enums::CloudSyncStatus::EditedLocally;
    panel->OnUserButtonClick();
    sync.isBusy = true;
    Press("logout");
    ModalManager::Self()->OnCancel();  // Escape
    Pass(11);
    EXPECT_FALSE(CanPress("confirm"));
    Press("logout");
    Pass(8);
    EXPECT_FALSE(CanPress("confirm"));
    Pass(2);
    Press("cancel");  // it takes too long
    Press("logout");
    team->Kits[0]->Status = Enums::CloudSyncStatus::Synced;
    EXPECT_FALSE(User().IsGuest());
    Pass(1);
    EXPECT_TRUE(User().IsGuest()) << "nothing to ask";
}

TEST_F(UserMenu, WithoutTheListOfShopsNobodySaysThatAnAgentHasNone) {
    for (int tries = 0; tries < 2; ++tries) Fail("/api/stores", 500);
    ASSERT_EQ(SignIn("aldo.agent"), 200);
    panel->OnUserButtonClick();
    Press("selectStoreBtn");
    EXPECT_EQ(Shown("title"), "Network error");
}

TEST_F(UserMenu, TheFormTellsWhatWentWrong) {
    const struct {
        const char* user;
        const char* password;
        std::function<void()> prepare;
        const char* error;
        bool canRetry;
    } cases[] = {
        {"anna.shop", "wrong", [] {}, "User name or password is wrong", false},
        {"anna.shop", "demo", [&] { Fail("/api/login", 500); }, "Sign-in is not possible right now. Try again later.",
         true},
        {"anna.shop", "demo", [&] { Fail("/api/role", 200, "[]"); },
         "Sign-in is not possible right now. Try again later.", true},
        {"anna.shop", "demo", [&] { Fail("/api/stores", 500); }, "Sign-in is not possible right now. Try again later.",
         true},
        {"anna.shop", "demo", [&] { Fail("/api/login", 503); }, "Sign-in is not possible right now. Try again later.",
         true},
        {"nora.none", "demo", [] {}, "Sign-in is not possible right now. Try again later.", true},
        {"anna.shop", "demo", [&] { http.SetOnline(false); }, "No connection to the service", true},
    };
    Press("userButton");
    Type("username", "anna.shop");
    EXPECT_FALSE(CanPress("signIn"));
    for (const auto& [user, password, prepare, error, canRetry] : cases) {
        SCOPED_TRACE(error);
        prepare();
        Type("username", user);
        Type("password", password);
        Press("signIn");
        EXPECT_EQ(Shown("errorMessage"), error);
        EXPECT_EQ(CanPress("signIn"), canRetry);
        EXPECT_TRUE(CanPress("back"));
    }
    http.SetOnline(true);
    Type("password", "demo");
    Press("signIn");
    EXPECT_EQ(Shown("errorMessage") + Shown("username"), "") << "closed";
    EXPECT_EQ(Shown("userInfoText"), "Anna Rossi | Demo Sport Parma");
}

TEST_F(UserMenu, AFormClosedMeanwhileSignsNobodyIn) {
    for (const int answered : {0, 2, 3}) {
        SCOPED_TRACE(answered);
        Press("userButton");
        Type("username", "anna.shop");
        Type("password", "demo");
        http.HoldReplies(true);
        Press("signIn");
        for (int i = 0; i < answered; ++i) http.Release(), Pass(0.1);
        panel->CloseLoginPanel();
        http.HoldReplies(false);
        http.ReleaseAll();
        Pass(1);
        EXPECT_TRUE(User().IsGuest());
        EXPECT_THAT(saves.steps, IsEmpty());
        EXPECT_EQ(Shown("username"), "");
    }
}

TEST_F(UserMenu, ErrorsOfTheSynchronisationCanBeResolved) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    Pass(0.1);
    EXPECT_FALSE(CanPress("errorsButton"));
    sync.failed = {{"5", nullptr, "Lost"}};
    panel->UpdateSyncingInfo(4);
    Pass(0.1);
    EXPECT_EQ(Shown("syncInfoText"), "Synchronising (4)");
    EXPECT_EQ(Shown("errorsButton"), "Errors (1)");
    sync.isBusy = true;
    Pass(0.1);
    EXPECT_FALSE(CanPress("errorsButton"));
    sync.isBusy = false;
    sync.calls.clear();
    Press("errorsButton");
    EXPECT_THAT(Shown("message"), testing::HasSubstr("\"Lost\""));
    Press("cancel");
    Press("errorsButton");
    Press("confirm");
    EXPECT_THAT(sync.calls, ElementsAre("off", "on", "off", "on", "resolve", "pass", "on"));
    sync.calls.clear();
    Press("errorsButton");
    ModalManager::Self()->ShowModal("Another", "dialog takes its place", "Continue");
    EXPECT_THAT(sync.calls, ElementsAre("off", "on"));

    Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::OFFLINE);
    panel->UpdateSyncingInfo(0);
    Pass(0.1);
    EXPECT_EQ(Shown("syncInfoText"), "");
    EXPECT_EQ(Shown("errorsButton"), "Network error");
}

TEST_F(UserMenu, FailuresAreListedByKind) {
    const auto kit = [](const std::string& id, const std::string& name) {
        auto save = std::make_shared<SavedataKit>();
        save->SetID(id);
        save->SetName(name);
        return save;
    };
    const auto team = [](const std::string& id, const std::string& name) {
        auto save = std::make_shared<SavedataTeam>(id);
        save->Name = name;
        return save;
    };
    OstrelSavedata store;
    const auto lupi = team("A", "AC Lupi"), falchi = team("B", "Falchi");
    const auto home = kit("1", "Home"), away = kit("2", "Away"), lone = kit("3", "Lone");
    lupi->AddKit(away);
    falchi->AddKit(home);
    store.SavedataDatabase.Teams = {lupi, falchi};
    away->SetWorkflowStatus(WorkflowStatus::DELETED);
    const std::string text =
        DescribeFailures({{"5", nullptr, "Lost"}, {"1", home}, {"3", lone}, {"2", away}, {"A", lupi}}, store);
    EXPECT_EQ(text,
              "<b>Teams</b>:\n\"AC Lupi\" \n\n"
              "<b>Brochures</b>:\n\"AC Lupi\" - \"Away\" - Deleted\n\"Falchi\" - \"Home\" \n"
              "<i>Team not found</i> - \"Lone\" \n\n"
              "<b>Not downloaded</b>\n\"Lost\"\n");
}

}  // namespace
}  // namespace ostrel
