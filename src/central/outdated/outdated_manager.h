#pragma once
#include <deque>

#include "foundation/singleton.h"
#include "savedata/custom/custom_descriptions.h"
#include "savedata/services.h"

namespace ostrel {

class SavedataCustomBundle;

// Fetches the catalogs that saved designs were made with, one at a time, and keeps them for the rest of the run. Also
// remembers which bundles were brought up to date since they were loaded or downloaded.
class OutdatedManager : public Singleton<OutdatedManager>, public IArchivedMetadata, public ICustomOutdatedHandlers {
public:
    using Custom = std::shared_ptr<SavedataCustom>;
    using Action = std::function<void()>;

    void GetArchivedCustomMetadata(const Custom& custom, const std::string& productID,
                                   const std::string& catalogMetaHash, std::function<void(CustomMetadataPtr)> onSuccess,
                                   Action onFail) override;
    // Those of all its products; answers in the call when they are at hand.
    void LoadArchivedCatalogs(const Custom& custom, Action onComplete, Action onFail);
    std::shared_ptr<ICustomOutdatedHandler> MakeHandler(const Custom& custom) override;

    engine::Event<const SavedataCustomBundle&> OnUpdateApplied;
    static bool WasUpdateApplied(const SavedataCustomBundle& bundle);

    void OnFrame() override;
    bool dbg_log = false;

protected:
    void Init() override;

private:
    struct ArchivedCatalogCompositeRequest {
        std::vector<std::string> catalogHashes;
        Action onCatalogsAvailable, onFail;
    };
    void KeepLiveCatalog();
    void OnCatalogRequestCompleted(const std::string& hash, const CustomProductsCatalogPtr& catalog);
    bool HasAll(const std::vector<std::string>& hashes) const;
    void Trace(const std::string& text) const;

    std::map<std::string, CustomProductsCatalogPtr> archivedCustomMetaCatalogDictionary;
    std::deque<std::string> catalogsToLoadQueue;
    std::string currentCatalogRequestHash;
    std::vector<ArchivedCatalogCompositeRequest> m_requests;
    std::set<std::string> customBundleUpdateApplied;  // by ID
};

}  // namespace ostrel
