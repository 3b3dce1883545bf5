/*
 * Tests how a person signs in, keeps a session and loses it, with the services, the clock and the
 * saves all under the test's control. A test plans the replies with Fail, HoldReplies or
 * SetOnline, then signs in or lets time pass, and reads the outcome from User(), the sign-in code
 * and saves.steps, the ordered record of which folder was opened or closed. StartProgram stands
 * for a new run: it begins with empty steps but keeps what the previous run stored, which the
 * silent sign-in relies on. The last tests check folder names, addresses, the table of shops and
 * the reading of replies directly.
 */
#include <gmock/gmock.h>

#include "accounts/users/account_replies.h"
#include "accounts/users/fake_user_sync.h"
#include "accounts/users/last_year_date_handler.h"
#include "accounts/users/test_accounts.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using UserType = OstrelUserData::UserType;
using std::chrono::hours;

// GoogleTest builds a new fixture for each test, so state in AccountsWorld carries over only
// between the rows of one table, not between tests.
class Accounts : public testing::Test, public AccountsWorld {
protected:
    void LosePassword() {  // a desktop may keep none, or lock it again
        // The key has to match the one the sign-in stores under. The expectation below notices a
        // mismatch, because the stored user would then still be found.
        secrets.Delete("sign-in " + application.DeviceId());
        EXPECT_FALSE(OstrelUserManager::PreviousLoggedUserDataExist());
    }
};

TEST_F(Accounts, EveryPersonGetsTheirPlace) {
    const struct {
        const char* user;
        const char* password;
        int code;
        UserType type;
        std::vector<std::string> folders;
        const char* role;  // as others read it
    } cases[] = {
        {"anna.shop", "demo", 200, UserType::Store, {"1001"}, "Demo Sport Parma"},
        {"liam.shop", "demo", 200, UserType::Store, {"1002"}, "Demo Teamwear Leeds"},
        {"aldo.agent", "demo", 200, UserType::Agent, {"AG01"}, "Agent"},
        {"lara.lab", "demo", 200, UserType::Lab, {"LAB"}, "Lab"},
        {"carl.sales", "demo", 200, UserType::Commercial, {"SALES"}, "Commercial"},
        {"cora.custom", "demo", 200, UserType::Custom, {"CUSTOM"}, "Custom"},
        {"ada.admin", "demo", 200, UserType::Admin, {"ADMIN"}, "Admin"},
        {"nora.none", "demo", 500, UserType::Guest, {}, "Guest"},
        {"rita.refused", "demo", 401, UserType::Guest, {}, "Guest"},
        {"anna.shop", "wrong", 401, UserType::Guest, {}, "Guest"},
    };
    // One world serves all rows, so each begins with StartProgram and ends signed out; otherwise
    // the steps or the stored user of one row would count in the next.
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.user);
        StartProgram();
        EXPECT_EQ(SignIn(expected.user, expected.password), expected.code);
        EXPECT_EQ(User().Type, expected.type);
        // For a refused row this is an empty list: a failed sign-in opens nothing, not even the
        // guest's folder.
        EXPECT_EQ(saves.steps, expected.folders);
        EXPECT_EQ(accounts->GetOwnSenderRole(), expected.role);
        const bool isGuest = expected.type == UserType::Guest;
        EXPECT_EQ(User().Token().empty(), isGuest);
        EXPECT_EQ(OstrelUserManager::PreviousLoggedUserDataExist(), !isGuest);
        accounts->Logout();
        EXPECT_FALSE(OstrelUserManager::PreviousLoggedUserDataExist());
        EXPECT_TRUE(User().IsGuest());
        // Only the last step is compared, because for accepted users their own folder comes before
        // it.
        EXPECT_EQ(saves.steps.back(), "Guest");
    }
}

