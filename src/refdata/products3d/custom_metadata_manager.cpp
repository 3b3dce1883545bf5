#include "refdata/products3d/custom_metadata_manager.h"

#include <algorithm>

#include "engine/core/files/digest.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"
#include "startup/content/connection.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

using engine::Log;

namespace {

// None, with the reason in the log, for what is no catalog.
std::shared_ptr<CustomProductsCatalog> ReadCatalog(const std::string& text) {
    std::string error;
    auto catalog = engine::json::ReadShared<CustomProductsCatalog>(text, &error);
    if (!catalog) engine::LogError("CustomProductsCatalog: " + error);
    return catalog;
}

}  // namespace

void CustomProductsCatalog::UpdateHash() {
    catalogHash.clear();
    catalogHash = engine::Md5Upper(engine::json::Write(*this));
    Log("CustomProductsCatalog Hash: " + catalogHash);
}

// --- loading

void CustomMetadataManager::OnWake() {
    GetWorld().GetScenes().Keep(GetObject());
    if (auto* bundles = AssetBundleManager::Self()) bundles->OnInitComplete.Add(this, [this] { Init(); });
}

void CustomMetadataManager::Init() {
    if (_initDone) return;
    _initDone = true;
    customCatalogLoadedFromAB = false;
    Connection::Self().OnOnlineUpdateApplied.Add(this, [this] { LoadMetaCatalogFromAssetBundles(); });
    LoadMetaCatalogFromAssetBundles();
}

void CustomMetadataManager::LoadMetaCatalogFromAssetBundles() {
    customCatalogLoaded = customCatalogLoadedFromAB = false;
    Log("<color=orange>LoadMetaFromAssetBundles</color>");
    auto* bundles = AssetBundleManager::Self();
    const auto* downloader = DownloaderManager::Self();
    Connection::Self().lacks3DCatalogue = false;
    if (!bundles || (downloader && downloader->IsShippedContent())) return LoadMetaCatalogFromAssetInProject();
    const std::string url = bundles->GetCustomProductsCatalogBundleURL();
    const auto release = [url] {
        auto* manager = AssetBundleManager::Self();
        if (manager && manager->LoadedBundleContainsURL(url)) manager->UnloadBundle(url, false);
    };
    const auto onFailed = [this, release] {
        release();
        Connection::Self().lacks3DCatalogue = true;
        ReadShippedCatalog();
        Log("<color=red>Custom Meta from AB failed - load from project </color> " + customCatalog->Hash());
        LoadMetaCatalogFromAssetInProject();
    };
    const auto onLoaded = [this, release, onFailed](const std::string& text) {
        const auto catalog = ReadCatalog(text);
        if (!catalog) return onFailed();
        CompileDictionaries(catalog);
        Log("<color=orange>Custom Meta loaded from AB</color> " + catalog->Hash());
        customCatalogLoaded = customCatalogLoadedFromAB = true;
        OnCustomMetaCatalogLoadedCallback.Raise(true);
        release();
    };
    bundles->GetCustomMetadataCatalog(engine::Guard(this, onLoaded, release), engine::Guard(this, onFailed, release));
}

void CustomMetadataManager::ReadShippedCatalog() {
    if (customCatalog) return;
    const auto shipped = engine::Bundle::OpenFile(shippedCatalog);
    const auto text = shipped ? shipped->Read(BundleNames::CustomProductsCatalogFileName) : std::nullopt;
    customCatalog = ReadCatalog(text.value_or(""));
    if (!customCatalog) customCatalog = std::make_shared<CustomProductsCatalog>();
}

void CustomMetadataManager::LoadMetaCatalogFromAssetInProject() {
    ReadShippedCatalog();
    Log("<color=orange>Custom Meta loaded from scriptable object assigned to CustomMetadataManager</color> " +
        customCatalog->Hash());
    CompileDictionaries(customCatalog);
    customCatalogLoaded = true;
    OnCustomMetaCatalogLoadedCallback.Raise(false);
}

void CustomMetadataManager::CompileDictionaries(CustomProductsCatalogPtr catalog) {
    customCatalog = std::move(catalog);
    Log("CustomProductsCatalog hash <color=orange>" + customCatalog->Hash() + "</color>");
    metadataByProductID.clear();
    metadataBySport.clear();
    m_products.clear();
    for (const auto& entry : customCatalog->CustomProducts()) {
        if (!entry->metadata) continue;
        if (metadataByProductID.emplace(entry->metadata->productID, entry).second) m_products.push_back(entry);
        const OstrelSport sport = entry->metadata->sportID;
        auto products = std::find_if(metadataBySport.begin(), metadataBySport.end(),
                                     [&](const auto& known) { return known.first == sport; });
        if (products == metadataBySport.end()) products = metadataBySport.insert(metadataBySport.end(), {sport, {}});
        products->second.push_back(entry);
    }
}

