#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "foundation/configuration/platform.h"
#include "foundation/enums.h"
#include "foundation/singleton.h"
#include "startup/content/asset_bundle.h"
#include "startup/content/asset_bundle_manifest_manager.h"
#include "startup/content/bundle_products.h"

namespace ostrel {

class BundleCache;

// The one way to content bundles: models, pictures and catalogs from the content server.
//
//     bundles->GetCustomPrefab(metadata, onModel, onFail);
//     …
//     bundles->UnloadBundle(bundles->Get3DProductAssetBundleURL(metadata), true);
//
// Each request that got its bundle holds it once, also when the asset then proves missing, until its caller releases it
// with the address. Answers come once, always; those of a bundle that is loaded already may come inside the call.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    using Action = std::function<void()>;
    using BundleAction = std::function<void(AssetBundlePtr)>;
    using ModelAction = std::function<void(ModelPtr)>;
    using TextureAction = std::function<void(TexturePtr)>;
    using TextAction = std::function<void(const std::string&)>;

    AssetBundleManager();
    ~AssetBundleManager() override;

    engine::Event<> OnInitComplete;  // shortly after the set-up
    engine::Event<> OnAll2DProductsBundleDownloaded;
    AssetBundleManifestManager& ABManifestManager() { return *m_manifest; }

    // --- bundles
    void GetAssetBundle(const std::string& url, BundleAction onSuccess, Action onFailed);
    void UnloadBundle(const std::string& bundleUrl, bool unloadAllLoadedObjects);
    bool LoadedBundleContainsURL(const std::string& url) const;
    void PrintLoadedAssetBundleDict() const;
    bool IsBusy() const;  // downloading, or decoding assets

    // --- assets of 3D products
    void GetCustomPrefab(const CatalogProduct& product, ModelAction onSuccess, Action onFail);
    void GetCustomPrefab(const TableProduct& product, ModelAction onSuccess, Action onFail);
    void Get3DProductIconTexture(const CatalogProduct& product, TextureAction onIconReady);
    void Get3DProductIconTexture(const TableProduct& product, TextureAction onIconReady);
    void Get3DProductAreaMapTexture(const CatalogProduct& product, TextureAction onTextureReady);
    void GetCustomSeamsNormalTexture(const CatalogProduct& product, TextureAction onTextureReady);
    void GetCustomStitchingTexture(const CatalogProduct& product, TextureAction onTextureReady, bool logError);

    struct AssetRequestEntry {
        AssetRequestEntry(std::string name, Enums::ABTextureType type)
            : assetName(std::move(name)), textureType(type) {}
        std::string assetName;
        Enums::ABTextureType textureType;
        TexturePtr texture;
        bool textureIsNull = false;
        bool failRequestIfTextureIsNull = false;
        bool textureCanBeNull = false;  // then a missing one is no error
    };
    using EntriesAction = std::function<void(const std::vector<AssetRequestEntry>&)>;
    void GetCustomTemplateTextures(const CatalogProduct& product, const std::string& templateID,
                                   EntriesAction onTemplateReady, Action onFail);
    void GetCustomAdditionalTextures(const CatalogProduct& product, EntriesAction onTexturesReady, Action onFail);
    void Get3DProductTemplateIcon(const std::string& templateID, TextureAction onIconReady, Action onFail);
    void Get3DProductFillerPrefabFromSport(OstrelSport sport, FillerType filler, OstrelGender gender,
                                           ModelAction onSuccess, Action onFail);
    void GetCustomIllustrator(const CatalogProduct& product, TextAction onComplete, Action onFail);  // its bytes

    // --- catalogs of 3D products, as JSON of a CustomProductsCatalog
    void GetCustomMetadataCatalog(TextAction onSuccess, Action onFail);
    // Releases its bundle itself. A hash of other characters than letters, digits, "-" and "_" fails.
    void GetCustomMetaCatalogFromArchive(const std::string& catalogHash, TextAction onSuccess, Action onFail);

    // --- whole bundles
    void Get3DProductAssetBundleByBundleName(const std::string& bundleName, BundleAction onSuccess, Action onFail);
    void Get2DProductsDatabaseAB(BundleAction onSuccess, Action onFailed);
    void Get2DProductAssetBundleFromFamilyID(const std::string& familyID, BundleAction onComplete, Action onFail = {});
    // Answers always: pictures that are missing are left out, and without the bundle there are none.
    using Textures = std::map<std::string, TexturePtr>;
    void Get2DProductTexturesFromSameFamilyID(const std::string& familyID, std::vector<std::string> names,
                                              std::function<void(const Textures&)> onDictReady);