// The password is accepted in these rows and only the role request goes wrong. An error status is
// passed on as the code, while a 200 whose body can't be read as a role becomes 500.
TEST_F(Accounts, ARoleThatCannotBeHadIsAFailure) {
    const struct {
        const char* name;
        int status;
        const char* body;
        int code;
    } cases[] = {
        {"error of the service", 503, "", 503},
        {"refused", 401, "", 401},
        {"no reply", 200, "", 500},
        {"shorter than its brackets", 200, "[", 500},
        {"a web page", 200, "<html></html>", 500},
    };
    for (const auto& [name, status, body, code] : cases) {
        SCOPED_TRACE(name);
        Fail("/api/role", status, body);
        EXPECT_EQ(SignIn("anna.shop"), code);
        EXPECT_TRUE(User().IsGuest());
        // The login had already succeeded by now, so a token left here would belong to a user who
        // was never signed in.
        EXPECT_EQ(User().Token(), "");
        EXPECT_THAT(saves.steps, IsEmpty());
    }
    // Nothing resets the service before this call: a reply planned with Fail does not outlast the
    // attempt it was planned for.
    EXPECT_EQ(SignIn("anna.shop"), 200);
}

TEST_F(Accounts, AfterAStartWithoutANetworkSigningInLooksForTheServices) {
    // The empty configuration leaves no service addresses. Nothing below puts them back, so the
    // second sign-in can succeed only by fetching them itself.
    accounts->SetAPIConfig({});
    http.SetOnline(false);
    EXPECT_EQ(SignIn("anna.shop"), OstrelUserManager::kNoConnection);
    http.SetOnline(true);
    EXPECT_EQ(SignIn("anna.shop"), 200);
}

// Opening the saves of the first user moves the guest's there.
TEST_F(Accounts, AShopThatIsNotListedNeverGetsItsSavesOpened) {
    // No list and a list without shop 1001 must end alike. std::pair deduces const char* for both
    // texts, which gives the two elements the one type that the braced list needs.
    for (const auto& [status, stores] : {std::pair(500, ""), std::pair(200, R"([[{"shop":"1002"}]])")}) {
        Fail("/api/stores", status, stores);
        EXPECT_EQ(SignIn("anna.shop"), 500);
        EXPECT_TRUE(User().IsGuest());
        EXPECT_THAT(accounts->StoreInfoDict().All(), IsEmpty());
        EXPECT_THAT(saves.steps, IsEmpty());
    }
}

TEST_F(Accounts, TheNextStartSignsInSilently) {
    // The steps show when a refusal was noticed. A refused password or an expired sign-in (721
    // hours, where 720 still passes) gives only "Guest", as the saves were not open yet. A refused
    // token or a changed shop or role comes after "1001" was opened, so the editors are closed
    // first. Failing services and unreadable replies prove nothing against the user, who stays.
    const struct {
        const char* name;
        std::function<void()> prepare;
        UserType type;
        std::vector<std::string> steps;
    } cases[] = {
        {"online", [] {}, UserType::Store, {"1001"}},
        {"offline", [&] { http.SetOnline(false); }, UserType::Store, {"1001"}},
        {"offline, as old as allowed", [&] { http.SetOnline(false), Wait(hours(720)); }, UserType::Store, {"1001"}},
        {"offline, expired", [&] { http.SetOnline(false), Wait(hours(721)); }, UserType::Guest, {"Guest"}},
        {"password refused", [&] { Fail("/api/login", 401); }, UserType::Guest, {"Guest"}},
        {"the role's service fails", [&] { Fail("/api/role", 500); }, UserType::Store, {"1001"}},
        // The saves were open already.
        {"token refused", [&] { Fail("/api/role", 401); }, UserType::Guest, {"1001", "editors closed", "Guest"}},
        {"another shop now",
         [&] { Fail("/api/role", 200, R"([{"role_name":"shop","shop_name":"1002"}])"); },
         UserType::Guest,
         {"1001", "editors closed", "Guest"}},
        {"another role now",
         [&] { Fail("/api/role", 200, R"([{"role_name":"custom","shop_name":"1001"}])"); },
         UserType::Guest,
         {"1001", "editors closed", "Guest"}},
        {"the sign-in service fails", [&] { Fail("/api/login", 500); }, UserType::Store, {"1001"}},
        {"a web page for a token", [&] { Fail("/api/login", 200, "<html></html>"); }, UserType::Store, {"1001"}},
        {"no list of shops", [&] { Fail("/api/stores", 500); }, UserType::Store, {"1001"}},
        {"a web page for a list", [&] { Fail("/api/stores", 200, "<html></html>"); }, UserType::Store, {"1001"}},
        {"a list without the shop",
         [&] { Fail("/api/stores", 200, R"([[{"shop":"1002"}]])"); },
         UserType::Guest,
         {"1001", "editors closed", "Guest"}},
    };
    for (const auto& [name, prepare, type, steps] : cases) {
        SCOPED_TRACE(name);
        StartProgram();
        ASSERT_EQ(SignIn("anna.shop"), 200);
        // The second start makes the next sign-in depend on stored data alone. Planning the
        // failure after it keeps the full sign-in above unaffected.
        StartProgram();
        prepare();
        SignInSilently();
        EXPECT_EQ(User().Type, type);
        EXPECT_EQ(saves.steps, steps);
        // Whoever is turned into a guest must also be forgotten on disk, or the next start would
        // try the same user again.
        EXPECT_EQ(OstrelUserManager::PreviousLoggedUserDataExist(), type == UserType::Store);
        EXPECT_EQ(accounts->StoreInfoDict().All().empty(), type == UserType::Guest);
        if (type == UserType::Store) {
            // Both names, joined without a space, must be there even in the offline rows, where
            // they can come only from the previous run.
            EXPECT_EQ(User().FirstName + User().StoreName, "AnnaDemo Sport Parma");
            EXPECT_EQ(User().Username, "anna.shop");
        }
        // The next row begins with a full sign-in, which needs the network.
        http.SetOnline(true);
    }
}

