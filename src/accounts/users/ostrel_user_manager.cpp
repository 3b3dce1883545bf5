// The current user, the tables, folders and addresses. Requests and sessions have files of their own.
#include "accounts/users/ostrel_user_manager.h"

#include "accounts/users/last_year_date_handler.h"
#include "accounts/users/services.h"
#include "accounts/users/store_overrides.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/service_overrides.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/net/http.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/log_manager.h"
#include "startup/content/log_time.h"

namespace ostrel {

OstrelUserManager::OstrelUserManager() {
    m_services.KIT_BUILDER_THUMB_SIZE = 128;
    m_services.MAX_PRODUCTS_SKU_IN_PRICE_REQUEST = 30;
}

// --- the current user

OstrelUserManager::UserPtr OstrelUserManager::GetCurrentUserData(bool getOriginal) const {
    return !getOriginal && m_selectedShop ? m_selectedShop : m_currentUser;
}

std::string OstrelUserManager::GetOwnSenderName() const {
    const UserPtr user = GetCurrentUserData();
    return user->FirstName + " " + user->LastName;
}

std::string OstrelUserManager::GetOwnSenderRole() {
    const UserPtr user = GetCurrentUserData();
    return user->Type == OstrelUserData::UserType::Store ? user->StoreName : engine::MemberName(user->Type);
}

std::string OstrelUserManager::GetModificationUser() {
    const UserPtr user = GetCurrentUserData();
    return user->FirstName + "_" + user->LastName;
}

bool OstrelUserManager::IsUKStore() const {
    const UserPtr user = GetCurrentUserData();
    return user->Type == OstrelUserData::UserType::Store && user->Country == "GB";
}

bool OstrelUserManager::LightweightPDFGenerationEnabled() const {
    return m_services.LIGHTWEIGHT_PDF_GENERATION_ENABLED && !GetCurrentUserData()->IsGuest();
}

std::string OstrelUserManager::SelectedShopName() const {
    return m_selectedShop ? m_selectedShop->StoreName : std::string();
}

// --- shops and recipients

std::string OstrelUserManager::GetShopNameByShopID(const std::string& shopID) const {
    const auto store = m_stores.Find(shopID);
    const std::string name = store ? store->address_name.value_or(std::string()) : std::string();
    return name.empty() ? shopID : name;
}

namespace {
bool IsFlowAvailable(const StoreTable::Entry& store, const std::string& shopID, bool StoreInfo::* flow) {
    if (store) return (*store).*flow;
    engine::LogError("Store " + shopID + " not found in StoreInfoDictionary - LabFlow available = false");
    return false;
}
}  // namespace

bool OstrelUserManager::IsLabFlowAvailableForStore(const std::string& shopID) const {
    return IsFlowAvailable(m_stores.Find(shopID), shopID, &StoreInfo::lab_ostrel);
}

bool OstrelUserManager::IsSupplyFlowAvailableForStore(const std::string& shopID) const {
    return IsFlowAvailable(m_stores.Find(shopID), shopID, &StoreInfo::lab_ostrel_supply);
}

const StoreRecipientInfo* OstrelUserManager::GetStoreRecipientInfoByBPID(const std::string& businessPartnerID) const {
    const auto found = m_recipients.find(businessPartnerID);
    return businessPartnerID.empty() || found == m_recipients.end() ? nullptr : &found->second;
}

// --- saves

std::string OstrelUserManager::GetSavedataParentFolder() {
    const std::string files = engine::Application::Current().FilesFolder();
    std::string folder;
    switch (BuildSettings::Self().Environment) {
        case DownloaderEnvironment::PRODUCTION:
        case DownloaderEnvironment::PRODUCTION2:
            return files;
        case DownloaderEnvironment::ALPHA:
        case DownloaderEnvironment::EXTERNAL_TEST_1:
            folder = engine::JoinPath(files, AppConfig::Self().stagingEnvBaseFolderName);
            break;
        default:
            folder = engine::JoinPath(files, AppConfig::Self().devEnvBaseFolderName);
    }
    if (!engine::FolderExists(folder) && engine::MakeFolder(folder)) engine::Log("Create Directory: " + folder);
    return folder;
}

std::string OstrelUserManager::GetCleanStoreID(const std::string& shopID) {
    const std::string withoutDots = engine::Trim(engine::Replace(shopID, ".", ""));
    return withoutDots.empty() ? withoutDots : engine::Trim(engine::ToPlainName(withoutDots));
}

OstrelUserManager::AdapterPtr OstrelUserManager::GetLoggedUserAdapter(const OstrelUserData& user) {
    std::string name = GetCleanStoreID(user.StoreID);
    // The folder above belongs to all users.
    if (name.empty()) name = "_" + engine::MemberName(user.Type);
    return std::make_shared<SaveDataAdapter_ClubShop>(engine::JoinPath(GetSavedataParentFolder(), name));
}

bool OstrelUserManager::HasOldSaves() const {
    auto* saves = IActiveSaves::Find();
    const AdapterPtr active = saves ? saves->GetCurrentActiveSavedataAdapter() : nullptr;
    return active && !std::dynamic_pointer_cast<SaveDataAdapter_ClubShop>(active);
}

OstrelUserManager::AdapterPtr OstrelUserManager::GetGuestUserAdapter() {
    if (HasOldSaves()) return IActiveSaves::Find()->GetCurrentActiveSavedataAdapter();
    return std::make_shared<SaveDataAdapter_ClubShop>(
        engine::JoinPath(GetSavedataParentFolder(), AppConfig::Self().unregisteredUserDefaultName));
}

// --- services

namespace {
void Replace(std::string& address, const std::optional<std::string>& by, const char* what) {
    if (!by) return;
    address = *by;
    engine::Log(std::string("<color=red> Override ") + what + ": " + address + " </color>");
}
}  // namespace

void OstrelUserManager::SetAPIConfig(const PlatformEnvironmentData& configuration) {
    m_services = configuration;
    const ServiceOverrides& overrides = ServiceOverrides::Self();
    Replace(m_services.HOST_API_ENDPOINT, overrides.HostAPIEndpoint, "Host API Endpoint");
    Replace(m_services.PATCH_PRICE_SERVICE_PATH, overrides.PatchPricesAPIEndpoint, "Patch Prices API Endpoint");
    Replace(m_services.CLUB_DISCOUNTED_PRICES_SERVICE_PATH, overrides.SuggestedPricesAPIEndpoint,
            "Suggested Prices API Endpoint");
    Replace(m_services.PUBLISH_KIT_SERVICE_PATH, overrides.PublishAPIEndpoint, "Publish API Endpoint");
    if (overrides.DownloadableSaveDataDaysThreshold)
        m_services.DOWNLOADABLE_SAVEDATA_DAY_TRESHOLD = *overrides.DownloadableSaveDataDaysThreshold;
    if (auto* sync = IUserSync::Find()) sync->SetHostEndpoint(m_services.CLOUD_SYNC_HOST);
}

void OstrelUserManager::OverrideHostAPIEndpoint(const std::string& endpoint, const std::string& loginPath,
                                                const std::string& storeListPath) {
    engine::Log("<color=orange> Override Host API Endpoint </color>");
    m_services.HOST_API_ENDPOINT = endpoint;
    if (!loginPath.empty()) m_services.LOGIN_SERVICE_PATH = loginPath;
    if (!storeListPath.empty()) m_services.STORELIST_SERVICE_PATH = storeListPath;
}

IAccounts::ClubsRequest OstrelUserManager::GetClubsRequest() {
    return {URI_RegisteredClubsServicePath(), GetCurrentUserData()->Token(), SelectedShopName()};
}

engine::HttpFields OstrelUserManager::GetRequestHeaders(std::string_view nameInLog) const {
    engine::HttpFields headers{{"Authorization", "Bearer " + GetCurrentUserData()->Token()}};
    if (!m_selectedShop) return headers;
    const std::string& shop = m_selectedShop->StoreName;
    headers.emplace_back("agent-shop-name", shop);
    if (!nameInLog.empty() && LogManager::Self().LogAreaManagerOP)
        engine::Log(engine::Format("[{0}] : Usertype is AGENT, set Request HEADER {1} ", nameInLog, shop));
    return headers;
}

std::string OstrelUserManager::GetServiceURI(const std::string& path) const {
    if (path.empty()) {
        engine::Log("<color=red>ERROR</color>: ServicePath is null or EMPTY");
        return {};
    }
    return engine::ToLower(path).starts_with("http") ? path : m_services.HOST_API_ENDPOINT + path;
}

int OstrelUserManager::KitBuilderThumbSize() const {
    auto* thumbnails = IKitThumbnails::Find();
    const std::optional<int> size = thumbnails ? thumbnails->GetOverrideSize() : std::nullopt;
    return size.value_or(m_services.KIT_BUILDER_THUMB_SIZE);
}

void OstrelUserManager::OpenPasswordResetWebPage() {
    // After a start without network no address is known yet.
    if (!engine::Application::Current().GetBrowser().Open(m_services.PASSWORD_RESET_SERVICE_PATH))
        Tell("SIGN_IN", "ERROR_MESSAGE_0");
}

std::string LastYearDateHandler::GetLastYearDateByYear(const std::string& year) {
    if (auto* accounts = OstrelUserManager::Self())
        for (const LastYearDateData& entry : accounts->LastYearDate())
            if (entry.year == year) return entry.date;
    const auto number = engine::ParseInt(year);
    return number ? engine::ToText(*number + 1) + "01010000" : std::string();
}

}  // namespace ostrel
