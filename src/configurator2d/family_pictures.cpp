#include "configurator2d/family_pictures.h"

#include "engine/core/log.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

template <class Asset>
void LoadFromFamily(const std::string& familyID, std::vector<std::string> fileNames, FamilyAnswer<Asset> onLoaded,
                    void (AssetBundle::*load)(const std::string&, std::function<void(Asset)>)) {
    auto& bundles = *AssetBundleManager::Self();
    const std::string address = bundles.Get2DProductAssetBundleURLByFamilyID(familyID);
    const auto onBundle = [=](const AssetBundlePtr& bundle) {
        const auto assets = std::make_shared<std::vector<Asset>>(fileNames.size());
        const auto missing = std::make_shared<size_t>(fileNames.size() + 1);  // the last is this function's own
        const auto countOne = [=] {
            if (--*missing > 0) return;
            AssetBundleManager::Self()->UnloadBundle(address, false);
            onLoaded(std::move(*assets));
        };
        for (size_t i = 0; i < fileNames.size(); ++i) {
            const std::string name = fileNames[i].substr(0, fileNames[i].find('.'));
            const auto take = [=](Asset asset) {
                if (!asset) engine::LogError("Texture is null for product: " + name + " FID: " + familyID);
                (*assets)[i] = std::move(asset);
                countOne();
            };
            name.empty() ? countOne() : ((*bundle).*load)(name, take);
        }
        countOne();
    };
    bundles.Get2DProductAssetBundleFromFamilyID(familyID, onBundle, [onLoaded] { onLoaded(std::nullopt); });
}

}  // namespace

void LoadFamilyTextures(const std::string& familyID, std::vector<std::string> fileNames,
                        FamilyAnswer<TexturePtr> onLoaded) {
    LoadFromFamily(familyID, std::move(fileNames), std::move(onLoaded), &AssetBundle::LoadTexture);
}

void LoadFamilyFiles(const std::string& familyID, std::vector<std::string> fileNames,
                     FamilyAnswer<std::optional<std::string>> onLoaded) {
    LoadFromFamily(familyID, std::move(fileNames), std::move(onLoaded), &AssetBundle::LoadBytes);
}

}  // namespace ostrel