    // --- sizes on the server, in whole MiB
    using SizeAction = std::function<void(int64_t)>;
    void GetBundleSizeInMBByUrl(const std::string& url, SizeAction onSize);  // -1: unknown
    // Of all together; those that are unknown or below 1 MiB add nothing.
    void GetBundlesSizeInMBByUrls(const std::vector<std::string>& urls, SizeAction onSize);

    // --- addresses, for requests and releases alike
    std::string GetRemoteBaseFolderUrl(const std::string& overrideVersion = {}) const;
    std::string Get2DProductAssetBundleURLByFamilyID(const std::string& familyID) const;
    std::string Get2DProductDatabaseURL() const;
    std::string GetCustomProductsCatalogBundleURL() const;
    std::string Get3DProductAssetBundleURL(const CatalogProduct& product) const;
    std::string Get3DProductAssetBundleURLByDescriptor(const TableProduct& product) const;
    std::string Get3DProductIconsAssetBundleURLBySport(OstrelSport sport) const;
    std::string Get3DProductIconAndFillersAssetBundleURLBySport(OstrelSport sport) const {
        return Get3DProductIconsAssetBundleURLBySport(sport);
    }
    std::string Get3DProductTemplateIconsAssetBundleURL() const;
    std::string Get3DProductAssetBundleURLByBundleName(const std::string& bundleName) const;
    std::vector<std::string> GetBundlesUrlsByFamilyIDs(const std::vector<std::string>& familyIDs) const;
    std::vector<std::string> GetBundlesUrlsByBundleName(const std::vector<std::string>& names) const;
    std::string GetCustomProductsCatalogByHashURL() const { return GetRemoteBaseFolderUrl(); }
    std::string GetCustomCatalogArchiveBaseFolderUrl(const std::string& catalogHash, Platform platform) const;
    std::string GetCustomIllustratorArchiveBaseFolderUrl() const;
    std::string GetCustomProductAssetBundleHash(const CatalogProduct& product) const;
    std::string GetCustomCatalogBundleHash() const;

    // --- settings
    std::string RemoteAssetBundlesServerBasePath;  // empty: below the content server
    std::string customCatalogArchiveFolderName = "CustomCatalogArchive";
    int maxABRequests = 5;  // at once

    void OnFrame() override;

protected:
    void Init() override;

private:
    struct Loaded {
        AssetBundlePtr bundle;
        int usageCounter = 0;
    };
    struct Waiting {
        std::string url;
        std::vector<BundleAction> onSuccess;  // one for each requester, empty ones too
        std::vector<Action> onFailed;
    };
    using WaitingPtr = std::shared_ptr<Waiting>;

    void Retrieve(const WaitingPtr& waiting);
    void Download(const WaitingPtr& waiting, const std::string& path);
    void Finish(const WaitingPtr& waiting, const std::optional<engine::Bundle>& opened);
    void OfferRetryOfDatabase(const std::string& url);
    std::string BasePath() const;
    std::string GetBundleNameFromURL(const std::string& url) const;

    void GetTexture(const std::string& url, const std::string& assetName, TextureAction onReady, Action onBundleFailure,
                    Action onMissing);
    void GetModel(const std::string& url, const std::string& assetName, ModelAction onReady, Action onBundleFailure,
                  Action onMissing);
    void GetText(const std::string& url, const std::string& assetName, TextAction onReady, Action onBundleFailure,
                 Action onMissing);
    void GetTextureOfProduct(const CatalogProduct& product, const std::string& assetName, const std::string& kind,
                             TextureAction onTextureReady, bool logError);

    std::shared_ptr<engine::Background> m_background;
    std::unique_ptr<BundleCache> m_cache;
    std::unique_ptr<AssetBundleManifestManager> m_manifest;
    std::map<std::string, Loaded> loadedBundlesDict;  // by address
    std::map<std::string, WaitingPtr> m_waiting;      // by address: in the queue, or on their way
    std::deque<WaitingPtr> assetBundleRetrieveQueue;
    int currentABRequest = 0;
};

}  // namespace ostrel
