// The logos of the shop, and the tables by which they are found.
#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/logo_requests.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

void AddName(std::vector<std::string>& names, const std::string& name) {
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

// A question may have taken its place meanwhile.
void EndWaitForClubs() {
    if (ModalManager::Self()->IsLoading()) ModalManager::Self()->HideLoadingPanel();
}

}  // namespace

void ShowNetworkErrorDialog() {
    Tell("NETWORK_ERROR_TITLE", "NETWORK_ERROR_MESSAGE");
}

void LogoLibraryManager::GetLogoList(ListAction onComplete, Action onNoClubs) {
    const engine::Owner session = OstrelUserManager::Self()->Session();
    const auto answer = [session, onComplete](const LogoLibraryList* list) {
        if (session) onComplete(list);
    };
    if (areClubsKnown) return RequestList(answer);

    ModalManager::Self()->ShowLoadingPanel("LOADING");
    const auto takeClubs = [this, session, answer](RegisteredClubsResponse response) {
        if (!session) return EndWaitForClubs();
        currentClubs = std::move(response.clubs);
        areClubsKnown = true;
        RequestList([answer](const LogoLibraryList* list) {
            EndWaitForClubs();  // first: it would take the caller's dialog with it
            answer(list);
        });
    };
    const auto fail = [this, session, onNoClubs](const std::string&) {
        EndWaitForClubs();
        if (!session) return;
        engine::LogError("CLUBS NOT FOUND");
        ShowNetworkErrorDialog();
        isAlreadyLoadingDictionaries = false;
        if (onNoClubs) onNoClubs();
    };
    Start(DownloaderManager::Self()->GetRegisteredClubsForPublishing(takeClubs, fail));
}

void LogoLibraryManager::RequestList(ListAction onComplete) {
    const OstrelUserManager& users = *OstrelUserManager::Self();
    const std::string address =
        users.URI_LogoLibraryLogoListServicePath() + logo_requests::Encoded(users.GetCurrentUserData()->StoreID);
    Send(address, [this, onComplete](const engine::HttpReply& reply) {
        if (!logo_requests::IsAnswered(reply)) return DeliverList(std::nullopt, onComplete);
        // Every search and every filter asks twice, and nearly always hears the same.
        if (m_lastList && m_lastList->body == reply.body) return DeliverList(m_lastList->list, onComplete);
        auto read = [body = reply.body]() mutable {
            std::optional<LogoLibraryList> list = LogoLibraryList::FromReply(body);
            return ListReply{std::move(body), std::move(list)};
        };
        m_listReader.Run(std::move(read), [this, load = m_tableLoad, onComplete](ListReply reply) {
            if (load == m_tableLoad) m_lastList = ListReply{std::move(reply.body), reply.list};
            DeliverList(std::move(reply.list), onComplete);
        });
    });
}

void LogoLibraryManager::DeliverList(std::optional<LogoLibraryList> list, const ListAction& onComplete) const {
    if (list)
        for (const LogoDataPtr& logo : list->logoList) FillNames(*logo);
    onComplete(list ? &*list : nullptr);
    logo_requests::LogForBrowser("<color=orange> Logo Library List Request Complete </color>");
}

// --- names

void LogoLibraryManager::FillNames(LogoData& logo) const {
    logo.TeamNames = GetTeamNamesFromLogoDataTeamsID(logo.TeamIDs);
    logo.ClubNames = GetClubNamesFromLogoDataClubsID(logo.ClubIDs);
}

std::vector<std::string> LogoLibraryManager::GetTeamNamesFromLogoDataTeamsID(const std::vector<std::string>& ids) {
    std::vector<std::string> names;
    if (auto* saves = ISaveFolders::Find())
        for (const std::string& id : ids)
            for (const auto& team : saves->CurrentSavedata().GetAllTeams())
                if (team->ID == id) AddName(names, team->Name);
    return names;
}