// Counts notifications. No test hands an instance to the accounts: constructing one is enough to
// be told of changes, so it has to exist before the sign-in it should observe.
struct CountedPriceLists : IPriceTables {
    int changes = 0;
    void OnUserLogout() override {}
    void OnPriceListChanged() override { ++changes; }
};

// A list that did not arrive says nothing about a shop: what the last run knew counts until then.
TEST_F(Accounts, TheListOfShopsIsAskedForUntilItArrives) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    StartProgram();
    Fail("/api/stores", 500);
    SignInSilently();
    // The list failed in this run, so these two values come from the run before.
    EXPECT_TRUE(User().CanPublish);
    EXPECT_NE(User().PriceList, "");
    Fail("/api/stores", 200, R"([[{"shop":"1001","pricelist":"new","can_publish":false}]])");
    // Long enough for the list to be requested again without any call from the test.
    Pass(61);
    EXPECT_FALSE(User().CanPublish);
    EXPECT_EQ(User().PriceList, "new");
    // The late list updates the user in place; opening the saves a second time would show as
    // another "1001".
    EXPECT_THAT(saves.steps, ElementsAre("1001"));

    StartProgram();
    const CountedPriceLists prices;
    // The price list is still "new" and only the currency differs from the last run, yet prices
    // depend on both, so exactly one notification is due.
    Fail("/api/stores", 200, R"([[{"shop":"1001","pricelist":"new","currency":"CHF"}]])");
    SignInSilently();
    EXPECT_EQ(prices.changes, 1) << "the same list, in another currency";
}

