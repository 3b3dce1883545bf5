#include "configurator2d/product_screenshots.h"

#include <future>

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/is_stored.h"
#include "central/manager/kit_builder.h"
#include "configurator2d/artwork/composing.h"
#include "configurator2d/artwork/picture_work.h"
#include "configurator2d/configurator_2d.h"
#include "configurator2d/family_pictures.h"
#include "configurator2d/kit_product.h"
#include "engine/core/files/digest.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "foundation/configuration/app_config.h"
#include "foundation/log_manager.h"

namespace ostrel {
namespace {

using CatalogueFile = std::optional<std::string>;

struct Screenshot {
    engine::Picture picture;  // empty: the catalogue has none of this side
    std::string png;
};

Screenshot MakeScreenshot(const CatalogueFile& file, std::span<const AreaClass> areas, FaceEnum face, int side) {
    auto product = file ? engine::DecodePicture(*file) : std::nullopt;
    if (!product) return {};
    engine::Picture picture = ComposeSide(std::move(*product), areas, face, side);
    std::string png = engine::EncodePng(picture);
    return {std::move(picture), std::move(png)};
}

// What the pictures show.
std::string LookOf(const SavedataUniform& uniform) {
    std::vector<UniformAreaSaveData> areas;
    for (const auto& area : uniform.areas) {
        if (area->IsEmpty()) continue;
        areas.push_back(*area);
        areas.back().patchProcessingData = nullptr;  // how it is made, and its price
    }
    return uniform.SKU + engine::json::Write(areas);
}

// The record names the file first, so that the kit lists it.
bool StoreScreenshot(const KitProduct& product, std::string& fileName, const std::string& png) {
    const std::string digest = engine::Md5Upper(png);
    const std::string before = std::exchange(fileName, digest + ".png");
    if (GameplayManager::Self()->SaveKitProductScreenshot(product.kit, fileName, png, digest)) return true;
    fileName = before;
    return false;
}

void HandOverThumb(const std::string& uniformID, engine::Picture front) {
    auto* builder = IKitBuilder::Find();
    auto* users = OstrelUserManager::Self();
    if (!builder || !users) return;
    const int side = std::max(1, users->KitBuilderThumbSize());
    if (LogManager::Self().LogAdjustTextureSize2D)
        engine::Log(engine::Format("Adjust Texture Size: {0} -> {1}", front.Width(), side));
    AdjustTextureSize(front, side);
    const engine::TextureOptions options{.mipmaps = true};  // tiles show it much smaller
    builder->AddThumb(uniformID, engine::MakeShared<engine::Texture>(std::move(front), options));
    builder->AddUniformToUpdate(uniformID);
}

struct BothSides {
    Screenshot front, back;
};

// The work has all that it needs, and may run on any thread.
std::function<BothSides()> PrepareComposing(const KitProduct& product, KitProduct::Logos logos, CatalogueFile frontFile,
                                            CatalogueFile backFile) {
    // Not from the record itself: it would lose the areas that the catalogue has dropped, with all that is on them.
    const KitProduct copy{product.kit, engine::json::CopyShared(*product.uniform)};
    std::vector<AreaClass> areas = copy.BuildAreas(std::move(logos));
    if (std::ranges::all_of(product.uniform->areas, &UniformAreaSaveData::IsEmpty)) areas.clear();
    const int side = AppConfig::Self().screenshotExportResolutionWidth_Uniform;
    return [areas = std::move(areas), frontFile = std::move(frontFile), backFile = std::move(backFile), side] {
        auto back =
            std::async(std::launch::async, [&] { return MakeScreenshot(backFile, areas, FaceEnum::back, side); });
        return BothSides{MakeScreenshot(frontFile, areas, FaceEnum::front, side), back.get()};
    };
}

void StoreBothSides(const KitProduct& product, const Ostrel2D::Model::FullVariant& variant, BothSides sides) {
    SavedataUniform& uniform = *product.uniform;
    auto& [front, back] = sides;
    if (!front.png.empty() && StoreScreenshot(product, uniform.ScreenshotFrontFileName, front.png)) {
        uniform.MD5FigurinoFront = variant.variantMD5Front;
        HandOverThumb(uniform.ID, std::move(front.picture));
    }
    bool isBackCurrent = variant.variantImageBack.empty();
    if (back.png.empty()) {
        engine::Log("<color=orange> Remove Back screenshot name because variant doesn't have a back image </color>");
        uniform.ScreenshotBackFileName.clear();
    } else {
        isBackCurrent = StoreScreenshot(product, uniform.ScreenshotBackFileName, back.png);
    }
    if (isBackCurrent) uniform.MD5FigurinoBack = variant.variantMD5Back;
}

}  // namespace

void ProductScreenshots::OnFrame() {
    if (m_background.HasFinished()) m_background.DeliverNext();
}

void ProductScreenshots::SaveProductScreenshots(std::shared_ptr<SavedataUniform> uniform,
                                                std::shared_ptr<SavedataKit> kit, std::function<void()> onStored) {
    const auto finish = [onStored = std::move(onStored)] {
        if (auto* panel = IConfigurator2D::Find()) panel->SetLoading(false, true, true);
        if (onStored) onStored();
    };
    const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(uniform->SKU);
    if (!variant) {
        engine::LogError("FullVariant not found for SKU " + uniform->SKU + " - Do not save any screenshot");
        return finish();
    }
    if (LogManager::Self().LogSave2DProductScreenshot) engine::Log("Save the pictures of product " + uniform->ID);
    const KitProduct product{kit, uniform};
    const auto compose = [this, product, sku = uniform->SKU, variant = *variant, finish](const auto& files,
                                                                                         KitProduct::Logos logos) {
        if (!files || product.uniform->SKU != sku) return finish();
        const auto work = PrepareComposing(product, std::move(logos), (*files)[0], (*files)[1]);
        const auto store = [product, variant, finish, look = LookOf(*product.uniform)](BothSides sides) {
            // Its owner may have signed out meanwhile; or edited it, and whoever edits has new ones made.
            const bool isThere = product.kit->isTempKit || IsStored(product.kit);
            if (isThere && LookOf(*product.uniform) == look) StoreBothSides(product, variant, std::move(sides));
            finish();
        };
        m_background.Run(work, store);
    };
    const auto readLogos = [this, product, compose](const auto& files) {
        m_background.Run(product.ReadLogos(),
                         [compose, files](KitProduct::Logos logos) { compose(files, std::move(logos)); });
    };
    LoadFamilyFiles(variant->variantFamilyID, {variant->variantImageFront, variant->variantImageBack},
                    engine::Guard(this, readLogos));
}

}  // namespace ostrel
