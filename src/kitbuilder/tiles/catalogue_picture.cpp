#include "kitbuilder/tiles/catalogue_picture.h"

#include "configurator2d/family_pictures.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"
#include "engine/ui/controls/button.h"
#include "foundation/dialogs/dialogs.h"
#include "refdata/products2d/database_controller.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

namespace {

constexpr size_t kLatest = 60;  // as many as the largest screen shows at once

const std::string& FileOf(const Ostrel2D::Model::FullVariant& variant) {
    return variant.variantImageFront.empty() ? variant.variantImageBack : variant.variantImageFront;
}

// The address changes with the content of the bundle.
std::string KeyOf(const Ostrel2D::Model::FullVariant& variant) {
    return AssetBundleManager::Self()->Get2DProductAssetBundleURLByFamilyID(variant.variantFamilyID) + FileOf(variant);
}

}  // namespace

engine::Shared<engine::Texture> CataloguePictures::FindLoaded(const Ostrel2D::Model::FullVariant& variant) const {
    if (FileOf(variant).empty() || variant.variantFamilyID.empty()) return {};
    const auto found = m_shown.find(KeyOf(variant));
    return found == m_shown.end() ? nullptr : found->second.lock();
}

void CataloguePictures::Load(const Ostrel2D::Model::FullVariant& variant, engine::Owner request, Answer show) {
    const std::string& file = FileOf(variant);
    if (file.empty()) engine::LogError("variantImage Front and Back are both null or empty");
    if (variant.variantFamilyID.empty())
        engine::LogError("ERROR - variantFamilyID is null in KitbuilderKitProduct Behaviour");
    if (file.empty() || variant.variantFamilyID.empty()) return show({});

    if (const auto picture = FindLoaded(variant)) return show(picture);
    const std::string key = KeyOf(variant);
    LoadFamilyFiles(variant.variantFamilyID, {file}, engine::Guard(request, [this, key, request, show](auto files) {
                        if (files && files->front())
                            return Decode(std::move(*files->front()), key, engine::Guard(request, show));
                        engine::Log("Error in loading texture - textureDict is empty");
                        show({});
                    }));
}

void CataloguePictures::Decode(std::string bytes, std::string key, Answer show) {
    const auto decode = [bytes = std::move(bytes)] {
        constexpr int kGreatestSize = 384;  // pixels: the largest tile on a dense screen
        return engine::DecodePictureWithin(bytes, kGreatestSize);
    };
    m_background.Run(decode, [this, key, show](std::optional<engine::Picture> picture) {
        if (!picture) return show({});
        const engine::TextureOptions options{.mipmaps = true, .keepPixels = false};
        const auto texture = std::make_shared<engine::Texture>(std::move(*picture), options);
        std::erase_if(m_shown, [](const auto& entry) { return entry.second.expired(); });
        m_shown[key] = texture;
        m_latest.push_back(texture);
        if (m_latest.size() > kLatest) m_latest.pop_front();
        show(texture);
    });
}

void ShowLastYearMarker(const Ostrel2D::Model::FullVariant& variant, engine::Button& button) {
    DatabaseController& catalogue = *SQLiteDatabaseManager::Self()->controller;
    const auto row =
        catalogue.LastYearColumnExists() ? catalogue.GetLastYearFieldFromSKU(variant.variantSKU) : std::nullopt;
    const std::string year = row ? row->variantLastYear : std::string();
    button.GetObject().SetActive(!year.empty());
    button.onClick.Remove(&button);
    button.onClick.Add(&button, [year] { Tell("KITBUILDER_LAST_YEAR", TextOf("KITBUILDER_LAST_YEAR_MESSAGE", year)); });
}

}  // namespace ostrel
