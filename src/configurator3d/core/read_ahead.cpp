#include "configurator3d/core/read_ahead.h"

#include "configurator3d/core/bundle_use.h"
#include "refdata/products3d/custom_metadata.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"

namespace ostrel {
namespace {

struct FilesAhead {
    BundleUse use;
    ModelPtr model;
    std::vector<TexturePtr> textures;
};

}  // namespace

std::shared_ptr<const void> ReadAhead(const CustomMetadata& product, const std::string& templateID) {
    using namespace BundleNames;
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductAssetBundleURL(product);
    const std::vector<std::string> textures{GetCustomSeamsAssetName(product), GetCustomStitchingAssetName(product),
                                            GetCustomTemplateTextureAssetName(product, templateID)};
    const auto files = std::make_shared<FilesAhead>();
    // What arrives after its opening has ended goes at once.
    const auto read = [url, textures, model = GetCustomPrefabAssetName(product),
                       waiting = std::weak_ptr(files)](const AssetBundlePtr& bundle) {
        BundleUse use(url, true);
        const auto keeper = waiting.lock();
        if (!keeper) return;
        keeper->use = std::move(use);
        const auto keep = [waiting](auto store) {
            return [waiting, store](auto asset) {
                if (const auto owner = waiting.lock()) store(*owner, std::move(asset));
            };
        };
        bundle->LoadModel(model, keep([](FilesAhead& owner, ModelPtr asset) { owner.model = std::move(asset); }));
        for (const std::string& name : textures)
            bundle->LoadTexture(
                name, keep([](FilesAhead& owner, TexturePtr asset) { owner.textures.push_back(std::move(asset)); }));
    };
    bundles.GetAssetBundle(url, read, {});
    return files;
}

}  // namespace ostrel
