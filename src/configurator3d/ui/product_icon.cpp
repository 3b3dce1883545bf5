#include "configurator3d/ui/product_icon.h"

#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

void GetProductIcon(const CustomMetadata& product, const ProductIconAction& onIcon) {
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductIconsAssetBundleURLBySport(product.sportID);
    bundles.Get3DProductIconTexture(product, [onIcon, url](const TexturePtr& icon) {
        if (icon) return onIcon(icon, BundleUse(url, true));
        BundleUse::EndFailed(url);
        onIcon(nullptr, {});
    });
}

}  // namespace ostrel
