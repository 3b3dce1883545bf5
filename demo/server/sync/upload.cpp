// Storing a save: a transaction is opened, takes the files, and becomes visible whole when it is ended.
#include "demo/server/sync/raw_json.h"
#include "demo/server/sync/replies.h"
#include "demo/server/sync/sync_service.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/numbers.h"

namespace ostrel::server {

namespace {

constexpr std::string_view sentToStoreMarker = "STS#";  // in place of a token, before the id of the shop
constexpr std::string_view inboxTeam = "SendToStore";
constexpr auto transactionLife = std::chrono::hours(1);
constexpr int firstCode = 101;  // the seed's saves have the numbers before it

std::string CodePrefix(const SaveFileInfo& info) {
    if (info.type == SaveType::CustomBundle) return "CU";
    constexpr const char* ofWorkflow[] = {"", "FO", "CL", "CD", "CI", "FS"};
    return info.CSPatchWorkflow >= 0 && info.CSPatchWorkflow < 6 ? ofWorkflow[info.CSPatchWorkflow] : "";
}

}  // namespace

int SyncService::MayWrite(const Caller& caller, const SaveFileInfo& info) const {
    const StoredSave* existing = m_saves.Find(info.SaveID);
    if (!existing) return info.ShopID == caller.shop ? 200 : 403;
    const std::string& owner = existing->info.ShopID;
    if (owner != caller.shop && (!caller.SeesEveryShop() || info.status == SaveStatus::Deleted)) return 403;
    return info.ShopID == owner || info.ShopID == caller.shop ? 200 : 403;
}

std::string SyncService::OpenTransaction(Transaction transaction) {
    const auto now = m_world.now();
    std::erase_if(m_open, [now](const auto& entry) { return now - entry.second.started > transactionLife; });
    transaction.started = now;
    std::string token = "tx-" + engine::NewGuid();
    m_open.emplace(token, std::move(transaction));
    return token;
}

HttpReply SyncService::PutSave(const Call& call) {
    auto request = engine::json::Read<SyncRequest>(call.body);
    const std::string payload(request ? RawField(call.body, "Payload") : std::string_view());
    const auto facts = engine::json::Read<PayloadFacts>(payload);
    if (!facts || request->FileInfo.SaveID.empty() || facts->ID != request->FileInfo.SaveID)
        return SyncRefusal(400, "Payload and file-info are not of one save");
    SaveFileInfo& info = request->FileInfo;
    if (info.SaveID == inboxTeam) return SyncRefusal(400);

    Transaction transaction;
    const std::string_view credential = request->BearerToken;
    if (credential.starts_with(sentToStoreMarker)) {
        const std::string shop(credential.substr(sentToStoreMarker.size()));
        const bool isKnown = m_accounts.FindShop(shop) || m_world.isStore(shop);
        if (!isKnown || info.status != SaveStatus::Inbox || info.type == SaveType::Team || m_saves.Find(info.SaveID))
            return SyncRefusal(400);
        info.ShopID = shop;
        info.TeamID = inboxTeam;
        transaction.sentToStore = true;
    } else {
        transaction.caller = m_accounts.Identify(credential, call.Header("agent-shop-name"));
        if (!transaction.caller) return SyncRefusal(401);
        if (info.ShopID.empty()) info.ShopID = transaction.caller.shop;
        if (const int verdict = MayWrite(transaction.caller, info); verdict != 200) return SyncRefusal(verdict);
        const auto& reserved = m_reservations.list;
        const bool isReserved = std::any_of(reserved.begin(), reserved.end(), [&](const Reservation& reservation) {
            return reservation.revision == info.SaveID;
        });
        if (request->IsNewRevision && !isReserved) return SyncRefusal(409);
    }
    transaction.replaces = VersionOf(m_saves.Find(info.SaveID));
    if (auto fetched = m_fetched.extract({request->BearerToken, info.SaveID}))
        transaction.replaces = std::move(fetched.mapped());
    transaction.info = std::move(info);
    transaction.payload = payload;
    return SyncReply(200, "\"Payload\":{\"TransactionToken\":\"" + OpenTransaction(std::move(transaction)) + "\"}");
}

HttpReply SyncService::PutImage(const Call& call) {
    const auto open = m_open.find(call.places[0]);
    if (open == m_open.end()) return SyncRefusal(404);
    auto& files = open->second.files;
    const std::string& name = call.places[1];
    std::erase_if(files, [&](const StoredFile& file) { return file.name == name; });
    files.push_back({name, m_saves.PutBytes(call.body)});
    return SyncReply(200);
}

// The new version has exactly the files that it names: those just sent, else those of the version before.
bool SyncService::CollectFiles(const Transaction& transaction, StoredSave& save, const StoredSave* previous) const {
    if (save.info.status == SaveStatus::Deleted) {
        if (previous) save.files = previous->files;
        return true;
    }
    const auto facts = engine::json::Read<PayloadFacts>(save.payload);
    for (const auto& wanted : facts->RelatedFileInfos) {
        if (save.File(wanted.FileName)) continue;
        const auto sent = std::find_if(transaction.files.begin(), transaction.files.end(),
                                       [&](const StoredFile& file) { return file.name == wanted.FileName; });
        const StoredFile* found = sent != transaction.files.end() ? &*sent : nullptr;
        if (!found && previous) found = previous->File(wanted.FileName);
        if (!found) return false;
        save.files.push_back(*found);
    }
    return true;
}

std::string SyncService::VersionOf(const StoredSave* save) {
    return save ? save->transaction + '/' + std::to_string(save->info.serverVersion) : std::string();
}

// The number stays for ever; its prefix follows the workflow, which may change.
void SyncService::Number(SaveFileInfo& info, const StoredSave* previous) const {
    info.version = previous ? previous->info.version + 1 : 1;
    info.serverVersion = previous ? previous->info.serverVersion : 0;
    info.Code = 0;
    info.CodePrefix.clear();
    info.CodeFormatted.clear();
    if (info.type == SaveType::Team) return;
    info.Code = firstCode;
    for (const auto& [id, save] : m_saves.All()) info.Code = std::max(info.Code, save.info.Code + 1);
    if (previous && previous->info.Code > 0) info.Code = previous->info.Code;
    info.CodePrefix = CodePrefix(info);
    info.CodeFormatted = info.CodePrefix + engine::ToPadded(info.Code, 7);
}

HttpReply SyncService::EndTransaction(const Call& call) {
    const std::string& token = call.places[0];
    // The first answer may have been lost: the same request again changes nothing.
    if (auto done = m_committed.find(token); done != m_committed.end()) return SyncReply(200, done->second);
    const auto open = m_open.find(token);
    if (open == m_open.end()) return SyncRefusal(404);
    const Transaction& transaction = open->second;

    const StoredSave* previous = m_saves.Find(transaction.info.SaveID);
    if (transaction.sentToStore ? previous != nullptr : MayWrite(transaction.caller, transaction.info) != 200)
        return SyncRefusal(403);  // somebody else was faster
    if (m_world.refusesStaleCommits && VersionOf(previous) != transaction.replaces) return SyncRefusal(409);
    const auto facts = engine::json::Read<PayloadFacts>(transaction.payload);
    StoredSave save;
    save.info = transaction.info;
    save.info.Name = save.info.type == SaveType::Kit ? facts->kitName : facts->Name;
    save.payload = transaction.payload;
    save.parent = facts->RevisionData.ParentID;
    save.transaction = token;
    if (!CollectFiles(transaction, save, previous)) return SyncRefusal(400, "A file is missing");
    Number(save.info, previous);

    const std::string answer = CommitAnswer(m_saves.Put(std::move(save)).info);
    m_committed[token] = answer;
    m_open.erase(open);
    return SyncReply(200, answer);
}

}  // namespace ostrel::server
