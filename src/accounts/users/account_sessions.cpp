// Who is signed in: in by hand or silently, kept alive, out; and the shop that an agent works for.
#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/services.h"
#include "accounts/users/user_menu_behaviour.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/secrets.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/save_clock.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

using UserType = OstrelUserData::UserType;

namespace {

constexpr const char* kUserNameKey = "previous_username";
constexpr const char* kSignInDateKey = "last_login_date";
constexpr double kUntilNextTry = 30;  // seconds between two requests for a list that did not arrive

engine::Preferences& Stored() {
    return engine::Application::Current().GetPreferences();
}
// Two data folders on one desktop are two devices, each with a user of its own.
std::string PasswordName() {
    return "sign-in " + engine::Application::Current().DeviceId();
}
std::string StoredPassword() {
    return engine::Application::Current().Secrets().Get(PasswordName()).value_or(std::string());
}

std::optional<UserType> TypeOfRole(const std::string& name) {
    static const std::map<std::string, UserType> types = {
        {"agent", UserType::Agent},      {"ostrel_lab", UserType::Lab}, {"shop", UserType::Store},
        {"sales", UserType::Commercial}, {"custom", UserType::Custom},  {kAdminRoleName, UserType::Admin}};
    const auto found = types.find(name);
    return found == types.end() ? std::nullopt : std::optional(found->second);
}

void TakeUnlessEmpty(std::string& field, const std::string& value) {
    if (!value.empty()) field = value;
}

void CheckConnection(std::function<void(bool)> onComplete) {
    if (auto* downloader = DownloaderManager::Self())
        downloader->InternetConnectionAvailableCheck(std::move(onComplete));
    else
        onComplete(false);
}

// As after a start without a network: the periodic check applies the configuration anew, and signs in.
void StayOfflineUntilSignedIn() {
    Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::OFFLINE);
    Connection::Self().isConfigurationApplied = false;
    if (auto* central = ICentralManager::Find()) central->StartPeriodicOnlineCheckCoroutine();
}

}  // namespace

// --- signing in

engine::Routine OstrelUserManager::SignInAndGetUserData(std::string username, std::string password,
                                                        CodeAction onHandOver, std::function<void()> onComplete) {
    SwitchAccount();
    const int session = m_session;
    const UserPtr user = m_currentUser;
    int code = 0;
    co_await SignInRequest(username, password, &code);
    if (code == kSignedIn) {
        RoleAnswer answer;
        co_await GetInfoRoleRequest(user->Token(), &answer);
        const bool isCanceled = session != m_session || !LoginInProgress;
        code = isCanceled ? kSwitchedMeanwhile : answer.code;
        if (code == kSignedIn) user->Username = username;
        if (code != kSignedIn || !ApplyRole(*answer.role)) user->SetToken({});
        if (code != kSignedIn && session == m_session) LoginInProgress = false;
    }
    onHandOver(code);
    if (code == kSignedIn && session == m_session) co_await CompleteSignIn(user, password, onComplete);
}

engine::Routine OstrelUserManager::SignInSilently(std::string username, std::string password, CodeAction onHandOver) {
    SwitchAccount();
    const int session = m_session;
    int code = 0;
    co_await SignInRequest(username, password, &code);
    if (code == kRefused) {
        m_currentUser = std::make_shared<OstrelUserData>();
        DeletePreviousLoggedUserLoginData();
    }
    const UserPtr user = m_currentUser;
    if (session == m_session && !user->IsGuest()) user->Username = username;
    if (session == m_session && code != kSignedIn && code != kRefused) {
        engine::Log(engine::Format("Login server error: {0}", code));
        StayOfflineUntilSignedIn();
    }
    onHandOver(code);  // the saves open without waiting for more
    if (user->IsGuest() || session != m_session || code != kSignedIn) co_return;

    RoleAnswer answer;
    co_await GetInfoRoleRequest(user->Token(), &answer);
    if (session != m_session) co_return;
    const auto& role = answer.role;
    const bool isSameUser = role && TypeOfRole(role->role_name) == user->Type && role->shop_name == user->StoreID;
    if (answer.code == kRefused || (role && !isSameUser)) {
        engine::Log("The stored user has lost the role");
        EndSession();
        co_return;
    }
    co_await CompleteSignIn(user, password);
}