TEST_F(Accounts, BackOnlineTheStoredUserSignsInAgain) {
    // The answer tells whether the services could be used, not whether the user was kept: a
    // refused password answers "online" and leaves a guest. A failing login or role service
    // answers "offline" and keeps the user, while a failing list of shops does not stand in the
    // way.
    const struct {
        const char* name;
        std::function<void()> prepare;
        std::string answer;
        UserType type;
    } cases[] = {
        {"all well", [] {}, "online", UserType::Store},
        {"the service fails", [&] { Fail("/api/login", 500); }, "offline", UserType::Store},
        {"the role's service fails", [&] { Fail("/api/role", 500); }, "offline", UserType::Store},
        {"no list of shops", [&] { Fail("/api/stores", 500); }, "online", UserType::Store},
        {"password refused", [&] { Fail("/api/login", 401); }, "online", UserType::Guest},
        {"expired", [&] { Wait(hours(800)); }, "online", UserType::Guest},
        {"another shop now", [&] { Fail("/api/role", 200, R"([{"role_name":"shop","shop_name":"1002"}])"); }, "online",
         UserType::Guest},
    };
    for (const auto& [name, prepare, answer, type] : cases) {
        SCOPED_TRACE(name);
        StartProgram();
        ASSERT_EQ(SignIn("anna.shop"), 200);
        StartProgram();
        http.SetOnline(false);
        SignInSilently();
        // This must follow the silent sign-in, which needs the stored password. From here on,
        // signing in again has to work with what the running program still holds.
        LosePassword();
        http.SetOnline(true);
        prepare();
        // Appending instead of assigning reveals a callback that ran twice, or both of them
        // running.
        std::string answers;
        FakeUserSync sync;
        accounts->LoginRequestFromOfflineMode([&] { answers += "online"; }, [&] { answers += "offline"; });
        Pass(1);
        EXPECT_EQ(answers, answer);
        // The bool converts to 1 or 0: one "pass" after "online", none after "offline".
        EXPECT_EQ(std::ranges::count(sync.calls, "pass"), answer == "online");
        EXPECT_EQ(User().Type, type);
        if (type == UserType::Guest) {
            EXPECT_THAT(saves.steps, ElementsAre("1001", "editors closed", "Guest"));
        }
    }
}

TEST_F(Accounts, TheTokenIsRenewedAndARefusalSignsOut) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    // With the stored password gone, the renewals below must use the one the session keeps.
    LosePassword();
    const std::string first = User().Token();
    // Moves the clock, then lets enough time pass for the periodic check of the token's age to
    // run.
    const auto grow = [&](std::chrono::seconds age) {
        now += age;
        Pass(11);
    };
    // At about 2900 seconds the token is still young enough; the 200 added next bring it to about
    // 3100, and it is replaced.
    grow(std::chrono::seconds(2900));
    EXPECT_EQ(User().Token(), first);
    grow(std::chrono::seconds(200));
    const std::string beforeTheClockIsSetBack = User().Token();
    EXPECT_NE(beforeTheClockIsSetBack, first);
    grow(std::chrono::hours(800));
    // The clock jumped 800 hours, more than the 720 allowed offline, so this holds only because a
    // renewal also moves the stored date forward.
    EXPECT_FALSE(accounts->CheckUserTimeoutExpired(application.GetPreferences().GetText("last_login_date")));
    // The token now seems to come from the future. Its age would be negative and stay below the
    // limit for a day, so this too has to lead to a renewal.
    grow(-std::chrono::hours(24));
    const std::string second = User().Token();
    EXPECT_NE(second, beforeTheClockIsSetBack);
    // A failing service keeps the old token and the user; only the 401 further down ends the
    // session.
    Fail("/api/login", 500);
    grow(std::chrono::seconds(3100));
    EXPECT_EQ(User().Token(), second);
    Fail("/api/login", 401);
    // No further ageing is needed: the renewal that failed is still due, so the next check asks
    // again and meets the refusal.
    grow(std::chrono::seconds(0));
    EXPECT_TRUE(User().IsGuest());
    EXPECT_THAT(saves.steps, ElementsAre("1001", "editors closed", "Guest"));
}

TEST_F(Accounts, ASlowRenewalIsNotAskedForTwice) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    http.HoldReplies(true);
    Wait(hours(1));
    // Time for several checks, all of which find the token too old while the first request is
    // still unanswered.
    Pass(50);
    EXPECT_EQ(http.HeldRequests().size(), 1u);
}

TEST_F(Accounts, ASessionThatEndsByItselfWaitsForWorkThatWouldBeLost) {
    ASSERT_EQ(SignIn("anna.shop"), 200);
    saves.hasUnsavedWork = true;
    Fail("/api/login", 401);
    // Drops the requests of the sign-in, so that the count below covers the renewal alone.
    http.ClearRequests();
    Wait(hours(1));
    Pass(100);
    EXPECT_EQ(http.Requests().size(), 1u) << "a service may lock whoever is refused again and again";
    // The refusal is already known, but the user stays in place until the work is saved.
    EXPECT_EQ(User().Type, UserType::Store);
    EXPECT_THAT(saves.steps, ElementsAre("1001"));
    saves.hasUnsavedWork = false;
    // Once nothing would be lost, the postponed sign-out follows by itself.
    Pass(1);
    EXPECT_TRUE(User().IsGuest());
    EXPECT_THAT(saves.steps, ElementsAre("1001", "editors closed", "Guest"));
}

