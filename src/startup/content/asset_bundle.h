#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/files/bundle.h"
#include "engine/gfx/stage/model.h"
#include "engine/gfx/texture.h"

namespace ostrel {

using TexturePtr = engine::Shared<engine::Texture>;
using ModelPtr = engine::Shared<engine::Model>;

// A content bundle in memory. Every asset is decoded once, beside the running frame, and belongs to the bundle: those
// who got it share one object. Answers come in a later frame; an asset that is missing or damaged is answered with
// none.
class AssetBundle : public std::enable_shared_from_this<AssetBundle> {
public:
    explicit AssetBundle(engine::Bundle bundle) : m_bundle(std::move(bundle)) {}

    const std::string& Name() const { return m_bundle.Name(); }  // as the manifest lists it
    std::vector<std::string> AssetNames() const;

    // Upper and lower case count as the same; the extension may be left out.
    void LoadTexture(const std::string& name, std::function<void(TexturePtr)> onLoaded);
    void LoadModel(const std::string& name, std::function<void(ModelPtr)> onLoaded);
    void LoadBytes(const std::string& name, std::function<void(std::optional<std::string>)> onLoaded);
    std::optional<std::string> ReadBytes(const std::string& name) const;  // inside the call

    void ReleaseAssets();  // all who hold one see it empty

    static int RunningLoads();  // of all bundles

private:
    template <class Asset>
    struct Loaded {
        bool isReady = false;
        engine::Shared<Asset> asset;
        std::vector<std::function<void(engine::Shared<Asset>)>> waiting;
    };
    template <class Asset>
    using Table = std::map<std::string, Loaded<Asset>>;  // by the name inside the archive
    template <class Asset, class Decode>
    void Load(Table<Asset> AssetBundle::*table, const std::string& name, Decode decode,
              std::function<void(engine::Shared<Asset>)> onLoaded);

    engine::Bundle m_bundle;
    Table<engine::Texture> m_textures;
    Table<engine::Model> m_models;
};
using AssetBundlePtr = std::shared_ptr<AssetBundle>;

}  // namespace ostrel
