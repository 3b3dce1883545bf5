#include "kitbuilder/tiles/catalogue_picture.h"

#include "engine/core/log.h"
#include "engine/ui/controls/button.h"
#include "foundation/dialogs/dialogs.h"
#include "refdata/products2d/database_controller.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

// A product that is lifted out of the catalogue has its picture at once, although the bundle has been let go.
std::map<std::string, std::weak_ptr<engine::Texture>>& ShownPictures() {
    static std::map<std::string, std::weak_ptr<engine::Texture>> pictures;
    return pictures;
}

}  // namespace

void LoadCataloguePicture(const Ostrel2D::Model::FullVariant& variant, engine::Owner request,
                          std::function<void(engine::Shared<engine::Texture>)> show) {
    const std::string& file = variant.variantImageFront.empty() ? variant.variantImageBack : variant.variantImageFront;
    auto* bundles = AssetBundleManager::Self();
    if (file.empty()) engine::LogError("variantImage Front and Back are both null or empty");
    if (variant.variantFamilyID.empty())
        engine::LogError("ERROR - variantFamilyID is null in KitbuilderKitProduct Behaviour");
    if (file.empty() || variant.variantFamilyID.empty() || !bundles) return show({});

    const std::string address = bundles->Get2DProductAssetBundleURLByFamilyID(variant.variantFamilyID);
    const std::string name = file.substr(0, file.find('.'));
    if (const auto shown = ShownPictures()[address + name].lock()) return show(shown);
    const auto take = [bundles, address, name, request, show](const AssetBundleManager::Textures& textures) {
        if (textures.empty()) engine::Log("Error in loading texture - textureDict is empty");
        const TexturePtr picture = textures.empty() ? TexturePtr() : textures.begin()->second;
        std::erase_if(ShownPictures(), [](const auto& entry) { return entry.second.expired(); });
        ShownPictures()[address + name] = picture.Owner();
        if (request) show(picture);
        if (bundles->LoadedBundleContainsURL(address)) bundles->UnloadBundle(address, false);
    };
    bundles->Get2DProductTexturesFromSameFamilyID(variant.variantFamilyID, {name}, take);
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