void CustomMetadataManager::GetArchivedCustomMetaCatalog(const std::string& catalogHash,
                                                         std::function<void(CustomProductsCatalogPtr)> onComplete) {
    AssetBundleManager::Self()->GetCustomMetaCatalogFromArchive(
        catalogHash, [onComplete](const std::string& text) { onComplete(ReadCatalog(text)); },
        [onComplete] { onComplete(nullptr); });
}

// --- queries

CustomMetadataPtr CustomMetadataManager::GetCustomLiveMetadata(const std::string& productID) {
    Init();
    const auto found = metadataByProductID.find(productID);
    if (found != metadataByProductID.end()) return found->second->metadata;
    engine::LogError("Custom Metadata \"" + productID + "\" not found ");
    return nullptr;
}

CustomMetadataManager::Products CustomMetadataManager::GetAllCustomMetadata(OstrelSport sport, CustomProductType type,
                                                                            OstrelGender gender, bool includeOffline) {
    Init();
    Products products;
    for (const auto& entry : m_products) {
        const CustomMetadata& product = *entry->metadata;
        if (sport != OstrelSport::NONE && product.sportID != sport) continue;
        if (type != CustomProductType::NONE && product.productType != type) continue;
        if (gender != OstrelGender::ANY && product.productGender != gender) continue;
        if (entry->status == CustomProductCatalogStatus::OFFLINE && !includeOffline) continue;
        products.push_back(entry->metadata);
    }
    return products;
}

CustomMetadataManager::Products CustomMetadataManager::GetAllCustomMetadataWithCustomOrder(OstrelSport sport,
                                                                                           CustomProductType type,
                                                                                           OstrelGender gender,
                                                                                           bool includeOffline) {
    Products products = GetAllCustomMetadata(sport, type, gender, includeOffline);
    std::stable_sort(products.begin(), products.end(),
                     [](const auto& a, const auto& b) { return a->productDisplayOrder < b->productDisplayOrder; });
    return products;
}

std::vector<OstrelSport> CustomMetadataManager::GetAllSportsInCustomCatalog() const {
    std::vector<OstrelSport> sports;
    for (const auto& [sport, products] : metadataBySport) sports.push_back(sport);
    return sports;
}

std::vector<OstrelSport> CustomMetadataManager::GetAllSportsInCustomCatalogWithCustomOrder() const {
    std::vector<OstrelSport> remaining = GetAllSportsInCustomCatalog(), sports;
    for (const OstrelSport preferred : customOrderSports)
        if (std::erase(remaining, preferred)) sports.push_back(preferred);
    sports.insert(sports.end(), remaining.begin(), remaining.end());
    return sports;
}

std::vector<AreaColoreMetaCollection> CustomMetadataManager::GetProductAllAreaColoreMetaCollectionsByCategory(
    const std::string& productID) {
    std::map<Enums::AreaColoreCategory, AreaColoreMetaCollection> groups;
    if (const auto product = GetCustomLiveMetadata(productID))
        for (const auto& area : product->AreeColore)
            groups.try_emplace(area->Category, area->Category).first->second.areeColore.push_back(area);
    std::vector<AreaColoreMetaCollection> collections;
    for (auto& [category, group] : groups) collections.push_back(std::move(group));
    return collections;
}

AreaColoreMetaCollection CustomMetadataManager::GetProductAreaColoreCollection(const std::string& productID,
                                                                               Enums::AreaColoreCategory category) {
    AreaColoreMetaCollection collection(category);
    if (const auto product = GetCustomLiveMetadata(productID))
        for (const auto& area : product->AreeColore)
            if (category == Enums::AreaColoreCategory::ANY || area->Category == category)
                collection.areeColore.push_back(area);
    return collection;
}

CustomProductCatalogStatus CustomMetadataManager::GetProductOnlineStatus(const std::string& productID) const {
    const auto found = metadataByProductID.find(productID);
    return found == metadataByProductID.end() ? CustomProductCatalogStatus::OFFLINE : found->second->status;
}

}  // namespace ostrel
