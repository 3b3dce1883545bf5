#include "central/outdated/outdated_manager.h"

#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/outdated/custom_outdated_handler.h"
#include "central/outdated/live_products.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "foundation/log_manager.h"

namespace ostrel {

void OutdatedManager::Init() {
    KeepLiveCatalog();
    CustomMetadataManager::Self()->OnCustomMetaCatalogLoadedCallback.Add(this, [this](bool) { KeepLiveCatalog(); });
    OnUpdateApplied.Add(this, [this](const SavedataCustomBundle& bundle) {
        customBundleUpdateApplied.insert(bundle.ID);
        if (LogManager::Self().LogOutdatedManager) engine::Log("Update Applied: " + bundle.ID);
    });
    if (auto* central = GameplayManager::Self())
        central->OnSavedataLoaded.Add(this, [this](OstrelSavedata&) { customBundleUpdateApplied.clear(); });
    if (auto* sync = CloudSyncManager::Self())
        sync->OnCustomBundleDownloadCompleted.Add(
            this, [this](const auto& bundle) { customBundleUpdateApplied.erase(bundle->ID); });
}

std::shared_ptr<ICustomOutdatedHandler> OutdatedManager::MakeHandler(const Custom& custom) {
    return std::make_shared<CustomOutdatedHandler>(custom);
}

bool OutdatedManager::WasUpdateApplied(const SavedataCustomBundle& bundle) {
    return Self() && Self()->customBundleUpdateApplied.contains(bundle.ID);
}

void OutdatedManager::KeepLiveCatalog() {
    const auto live = CustomMetadataManager::Self()->CustomCatalog();
    if (!live) return;
    Trace("LIVE CATALOG ADDED TO ARCHIVED META CATALOG DICTIONARY");
    archivedCustomMetaCatalogDictionary[live->Hash()] = live;
}

void OutdatedManager::GetArchivedCustomMetadata(const Custom& custom, const std::string& productID,
                                                const std::string& catalogMetaHash,
                                                std::function<void(CustomMetadataPtr)> onSuccess, Action onFail) {
    const auto answer = [=, this] {
        if (HasAll({catalogMetaHash}))
            for (const auto& entry : archivedCustomMetaCatalogDictionary[catalogMetaHash]->CustomProducts())
                if (entry->metadata && entry->metadata->productID == productID) return onSuccess(entry->metadata);
        engine::LogError("Error retrieving product " + productID + " from CustomMetaCatalog \"" + catalogMetaHash +
                         "\"");
        if (onFail) onFail();
    };
    HasAll({catalogMetaHash}) ? answer() : LoadArchivedCatalogs(custom, answer, onFail);
}

void OutdatedManager::LoadArchivedCatalogs(const Custom& custom, Action onComplete, Action onFail) {
    std::vector<std::string> hashes;
    for (const CustomProductType type : kCustomProducts) {
        const auto version = custom->GetProductVersioningData(type);
        const std::string hash = version ? version->CustomCatalogBundleHash() : "";
        if (!hash.empty() && hash != LiveCatalogHash()) hashes.push_back(hash);
    }
    if (HasAll(hashes)) return onComplete();
    for (const std::string& hash : hashes) {
        if (HasAll({hash}) || hash == currentCatalogRequestHash || std::ranges::count(catalogsToLoadQueue, hash))
            continue;
        catalogsToLoadQueue.push_back(hash);
        Trace("<color=green>Enqueue " + hash + "</color>");
    }
    m_requests.push_back({std::move(hashes), std::move(onComplete), std::move(onFail)});
    Trace("Add Request to Dict " + custom->customID);
}

void OutdatedManager::OnFrame() {
    if (!currentCatalogRequestHash.empty() || catalogsToLoadQueue.empty()) return;
    const std::string hash = currentCatalogRequestHash = catalogsToLoadQueue.front();
    catalogsToLoadQueue.pop_front();
    CustomMetadataManager::Self()->GetArchivedCustomMetaCatalog(
        hash, engine::Guard(this, [this, hash](const CustomProductsCatalogPtr& catalog) {
            OnCatalogRequestCompleted(hash, catalog);
        }));
}

void OutdatedManager::OnCatalogRequestCompleted(const std::string& hash, const CustomProductsCatalogPtr& catalog) {
    currentCatalogRequestHash.clear();
    if (catalog) {
        archivedCustomMetaCatalogDictionary.emplace(hash, catalog);
        Trace("CustomMetaCatalog LOADED <color=green>" + hash + "</color>");
    } else {
        engine::LogError("Error retrieving CustomMetaCatalog " + hash + " is NULL");
    }
    Trace(catalog ? "<color=green>" + hash + "</color> request completed"
                  : "<color=red>" + hash + "</color> request failed");
    // Those who get their answer may ask again at once.
    std::vector<Action> answers;
    std::erase_if(m_requests, [&](const ArchivedCatalogCompositeRequest& request) {
        const bool hasEnded =
            catalog ? HasAll(request.catalogHashes) : std::ranges::count(request.catalogHashes, hash) > 0;
        if (hasEnded) answers.push_back(catalog ? request.onCatalogsAvailable : request.onFail);
        return hasEnded;
    });
    for (const Action& answer : answers)
        if (answer) GetWorld().Protect(answer);
}

bool OutdatedManager::HasAll(const std::vector<std::string>& hashes) const {
    return std::ranges::all_of(hashes,
                               [this](const auto& hash) { return archivedCustomMetaCatalogDictionary.contains(hash); });
}

void OutdatedManager::Trace(const std::string& text) const {
    if (dbg_log) engine::Log(text);
}

}  // namespace ostrel
