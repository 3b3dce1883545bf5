// Requests for single logos and for codes. The list and its tables, previews and files: logo_library_*.cpp.
#include "logos/library/logo_library_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "foundation/log_manager.h"
#include "logos/library/logo_requests.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

void LogByHash(std::string_view pattern, const std::string& hash, size_t waiting = 0) {
    if (LogManager::Self().LogLogoLibraryLogoByHash) engine::Log(engine::Format(pattern, hash, waiting));
}

}  // namespace

void LogoLibraryManager::Init() {
    GetWorld().OnQuit().Add(this, [this] { ClearAll(); });
}

void LogoLibraryManager::OnFrame() {
    StartNextLogoByHash();
}

void LogoLibraryManager::OnAccountSwitched() {
    currentClubs.clear();
    areClubsKnown = false;
    ClearLogoByHashCacheDictionaryAndRequestQueue();
    ClearAll();
    OnShopChanged.Raise();
}

LogoLibraryManager::Call LogoLibraryManager::Send(const std::string& address, engine::HttpAnswer answer,
                                                  const ostrel::LogoCheck* posted) {
    engine::HttpRequest request;
    request.address = address;
    request.headers = OstrelUserManager::Self()->GetRequestHeaders("LOGO LIBRARY MANAGER");
    if (posted) {
        request.method = "POST";
        request.body = engine::HttpBytes{engine::json::Write(*posted)};
    }
    const auto take = [session = OstrelUserManager::Self()->Session(),
                       answer = std::move(answer)](const engine::HttpReply& reply) {
        if (session) return answer(reply);
        answer(engine::HttpReply::Failure("asked for another shop"));
    };
    return engine::Application::Current().Http().Send(std::move(request), engine::Guard(this, take));
}

// --- single logos

LogoLibraryManager::Call LogoLibraryManager::RequestLogo(const std::string& address, LogoAction onComplete) {
    return Send(address, [this, onComplete](const engine::HttpReply& reply) {
        if (!logo_requests::IsAnswered(reply)) return onComplete(nullptr);
        auto sent = engine::json::Read<LogoLibraryResponse::LogoData>(reply.body);
        if (!sent) return onComplete(nullptr);
        const auto logo = std::make_shared<LogoData>(std::move(*sent));
        FillNames(*logo);
        onComplete(logo);
    });
}

void LogoLibraryManager::GetLogoById(const std::string& id, LogoAction onComplete) {
    if (!logo_requests::IsPlain(id)) return onComplete(nullptr);
    RequestLogo(OstrelUserManager::Self()->URI_LogoLibraryLogoByIDServicePath() + id, std::move(onComplete));
}

void LogoLibraryManager::GetLogoByHash(const std::string& hash, LogoAction onComplete) {
    if (const auto known = Hash_LogoData_CacheDictionary.find(hash); known != Hash_LogoData_CacheDictionary.end()) {
        LogByHash("<color=green>LogoByHash CacheDict already contains \"{0}\" result. Invoke OnComplete action</color>",
                  hash);
        if (onComplete) onComplete(known->second);
        return;
    }
    const auto [waiting, isNew] = Hash_LogoData_OnCompleteActions.try_emplace(hash);
    waiting->second.push_back(std::move(onComplete));
    if (isNew) LogoByHash_PendingQueue.push_back(hash);
    LogByHash(isNew ? "<color=orange>Add LogoByHash \"{0}\" to pending queue</color>"
                    : "<color=orange>LogoByHash \"{0}\" already in progress or in queue. Add OnCompete to "
                      "OnCompleteActions Dict</color>",
              hash);
}

void LogoLibraryManager::StartNextLogoByHash() {
    if (LogoByHash_PendingQueue.empty() || std::ssize(LogoByHash_BeingPerformed) >= maxConcurrentLogoByHashWebRequests)
        return;
    const std::string hash = std::move(LogoByHash_PendingQueue.front());
    LogoByHash_PendingQueue.pop_front();
    LogByHash("<color=yellow> Start LogoByHash Request: {0}</color>", hash);
    LogoByHash_BeingPerformed[hash] =
        RequestLogo(OstrelUserManager::Self()->URI_LogoLibraryLogoByHASHServicePath() + logo_requests::Encoded(hash),
                    [this, hash](const LogoDataPtr& logo) { OnLogoByHash(hash, logo); });
}

// The tables are in order before anybody hears of it: whoever does may ask again.
void LogoLibraryManager::OnLogoByHash(const std::string& hash, const LogoDataPtr& logo) {
    Hash_LogoData_CacheDictionary[hash] = logo;
    LogoByHash_BeingPerformed.erase(hash);
    const std::vector<LogoAction> waiting = std::move(Hash_LogoData_OnCompleteActions[hash]);
    Hash_LogoData_OnCompleteActions.erase(hash);
    LogByHash("<color=green> LogoByHash Request {0} Complete. Invoke {1} actions </color>", hash, waiting.size());
    for (const LogoAction& onComplete : waiting)
        if (onComplete) onComplete(logo);
}

void LogoLibraryManager::ClearLogoByHashCacheDictionaryAndRequestQueue() {
    Hash_LogoData_CacheDictionary.clear();
    Hash_LogoData_OnCompleteActions.clear();
    LogoByHash_PendingQueue.clear();
    for (const auto& [hash, call] : std::exchange(LogoByHash_BeingPerformed, {})) call->Abort();
}

// --- codes of vector files

void LogoLibraryManager::LogoCheck(const ostrel::LogoCheck& hashes,
                                   std::function<void(const ostrel::LogoCheck*)> onComplete) {
    engine::Log("<color=orange> Logo Library Logo Check Request </color>");
    const auto take = [onComplete](const engine::HttpReply& reply) {
        std::optional<ostrel::LogoCheck> codes;
        if (logo_requests::IsAnswered(reply)) codes = engine::json::Read<ostrel::LogoCheck>(reply.body);
        onComplete(codes ? &*codes : nullptr);
        engine::Log("<color=orange> Logo Library Logo Check Request Complete </color>");
    };
    Send(OstrelUserManager::Self()->URI_LogoLibraryLogoCheckServicePath(), take, &hashes);
}

void LogoLibraryManager::LogoCheck_GetCodeByHash(const std::string& hash, TextAction onComplete) {
    LogoCheck(ostrel::LogoCheck::OfHashes({hash}), [onComplete](const ostrel::LogoCheck* codes) {
        const int code = codes && !codes->data.empty() ? codes->data.front().code : 0;
        onComplete(code == 0 ? std::string() : std::to_string(code));
    });
}

void LogoLibraryManager::CheckForLogoCheckAPIServiceAvailable(std::function<void(bool)> onComplete) {
    const auto* downloader = DownloaderManager::Self();
    if (downloader && downloader->overrides.InternetReachability_NOTREACHABLE) return onComplete(false);
    const auto probe = ostrel::LogoCheck::OfHashes({"test", "test2", "test"});
    Send(
        OstrelUserManager::Self()->URI_LogoLibraryLogoCheckServicePath(),
        [onComplete](const engine::HttpReply& reply) { onComplete(reply.Succeeded()); }, &probe);
}

bool LogoLibraryManager::IsLogoCheckServiceAvailable() {
    if (!isLogoCheckServiceAvailable) SetLogoCheckAPIServiceAvailable();
    return isLogoCheckServiceAvailable;
}

void LogoLibraryManager::SetLogoCheckAPIServiceAvailable() {
    CheckForLogoCheckAPIServiceAvailable([this](bool isAvailable) { isLogoCheckServiceAvailable = isAvailable; });
}

}  // namespace ostrel