TEST_F(Accounts, AnswersForAnotherSessionChangeNothing) {
    // The probe's two answers, then those of the sign-in: whatever is still out when the user signs out.
    for (const int answered : {2, 3, 4, 5}) {
        SCOPED_TRACE(answered);
        StartProgram();
        http.HoldReplies(true);
        // No real code is -1, so a callback that never ran fails the comparison below.
        int code = -1;
        accounts->LoginAndGetAdapter(
            accounts.Get(), "anna.shop", "demo", [&](const auto& adapter) { saves.SetAdapterAndLoadData(adapter); },
            [&](int answer) { code = answer; });
        // The first Pass lets the next request go out, the second lets its reply be handled.
        // Release is skipped when nothing is held, which happens once the sign-out has ended the
        // chain of requests.
        const auto answerNext = [&] {
            Pass(0.1);
            if (!http.HeldRequests().empty()) http.Release();
            Pass(0.1);
        };
        for (int i = 0; i < answered; ++i) answerNext();
        accounts->Logout();
        // Drops the steps up to and including the sign-out, so that any step found below was
        // caused by a late answer.
        saves.steps.clear();
        for (int i = 0; i < 5; ++i) answerNext();
        http.HoldReplies(false);
        // With 2, 3 or 4 answers the sign-in was still under way and reports the switch. With 5 it
        // had finished with 200 before the sign-out.
        EXPECT_EQ(code, answered < 5 ? OstrelUserManager::kSwitchedMeanwhile : 200);
        EXPECT_TRUE(User().IsGuest());
        EXPECT_EQ(User().Token(), "");
        EXPECT_THAT(accounts->StoreInfoDict().All(), IsEmpty());
        EXPECT_THAT(saves.steps, IsEmpty());
        EXPECT_FALSE(OstrelUserManager::PreviousLoggedUserDataExist());
    }
}

TEST_F(Accounts, AnAgentWorksForAShop) {
    ASSERT_EQ(SignIn("aldo.agent"), 200);
    const auto shop = accounts->GetShopByShopID("1002");
    ASSERT_TRUE(shop);
    // A team folder among the guest's saves, there to show whether the switch to a shop moves it
    // without consent.
    const std::string teamOfGuest = engine::JoinPath(accounts->GetGuestUserAdapter()->GetBaseFolder(), "G1");
    ASSERT_TRUE(engine::MakeFolder(teamOfGuest));
    http.HoldReplies(true);
    accounts->ChangeStoreProfile(shop);
    Pass(1);
    // Between the two profiles there is no session, though the agent's saves are still open.
    EXPECT_FALSE(accounts->Session());
    EXPECT_EQ(accounts->GetOwnSenderRole(), "Agent") << "as long as those saves are open";
    ASSERT_EQ(http.HeldRequests().size(), 1u);
    // The request made for the switch already names the shop, not the agent.
    EXPECT_EQ(http.HeldRequests()[0].headers.at(1).second, "Demo Teamwear Leeds");
    http.HoldReplies(false);
    http.ReleaseAll();
    Pass(1);
    EXPECT_TRUE(accounts->Session());
    EXPECT_EQ(accounts->GetOwnUserType(), UserType::Store);
    EXPECT_EQ(accounts->GetOwnSenderRole(), "Demo Teamwear Leeds");
    EXPECT_TRUE(engine::FolderExists(teamOfGuest)) << "nobody has said yes";
    EXPECT_TRUE(accounts->IsUKStore());
    EXPECT_TRUE(User().IsSupplyLabRecipientRequiredForThisUser());
    EXPECT_EQ(accounts->GetRequestHeaders().at(1).second, "Demo Teamwear Leeds");
    // Passing true yields the agent who signed in, while User() is the shop worked for.
    EXPECT_EQ(accounts->GetCurrentUserData(true)->Type, UserType::Agent);
    const std::string first = User().Token();
    // A renewal while working for a shop must fetch a token for that profile and leave the switch
    // intact.
    accounts->RefreshBearerToken();
    Pass(1);
    EXPECT_NE(User().Token(), first);
    EXPECT_TRUE(accounts->GetStoreRecipientInfoByBPID("BP2"));

    accounts->SetAreaManagerProfile();
    Pass(1);
    EXPECT_FALSE(accounts->GetStoreRecipientInfoByBPID("BP2")) << "an order of another shop could go there";
    EXPECT_EQ(accounts->GetOwnSenderRole(), "Agent");

    Fail("/api/role", 500);
    accounts->ChangeStoreProfile(shop);
    Pass(1);
    EXPECT_EQ(accounts->GetOwnUserType(), UserType::Agent);
    // The sign-in, the shop, the way back, then the failed switch: it reopens "AG01" and never
    // opens "1002".
    EXPECT_THAT(saves.steps, ElementsAre("AG01", "1002", "AG01", "AG01"));
}