// Fetches what belongs to the user, and keeps the sign-in for the next run. A list of shops that did not arrive says
// nothing; only who signs in by hand has no other source, and comes in later.
engine::Routine OstrelUserManager::CompleteSignIn(UserPtr user, std::string password,
                                                  std::function<void()> onComplete) {
    if (user->IsGuest()) {
        if (onComplete) onComplete();
        DeletePreviousLoggedUserLoginData();
        ShowUser();
        co_return;
    }
    const int session = m_session;
    const std::string agentShop = m_selectedShop ? m_selectedShop->StoreID : std::string();
    bool hasArrived = false;
    const StoreListAction note = [&hasArrived](const StoreListResponse* stores) { hasArrived = stores != nullptr; };
    for (;;) {
        co_await GetStoreListRequest(user, agentShop, note);
        if (session != m_session) co_return;
        if (user->Type == UserType::Store) {
            const auto store = m_stores.Find(user->StoreID);
            if (!store && (hasArrived || onComplete)) {
                engine::LogError("Current User " + user->StoreID +
                                 " not found in StoreInfoDictionary (populated from StoreListResponse) - LOGOUT");
                EndSession();
                co_return;
            }
            if (store) user->SetStoreInfo(store.get());
        }
        if (onComplete) std::exchange(onComplete, {})();
        if (!password.empty()) SaveLoggedUserDataForAutoLogin(user->Username, std::exchange(password, {}), *user);
        ShowUser();
        if (hasArrived) break;
        co_await engine::RealSeconds(kUntilNextTry);
        if (session != m_session) co_return;
    }
    co_await GetStoreRecipientsListRequest(user, {});
}

bool OstrelUserManager::ApplyRole(const InfoRoleData& role) {
    OstrelUserData& user = *m_currentUser;
    TakeUnlessEmpty(user.FirstName, role.firstname);
    TakeUnlessEmpty(user.LastName, role.lastname);
    TakeUnlessEmpty(user.Email, role.email);
    TakeUnlessEmpty(user.BusinessPartnerID, role.business_partner_id);
    const auto type = TypeOfRole(role.role_name);
    user.Type = type.value_or(UserType::Guest);
    user.StoreID = type ? role.shop_name : std::string();
    if (!type) engine::LogError("role_name: " + role.role_name + " not recognized as valid role");
    return type.has_value();
}

void OstrelUserManager::LoginAndGetAdapter(std::string username, std::string password, AdapterAction onComplete,
                                           CodeAction onCode) {
    LoginInProgress = true;
    CheckConnection([=, this](bool isConnected) {
        if (!std::exchange(LoginInProgress, false)) return onCode(kSwitchedMeanwhile);
        if (!isConnected) {
            engine::Log("<color=red> Login Failed - No Internet Connection </color>");
            return onCode(kNoConnection);
        }
        CodeAction handOver = [=, this](int code) {
            onCode(code);
            if (code != kSignedIn) return;
            m_selectedShop = nullptr;
            m_currentUser->currentAgentStoreInfo = nullptr;
            StopWorkForUser();  // the saves that are open are not this user's
        };
        // Opening them hands the guest's saves over for good, and the list of shops may still refuse this user.
        std::function<void()> openSaves = [=, this] {
            onComplete(m_currentUser->IsGuest() ? GetGuestUserAdapter() : GetLoggedUserAdapter(*m_currentUser));
        };
        Start(SignInAndGetUserData(username, password, std::move(handOver), std::move(openSaves)));
    });
}

void OstrelUserManager::TryLoginAsPreviousUserAndGetSavedataAdapter(AdapterAction onComplete) {
    m_currentUser = std::make_shared<OstrelUserData>();
    if (!PreviousLoggedUserDataExist()) {
        engine::Log("NO Previous Logged user data exist - set Guest");
        return onComplete(GetGuestUserAdapter());
    }
    m_currentUser->SetInfoFromPreviousUser();
    m_isSigningInSilently = true;
    // Without a token it is a matter of time how long the stored user counts.
    std::function<void()> complete = [this, onComplete] {
        m_isSigningInSilently = false;
        if (m_currentUser->Token().empty() && !m_currentUser->IsGuest() &&
            CheckUserTimeoutExpired(Stored().GetText(kSignInDateKey))) {
            engine::Log("Login Timer Expired");
            Logout();
        }
        onComplete(m_currentUser->IsGuest() ? GetGuestUserAdapter() : GetLoggedUserAdapter(*m_currentUser));
        ShowUser();
    };
    if (m_services.LOGIN_SERVICE_PATH.empty()) return complete();  // this start got no configuration
    CheckConnection([this, complete](bool isConnected) {
        if (!isConnected) {
            engine::Log("<color=orange>No Connection available </color> - Check if login timeout expired");
            return complete();
        }
        CodeAction handOver = [complete](int) { complete(); };
        Start(SignInSilently(Stored().GetText(kUserNameKey), StoredPassword(), std::move(handOver)));
    });
}

