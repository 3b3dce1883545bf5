// Addresses are joined as they are, with nothing inserted or escaped.
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/build_settings.h"
#include "foundation/log_manager.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"
#include "startup/content/connection.h"

namespace ostrel {

using namespace BundleNames;

std::string AssetBundleManager::BasePath() const {
    if (!RemoteAssetBundlesServerBasePath.empty()) return RemoteAssetBundlesServerBasePath;
    return BuildSettings::Self().ContentServer + "/pkgs//";
}

std::string AssetBundleManager::GetRemoteBaseFolderUrl(const std::string& overrideVersion) const {
    const std::string& version = overrideVersion.empty() ? Connection::Self().CurrentDatabaseVersion : overrideVersion;
    return BasePath() + version + "/" + GetPlatformString(kPlatform);
}

std::string AssetBundleManager::Get3DProductAssetBundleURLByBundleName(const std::string& bundleName) const {
    return GetRemoteBaseFolderUrl() + "/" + bundleName + "?" + m_manifest->Hash();
}

std::string AssetBundleManager::Get2DProductAssetBundleURLByFamilyID(const std::string& familyID) const {
    return Get3DProductAssetBundleURLByBundleName(Get2DProductAssetBundleNameFromFamilyID(engine::ToLower(familyID)));
}

std::string AssetBundleManager::Get2DProductDatabaseURL() const {
    const std::string address = Get3DProductAssetBundleURLByBundleName(WithExtension(Database2DProductsBundleName));
    if (LogManager::Self().LogAssetBundleManagerBehaviour)
        engine::Log("<color=orange>Database 2D Url: " + address + " - Hash: " + m_manifest->Hash() + "</color>");
    return address;
}

std::string AssetBundleManager::GetCustomProductsCatalogBundleURL() const {
    return Get3DProductAssetBundleURLByBundleName(WithExtension(GetCustomProductsCatalogBundleName()));
}
std::string AssetBundleManager::Get3DProductAssetBundleURL(const CatalogProduct& product) const {
    return Get3DProductAssetBundleURLByBundleName(GetCustomProductBundleNameAndExtension(product));
}
std::string AssetBundleManager::Get3DProductAssetBundleURLByDescriptor(const TableProduct& product) const {
    return Get3DProductAssetBundleURLByBundleName(WithExtension(GetCustomProductBundleName(product)));
}
std::string AssetBundleManager::Get3DProductIconsAssetBundleURLBySport(OstrelSport sport) const {
    return Get3DProductAssetBundleURLByBundleName(WithExtension(Get3DProductIconAssetBundleNameFromSport(sport)));
}
std::string AssetBundleManager::Get3DProductTemplateIconsAssetBundleURL() const {
    return Get3DProductAssetBundleURLByBundleName(WithExtension(Get3DProductTemplateIconsAssetBundleName()));
}

std::vector<std::string> AssetBundleManager::GetBundlesUrlsByFamilyIDs(
    const std::vector<std::string>& familyIDs) const {
    std::vector<std::string> addresses;
    for (const std::string& id : familyIDs) addresses.push_back(Get2DProductAssetBundleURLByFamilyID(id));
    return addresses;
}
std::vector<std::string> AssetBundleManager::GetBundlesUrlsByBundleName(const std::vector<std::string>& names) const {
    std::vector<std::string> addresses;
    for (const std::string& name : names) addresses.push_back(Get3DProductAssetBundleURLByBundleName(name));
    return addresses;
}

std::string AssetBundleManager::GetCustomCatalogArchiveBaseFolderUrl(const std::string& catalogHash,
                                                                     Platform platform) const {
    return BasePath() + customCatalogArchiveFolderName + "/" + catalogHash + "." + GetPlatformExtension(platform);
}
std::string AssetBundleManager::GetCustomIllustratorArchiveBaseFolderUrl() const {
    return BasePath() + "/CustomIllustratorFiles/" + GetPlatformString(kPlatform);
}

std::string AssetBundleManager::GetCustomProductAssetBundleHash(const CatalogProduct& product) const {
    return m_manifest->GetAssetBundleHash(GetCustomProductBundleNameAndExtension(product));
}
std::string AssetBundleManager::GetCustomCatalogBundleHash() const {
    return m_manifest->GetAssetBundleHash(WithExtension(GetCustomProductsCatalogBundleName()));
}

std::string AssetBundleManager::GetBundleNameFromURL(const std::string& url) const {
    const auto parts = engine::Split(url, "?");
    if (parts.size() > 2)
        engine::LogError("Error in Getting Bundle Name from URL: Multiple '?' symbols detected in URL");
    const std::string name = engine::Replace(parts[0], GetRemoteBaseFolderUrl(), "");
    return name.starts_with('/') ? name.substr(1) : name;
}

}  // namespace ostrel