TEST_F(Accounts, PasswordAndTokenStayOutOfLogAndFiles) {
    engine::LogBook::Shared().Clear();
    ASSERT_EQ(SignIn("anna.shop"), 200);
    const std::string token = User().Token();
    // Puts both secrets into a message on purpose: the log itself has to remove them, whoever
    // writes the line.
    engine::Log("A request with " + token + " and demo");
    accounts->test_user = "anna.shop", accounts->test_password = "demo";
    accounts->TestUserToken();
    Pass(1);
    // Shows that the token request really succeeded, so the absence checks below are not met by a
    // call that did nothing.
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Info, "Received a token for anna.shop"));
    std::string written;
    for (const std::string& path : engine::ListFilesBelow(application.DataFolder()))
        written += engine::ReadFileOrEmpty(path);
    for (const auto& line : engine::LogBook::Shared().Lines()) written += line.text;
    // Guards against an empty collection, in which no secret could be found either.
    EXPECT_THAT(written, testing::HasSubstr("anna.shop"));
    EXPECT_THAT(written, testing::Not(testing::HasSubstr(token)));
    // The service address contains the same word as the password, so it is taken out before the
    // search.
    EXPECT_THAT(engine::Replace(written, "http://demo/", ""), testing::Not(testing::HasSubstr("demo")));
}

TEST_F(Accounts, EveryUserHasAFolderBelowTheRoot) {
    // Spaces, dots and slashes are dropped, so " 10.01 " and "10/01" both become "1001". If
    // nothing remains, as with "..", the folder is named after the user's type; an empty name
    // would be the root itself and ".." would lie above it.
    const struct {
        const char* shop;
        const char* folder;
    } cases[] = {{"1001", "1001"},  {" 10.01 ", "1001"}, {"10/01", "1001"}, {"", "_Agent"},
                 {" . ", "_Agent"}, {"..", "_Agent"},    {"/", "_Agent"}};
    OstrelUserData user;
    user.Type = UserType::Agent;
    for (const auto& [shop, folder] : cases) {
        user.StoreID = shop;
        EXPECT_EQ(accounts->GetLoggedUserAdapter(user)->GetBaseFolder(), application.FilesFolder() + "/" + folder);
    }
    BuildSettings::Self().Environment = DownloaderEnvironment::ALPHA;
    EXPECT_EQ(accounts->GetGuestUserAdapter()->GetBaseFolder(), application.FilesFolder() + "/Staging/Guest");
    // The settings are shared by the whole process, so they must be put back for the tests that
    // follow. EXPECT_EQ does not leave the function on failure, so this line is reached either
    // way.
    BuildSettings::Self().Environment = DownloaderEnvironment::PRODUCTION;
}