void OstrelUserManager::LoginRequestFromOfflineMode(std::function<void()> onSuccess, std::function<void()> onFailure) {
    if (m_currentUser->IsGuest()) return;
    CheckConnection([=, this](bool isConnected) {
        if (!isConnected) {
            engine::Log("Trying to go online but no connection available - do nothing");
            if (onFailure) onFailure();
            return;
        }
        if (m_currentUser->IsGuest()) {  // signed out meanwhile
            if (onSuccess) onSuccess();
            return;
        }
        const UserType type = m_currentUser->Type;
        const std::string storeID = m_currentUser->StoreID;
        CodeAction handOver = [=, this](int code) {
            LoginInProgress = false;
            if (code != kSignedIn && code != kRefused) {
                if (onFailure) onFailure();
                return;
            }
            const bool isSameUser =
                code == kSignedIn && m_currentUser->Type == type && m_currentUser->StoreID == storeID;
            const bool isExpired = isSameUser && CheckUserTimeoutExpired(Stored().GetText(kSignInDateKey));
            if (isExpired) engine::Log("Login Timer Expired");
            if (!isSameUser || isExpired) EndSession();
            if (onSuccess) onSuccess();
            if (auto* sync = IUserSync::Find()) sync->SyncUserSavedata();
        };
        Start(SignInAndGetUserData(Stored().GetText(kUserNameKey), StoredPassword(), std::move(handOver)));
    });
}

// --- staying signed in

void OstrelUserManager::SetCurrentUserToken(const std::string& token) {
    if (!LoginInProgress) return engine::LogError("Cannot set UserToken if Login is not in progress");
    m_currentUser->SetToken(token);
    m_lastTokenRefresh = UtcNow();
    m_tokenCheck.Stop();
    m_tokenCheck = Start(CheckTokenPeriodically());
}

engine::Routine OstrelUserManager::CheckTokenPeriodically() {
    for (;;) {
        const AppConfig& config = AppConfig::Self();
        co_await engine::RealSeconds(config.periodicTokenCheck_Seconds);
        const double age = engine::ToSeconds(UtcNow() - m_lastTokenRefresh);
        const bool isOld = age >= config.periodicTokenCheck_Seconds && age > config.periodicTokenRefreshTime_Seconds;
        const bool wasClockSetBack = age < 0;  // who knows how old it is
        if (!LoginInProgress && (isOld || wasClockSetBack)) RefreshBearerToken();
    }
}

void OstrelUserManager::RefreshBearerToken() {
    if (m_currentUser->IsGuest()) return;
    const std::string password = StoredPassword();
    if (password.empty()) return engine::LogWarning("The token cannot be renewed: no password is stored");
    Start([this, password]() -> engine::Routine {
        const int session = m_session;
        int code = 0;
        co_await SignInRequest(Stored().GetText(kUserNameKey), password, &code);
        if (session != m_session) co_return;
        LoginInProgress = false;
        if (code == kSignedIn)
            engine::Log("Bearer Token reset successfully");
        else
            engine::LogError("Bearer Token refresh error");
        if (code == kRefused) EndSession();
    });
}

bool OstrelUserManager::CheckUserTimeoutExpired(const std::string& signInDate) const {
    const auto date = engine::ParseDate(signInDate);
    if (!date) return true;
    const double hours = engine::ToDays(UtcNow() - *date) * 24;
    engine::Log(engine::Format("Hours from last login: {0} h", hours));
    return hours > AppConfig::Self().loginExpirationTime_Hours;
}

// --- what is kept for the next run

bool OstrelUserManager::PreviousLoggedUserDataExist() {
    return !Stored().GetText(kUserNameKey).empty() && !Stored().GetText(kSignInDateKey).empty() &&
           !StoredPassword().empty();
}

