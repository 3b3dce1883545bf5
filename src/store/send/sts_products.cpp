#include "store/send/sts_products.h"

#include "central/manager/gameplay_manager.h"
#include "foundation/text_catalog.h"
#include "refdata/lookups.h"
#include "refdata/products3d/custom_metadata_manager.h"

namespace ostrel {
namespace {

using Screenshots = std::vector<engine::Shared<engine::Texture>>;

template <class Owner>
Screenshots LoadScreenshots(const Owner& owner, const std::vector<std::string>& fileNames) {
    Screenshots loaded;
    for (const std::string& name : fileNames)
        if (const auto picture = name.empty() ? nullptr : GameplayManager::Self()->LoadImage(owner, name))
            loaded.push_back(picture);
    return loaded;
}

SentProduct ProductOf(const std::shared_ptr<SavedataKit>& kit, const std::shared_ptr<SavedataUniform>& uniform) {
    auto* catalogue = IVariantDatabase::Find();
    const auto variant = catalogue ? catalogue->getFullVariantWithSKU(uniform->SKU) : std::nullopt;
    return {variant ? variant->GetLocalizedName() : uniform->SKU, [kit, uniform] {
                return LoadScreenshots(*kit, {uniform->ScreenshotFrontFileName, uniform->ScreenshotBackFileName});
            }};
}

SentProduct ProductOf(const std::shared_ptr<SavedataCustom>& custom) {
    std::vector<std::string> names;
    for (const std::string& id : {custom->ShirtProductID, custom->ShortsProductID, custom->SocksProductID}) {
        if (id.empty()) continue;
        const auto product = CustomMetadataManager::Self()->GetCustomLiveMetadata(id);
        names.push_back(product ? product->productDisplayName : id);
    }
    return {engine::Join(names, " + "),
            [custom] { return LoadScreenshots(*custom, {custom->GetFirstFrontScreenshotName()}); }};
}

}  // namespace

std::vector<SentProduct> SentProductsOf(const std::shared_ptr<ICloudSave>& save) {
    std::vector<SentProduct> products;
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save))
        for (const auto& uniform : kit->GetAllUniforms()) products.push_back(ProductOf(kit, uniform));
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save))
        for (const auto& custom : bundle->Customs) products.push_back(ProductOf(custom));
    return products;
}

std::string SentProductsCountOf(const ICloudSave& save) {
    if (const auto* kit = dynamic_cast<const SavedataKit*>(&save))
        return engine::Format("{0} {1} | {2} {3}", engine::ToUpper(TextOf("PRODUCT_PLURAL")), kit->KitProductsCount(),
                              engine::ToUpper(TextOf("SUBKIT_PLURAL")), kit->SubKits.size());
    return engine::Format("{0} {1}", engine::ToUpper(TextOf("CUSTOM")),
                          dynamic_cast<const SavedataCustomBundle&>(save).Customs.size());
}

void STSProducts::Compile(const SentProduct& product) {
    nameText->SetText(engine::ToUpper(product.name));
    const Screenshots pictures = product.loadScreenshots();
    centerImage->SetTexture(pictures.size() == 1 ? pictures[0] : nullptr);
    leftImage->SetTexture(pictures.size() > 1 ? pictures[0] : nullptr);
    rightImage->SetTexture(pictures.size() > 1 ? pictures[1] : nullptr);
}

}  // namespace ostrel
