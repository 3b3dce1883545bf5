#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/files/shipped.h"
#include "foundation/singleton.h"
#include "refdata/products3d/custom_products_catalog.h"
#include "startup/content/services.h"

namespace ostrel {

using CustomMetadataPtr = std::shared_ptr<const CustomMetadata>;
using CustomProductsCatalogPtr = std::shared_ptr<const CustomProductsCatalog>;

// The colour areas of a product that belong together.
struct AreaColoreMetaCollection {
    explicit AreaColoreMetaCollection(Enums::AreaColoreCategory group) : category(group) {}
    std::vector<std::shared_ptr<CustomMetadata_AreaColore>> areeColore;
    Enums::AreaColoreCategory category;
};

// The range of 3D products and their descriptions. Before the first load there are none; after an update of the
// content, descriptions handed out earlier stay as they were.
//
// What a saved design says about its products: savedata/custom/custom_descriptions.h.
class CustomMetadataManager : public Singleton<CustomMetadataManager>, public ICustomCatalog {
public:
    using Products = std::vector<CustomMetadataPtr>;
    using Entries = std::vector<std::shared_ptr<CustomProductCatalogEntry>>;

    CustomMetadataPtr GetCustomLiveMetadata(const std::string& productID);
    // NONE and ANY let everything pass.
    Products GetAllCustomMetadata(OstrelSport sport, CustomProductType type, OstrelGender gender,
                                  bool includeOffline = false);
    Products GetAllCustomMetadataWithCustomOrder(OstrelSport sport, CustomProductType type, OstrelGender gender,
                                                 bool includeOffline = false);
    std::vector<OstrelSport> GetAllSportsInCustomCatalog() const;
    std::vector<OstrelSport> GetAllSportsInCustomCatalogWithCustomOrder() const;  // preferred ones first
    std::vector<AreaColoreMetaCollection> GetProductAllAreaColoreMetaCollectionsByCategory(
        const std::string& productID);
    AreaColoreMetaCollection GetProductAreaColoreCollection(const std::string& productID,
                                                            Enums::AreaColoreCategory category);
    CustomProductCatalogStatus GetProductOnlineStatus(const std::string& productID) const;  // unknown ones: OFFLINE

    // An earlier version of the range; none when it cannot be had.
    void GetArchivedCustomMetaCatalog(const std::string& catalogHash,
                                      std::function<void(CustomProductsCatalogPtr)> onComplete);

    CustomProductsCatalogPtr CustomCatalog() const { return customCatalog; }
    bool CustomCatalogLoaded() const { return customCatalogLoaded; }
    bool LoadedCatalogFromAssetBundles() const { return customCatalogLoadedFromAB; }
    engine::Event<bool> OnCustomMetaCatalogLoadedCallback;  // after each load: whether it came from a content bundle

    void LoadMetaCatalogFromAssetBundles();
    void LoadMetaCatalogFromAssetInProject();
    void CompileDictionaries(CustomProductsCatalogPtr catalog);

    std::vector<OstrelSport> customOrderSports{OstrelSport::FOOTBALL, OstrelSport::RUGBY};
    std::string shippedCatalog = engine::ShippedPath("builtin/customproductscatalog.bundle");

    bool IsLoaded() override { return customCatalogLoaded; }
    bool IsLoadedFromBundles() override { return customCatalogLoadedFromAB; }
    engine::Event<bool>& OnLoaded() override { return OnCustomMetaCatalogLoadedCallback; }

    void OnWake() override;

protected:
    void Init() override;

private:
    void ReadShippedCatalog();

    std::map<std::string, std::shared_ptr<CustomProductCatalogEntry>> metadataByProductID;
    Entries m_products;                                            // the first of each id, in the catalog's order
    std::vector<std::pair<OstrelSport, Entries>> metadataBySport;  // in the order in which the catalog names them
    CustomProductsCatalogPtr customCatalog;
    bool customCatalogLoaded = false;
    bool customCatalogLoadedFromAB = false;
};

}  // namespace ostrel