TEST_F(Accounts, AddressesAndDates) {
    EXPECT_EQ(accounts->GetServiceURI("/login"), "http://demo/api/login");
    // A full address is recognised whatever the case of its scheme and is left as it is; an empty
    // one stays empty instead of becoming the bare service root.
    EXPECT_EQ(accounts->GetServiceURI("HTTPS://other/x"), "HTTPS://other/x");
    EXPECT_EQ(accounts->GetServiceURI(""), "");
    // The second entry for 2024 is no date and must not displace the valid one before it.
    configuration.LAST_YEAR_DATE = {{"2024", "202502010000"}, {"2024", "never"}};
    accounts->SetAPIConfig(configuration);
    EXPECT_EQ(LastYearDateHandler::GetLastYearDateByYear("2024"), "202502010000");
    // A year without an entry falls back to the first of January after it.
    EXPECT_EQ(LastYearDateHandler::GetLastYearDateByYear("2025"), "202601010000");
}

// A later entry replaces an earlier one with the same number, unless the earlier is the main shop
// and the later is not. That is only the first row; with two main entries the last wins again.
TEST(StoreTable, KeepsTheMainEntryElseTheLast) {
    const struct {
        bool firstIsMain, secondIsMain;
        const char* kept;
    } cases[] = {{true, false, "first"}, {false, false, "second"}, {true, true, "second"}, {false, true, "second"}};
    for (const auto& [firstIsMain, secondIsMain, kept] : cases) {
        StoreListResponse reply;
        reply.storeInfos = {{.shop = "1", .city = "first", .main_shop = firstIsMain},
                            {.shop = "1", .city = "second", .main_shop = secondIsMain}};
        StoreTable table;
        table.Rebuild(reply);
        ASSERT_EQ(table.All().size(), 1u);
        EXPECT_EQ(table.Find("1")->city, kept);
    }
}

TEST_F(Accounts, AShopKeepsWhatAReplyLacks) {
    OstrelUserData user;
    // The price list is given but empty, whereas the shop's name is not given at all; the checks
    // below depend on that difference.
    const StoreInfo direct{.shop = "1", .pricelist = "", .type = "direct", .currency = "EUR", .country = "IT"};
    user.SetStoreInfo(&direct);
    EXPECT_EQ(user.CurrencyString, "") << "not a shop";
    user.Type = UserType::Store;
    user.PriceList = "old";
    user.StoreName = "old";
    user.SetStoreInfo(&direct);
    // An empty value that was sent replaces "old", while the name that was not sent is kept.
    EXPECT_EQ(user.PriceList, "");
    EXPECT_EQ(user.StoreName, "old");
    EXPECT_FALSE(user.IsSupplyLabRecipientRequiredForThisUser());
    // The type is compared with its case, so "Direct" is unknown and resets the store type to
    // Null. The currency is absent, so "EUR" from the previous reply stays.
    const StoreInfo unknown{.shop = "1", .type = "Direct", .sap_enabled = true};
    user.SetStoreInfo(&unknown);
    EXPECT_EQ(user.CurrencyString, "EUR");
    EXPECT_EQ(user.StoreUserType, OstrelUserData::StoreType::Null);
}

TEST(AccountReplies, EachListHasItsOwnWrapping) {
    // The role is one object inside a list; surrounding spaces and unknown keys such as "other" do
    // no harm.
    EXPECT_EQ(ReadRole(R"( [{"role_name":"shop","other":1}] )")->role_name, "shop");
    EXPECT_EQ(ReadStoreList(R"([[{"shop":"1"},{"shop":"2"}]])")->storeInfos.size(), 2u);
    EXPECT_EQ(ReadRecipientsList(R"({"partners":[{"company_name":"AC"}]})")->StoreRecipients.at(0).company_name, "AC");
    // None of these may pass as an empty list, not even "[]" or "{}": a caller would take it for
    // an answer that the shop is not listed. The single brackets around a shop fail as well, since
    // shops come in a list within a list.
    for (const char* reply : {"", "[", "[]", "{}", R"({"partners":)", R"([{"shop":"1"}])", "<html></html>"}) {
        EXPECT_FALSE(ReadStoreList(reply)) << reply;
        EXPECT_FALSE(ReadRecipientsList(reply)) << reply;
    }
}

}  // namespace
}  // namespace ostrel