std::vector<std::string> LogoLibraryManager::GetClubNamesFromLogoDataClubsID(
    const std::vector<std::string>& ids) const {
    std::vector<std::string> names;
    for (const std::string& id : ids)
        for (const InfoClubZaruvev& club : currentClubs)
            if (club.club_id == id) AddName(names, club.club_name);
    return names;
}

// --- tables

void LogoLibraryManager::LogoIndex::Add(const std::vector<std::string>& keys, const std::string& logoID) {
    for (const std::string& key : keys)
        if (m_pairs.insert(logoID + ' ' + key).second) m_logos[key].push_back(logoID);
}

const LogoLibraryManager::LogoIDs& LogoLibraryManager::LogoIndex::Of(const std::string& key) const {
    static const LogoIDs kNone;
    const auto found = m_logos.find(key);
    return found == m_logos.end() ? kNone : found->second;
}

void LogoLibraryManager::AddToTables(const LogoDataPtr& logo) {
    ID_LogoData_Dictionary.try_emplace(logo->id, logo);
    Hash_ID_Dictionary.try_emplace(logo->hash, logo->id);
    TeamID_LogosID_Dictionary.Add(logo->TeamIDs, logo->id);
    ClubID_LogosID_Dictionary.Add(logo->ClubIDs, logo->id);
    Workflow_LogosID_Dictionary.Add(logo->Workflows, logo->id);
}

void LogoLibraryManager::GenerateDictionaries(Action onComplete, Action onNoClubs) {
    if (isAlreadyLoadingDictionaries) return engine::Log("Dictionaries are currently loading, please wait...");
    isAlreadyLoadingDictionaries = true;
    const auto fill = [this, load = m_tableLoad, onComplete](const LogoLibraryList* list) {
        if (load != m_tableLoad) return;
        if (list)
            for (const LogoDataPtr& logo : list->logoList) AddToTables(logo);
        else
            ShowNetworkErrorDialog();
        logo_requests::LogForBrowser(engine::Format(
            "<color=orange>Logo Library Dictionaries generated.</color>\nhashes: {0}\nlogos: {1}\nteams: {2}\n"
            "clubs: {3}\nworkflows: {4}",
            Hash_ID_Dictionary.size(), ID_LogoData_Dictionary.size(), TeamID_LogosID_Dictionary.Count(),
            ClubID_LogosID_Dictionary.Count(), Workflow_LogosID_Dictionary.Count()));
        isAlreadyLoadingDictionaries = false;
        if (onComplete) onComplete();
    };
    GetLogoList(fill, std::move(onNoClubs));
}

void LogoLibraryManager::OnLogoLibraryOpen(Action onComplete, Action onNoClubs) {
    GenerateDictionaries(std::move(onComplete), std::move(onNoClubs));
    const std::string folder = GetCacheDirectory();
    if (folder.empty()) return;
    if (const auto made = engine::MakeFolder(folder); !made) engine::LogWarning(made.message);
}

void LogoLibraryManager::OnLogoLibraryClosed() {
    isAlreadyLoadingDictionaries = false;
    ++m_tableLoad;
}

LogoDataPtr LogoLibraryManager::SearchLogoDataById(const std::string& id) const {
    const auto found = ID_LogoData_Dictionary.find(id);
    return found == ID_LogoData_Dictionary.end() ? nullptr : found->second;
}

LogoDataPtr LogoLibraryManager::SearchLogoDataByHash(const std::string& hash) const {
    const auto found = Hash_ID_Dictionary.find(hash);
    return found == Hash_ID_Dictionary.end() ? nullptr : SearchLogoDataById(found->second);
}

void LogoLibraryManager::ClearLogoBrowserDictionaries() {
    logo_requests::LogForBrowser("<color=orange> Clear Logo Browser Dictionaries </color>");
    OnLogoLibraryClosed();
    for (const auto& [id, logo] : std::exchange(ID_LogoData_Dictionary, {})) logo->preview = {};
    Hash_ID_Dictionary.clear();
    m_lastList.reset();
    TeamID_LogosID_Dictionary = ClubID_LogosID_Dictionary = Workflow_LogosID_Dictionary = {};
}

}  // namespace ostrel
