#include "configurator3d/core/bundle_use.h"

#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

BundleUse::~BundleUse() {
    if (m_url.empty()) return;
    if (auto* bundles = AssetBundleManager::Self()) bundles->UnloadBundle(m_url, m_unloadsObjects);
}

void BundleUse::EndFailed(const std::string& url) {
    auto* bundles = AssetBundleManager::Self();
    if (bundles && bundles->LoadedBundleContainsURL(url)) bundles->UnloadBundle(url, false);
}

}  // namespace ostrel