void OstrelUserManager::SaveLoggedUserDataForAutoLogin(const std::string& username, const std::string& password,
                                                       const OstrelUserData& user) {
    engine::Application::Current().Secrets().Set(PasswordName(), password);
    const engine::Preferences::Batch together(Stored());
    Stored().SetText(kUserNameKey, username);
    user.SaveUserInfoToPreferences();
    Stored().SetText(kSignInDateKey, GetCurrentUTCTimeString());
}

void OstrelUserManager::DeletePreviousLoggedUserLoginData() {
    engine::Log("<color=orange> Delete Previous User Data </color>");
    engine::Application::Current().Secrets().Delete(PasswordName());
    const engine::Preferences::Batch together(Stored());
    Stored().Delete(kUserNameKey);
    OstrelUserData::DeletePreviousUserInfoFromPreferences();
    Stored().Delete(kSignInDateKey);
}

// --- signing out and switching

void OstrelUserManager::SwitchAccount() {
    ++m_session;
    LoginInProgress = false;
    if (auto* sync = IUserSync::Find()) sync->UpdateLastAccountSwitchDate();
    if (auto* logos = ILogoLibrary::Find()) logos->OnAccountSwitched();
}

void OstrelUserManager::StopWorkForUser() {
    if (auto* sync = IUserSync::Find()) sync->OnUserLogout();
    if (auto* repair = IFixableSaves::Find()) repair->OnUserLogout();
    if (auto* prices = IPriceTables::Find()) prices->OnUserLogout();
}

void OstrelUserManager::ShowUser() {
    if (auto* panel = UserMenuBehaviour::Self()) panel->SetUserPersistentInfos(*m_currentUser);
}

void OstrelUserManager::EndSession() {
    if (auto* saves = IActiveSaves::Find()) saves->StoreAndCloseOpenEditors();
    Logout();
}

void OstrelUserManager::Logout() {
    engine::Log("Logout");
    SwitchAccount();
    m_selectedShop = nullptr;
    m_stores.Clear();
    m_agentStoreList.reset();
    Stored().Delete("LastLogoBrowserOpenedTab");
    StopWorkForUser();
    DeletePreviousLoggedUserLoginData();
    m_currentUser = std::make_shared<OstrelUserData>();
    ShowUser();
    if (auto* saves = IActiveSaves::Find()) saves->SetAdapterAndLoadData(GetGuestUserAdapter());
    if (auto* logos = ILogoLibrary::Find()) logos->ClearAll();
}

void OstrelUserManager::ChangeStoreProfile(std::shared_ptr<const StoreInfo> store) {
    SwitchAccount();
    StopWorkForUser();
    m_currentUser->SetAgentStoreInfo(store);
    m_selectedShop = std::make_shared<OstrelUserData>();
    m_selectedShop->CompileStoreAgent(*m_currentUser, *store);
    m_selectedShop->SetStoreInfo(store.get());
    Start([this]() -> engine::Routine {
        const int session = m_session;
        const UserPtr shop = m_selectedShop;
        RoleAnswer answer;
        co_await GetInfoRoleRequest(m_currentUser->Token(), &answer);
        if (session != m_session) co_return;
        if (!answer.role) {
            Tell("WARNING", "ERROR_GET_INFO_ROLE_AGENT");
            SetAreaManagerProfile();
            co_return;
        }
        TakeUnlessEmpty(shop->FirstName, answer.role->firstname);
        TakeUnlessEmpty(shop->LastName, answer.role->lastname);
        TakeUnlessEmpty(shop->Email, answer.role->email);
        if (auto* saves = IActiveSaves::Find()) saves->SetAdapterAndLoadData(GetLoggedUserAdapter(*shop));
        ShowUser();
    });
}

void OstrelUserManager::SetAreaManagerProfile() {
    SwitchAccount();
    StopWorkForUser();
    m_selectedShop = nullptr;
    m_currentUser->currentAgentStoreInfo = nullptr;
    Start([this]() -> engine::Routine {
        const int session = m_session;
        co_await engine::EndOfFrame();
        if (session != m_session) co_return;
        if (auto* saves = IActiveSaves::Find()) saves->SetAdapterAndLoadData(GetLoggedUserAdapter(*m_currentUser));
        ShowUser();
    });
}

}  // namespace ostrel
