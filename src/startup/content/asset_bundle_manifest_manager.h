#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/product_enums.h"

namespace ostrel {

class AssetBundleManager;
class BundleCache;

// Every bundle of the content server, the version that counts, and whether this device has it already. Kept in
// AB_PlatformManifest.json in the persistent data folder.
class AssetBundleManifestManager {
public:
    struct AssetBundleManifestEntry {
        std::string Name;  // "products2d/fam01.bundle"
        std::string Hash;  // of this version
        JSON_FIELDS(Name, Hash)
    };
    // As the server sends it.
    struct OstrelAssetBundleManifest {
        std::string Platform, Hash;
        std::vector<AssetBundleManifestEntry> Entries;
        JSON_FIELDS(Platform, Hash, Entries)
    };
    struct PlatformManifestABEntry : AssetBundleManifestEntry {
        bool Downloaded = false;
        bool Is2DBundle() const;
        bool Is3DBundle() const;
        JSON_FIELDS_WITH_BASE(AssetBundleManifestEntry, Downloaded)
    };
    struct ABManifestDownloadedBundlesInfo {
        bool All2DBundlesDownloaded = false;
        bool TemplateIcons3DBundleDownloaded = false;
        JSON_FIELDS(All2DBundlesDownloaded, TemplateIcons3DBundleDownloaded)
    };
    struct ABManifestSavedata {
        std::string Platform, HASH;
        ABManifestDownloadedBundlesInfo DownloadedBundlesInfo;
        std::vector<PlatformManifestABEntry> Entries;
        JSON_FIELDS(Platform, HASH, DownloadedBundlesInfo, Entries)
    };

    AssetBundleManifestManager(AssetBundleManager& owner, BundleCache& cache) : m_owner(owner), m_cache(cache) {}
    void Init();

    using ManifestAction = std::function<void(const OstrelAssetBundleManifest&)>;
    // Fetches only; compare it from the answer. An empty version means the content in use.
    void GetCurrentPlatformABManifest(const std::string& overridePKGVersion, ManifestAction onRemoteABManifestRetrieved,
                                      std::function<void()> onFail);
    void CompareLocalABManifestWithRemote(const OstrelAssetBundleManifest& remoteManifest);

    void SetABDownloaded(const std::string& bundleName, bool downloaded);
    void ForgetDownload(const std::string& bundleName);  // its copy here is damaged: the next request fetches it again
    std::string GetAssetBundleHash(const std::string& bundleName) const;  // empty, and an error, when unknown
    const PlatformManifestABEntry* Find(std::string_view bundleName) const;
    const std::string& Hash() const { return m_manifest.HASH; }

    // What is still missing on this device.
    std::vector<std::string> Get2DNotDownloadedBundlesFamilyIDs() const;
    std::vector<std::string> Get3DNotDownloadedBundlesInSport(OstrelSport sport) const;  // names of bundles
    int AB_2DProductsToDownload() const { return AB_2DProducts_NotDownloadedCount; }
    int AB_3DProductsInSport_NotDownloadedCount(OstrelSport sport) const;  // -1: the sport has no bundles
    bool All2DProductsBundlesDownloaded() const { return m_manifest.DownloadedBundlesInfo.All2DBundlesDownloaded; }
    bool AB_3DTemplateIcons_Downloaded() const {
        return m_manifest.DownloadedBundlesInfo.TemplateIcons3DBundleDownloaded;
    }

    static std::string GetPlatformManifestFilename();
    static std::string GetLocalPlatformManifestFilename();
    std::string GetCurrentPlatformManifestURL(const std::string& overridePKGVersion) const;

private:
    PlatformManifestABEntry* FindEntry(std::string_view bundleName);
    bool Add(const PlatformManifestABEntry& entry);  // false: the name is taken
    void TakeStored(ABManifestSavedata stored);
    void Merge(const OstrelAssetBundleManifest& remoteManifest);
    void SetAll2DBundlesDownloaded();
    void CalculateNotDownloadedBundleInfos();
    void UpdateLocalABManifestSavedata() const;

    AssetBundleManager& m_owner;
    BundleCache& m_cache;
    ABManifestSavedata m_manifest;
    std::map<std::string, size_t, std::less<>> m_indices;  // of the entries, by name
    int AB_2DProducts_NotDownloadedCount = 0;
    std::map<OstrelSport, int> AB_3DBundlesToDownload;
};

}  // namespace ostrel
