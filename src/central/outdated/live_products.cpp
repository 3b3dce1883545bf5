#include "central/outdated/live_products.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lettering/text_texture_manager.h"
#include "startup/content/asset_bundle_manager.h"
#include "startup/content/bundle_names.h"

namespace ostrel {

CustomMetadataPtr LiveDescriptionOf(const SavedataCustom& custom, CustomProductType type) {
    if (!custom.HasProduct(type)) return nullptr;
    const auto live = CustomMetadataManager::Self()->GetCustomLiveMetadata(custom.GetProductID(type));
    return live && live->productType == type ? live : nullptr;
}

std::string LiveCatalogHash() {
    const auto catalog = CustomMetadataManager::Self()->CustomCatalog();
    return catalog ? catalog->Hash() : std::string();
}

const Supplies& LiveSupplies() {
    static const Supplies supplies{
        [](const std::string& color, const std::string& palette) {
            return ColorManager::Self()->IsOffered(color, palette);
        },
        [](const std::string& color) { return ColorManager::Self()->IsOstrelColorCF(color); },
        [](OstrelFontType font) { return FontManager::Self()->GetFont(font).OutlineAvailable(); },
        [](const CustomPatchInfo& text) {
            const bool isName = text.TextPatchType == Enums::PatchTextTypeEnum::Name;
            return TextTextureManager::Self()->GetAspect(isName ? "PLAYER" : "10", text.FontID);
        }};
    return supplies;
}

void SetLiveVersioningData(SavedataCustom& custom, const CustomMetadata& product) {
    if (const auto orderData = custom.GetCustomFlowInfo()->GetProductInfo(product.productType))
        orderData->CartamodelloSizeMM = product.cartamodelloSizeMM;
    custom.SetProductVersioningData(std::make_shared<CustomProductVersioningDataEntry>(
        product, AssetBundleManager::Self()->GetCustomProductAssetBundleHash(product), LiveCatalogHash()));
}

void SetLiveVersioningData(SavedataCustom& custom) {
    engine::Log("<color=green>CUSTOM UPDATED: set LIVE versioning data</color>");
    for (const CustomProductType type : kCustomProducts)
        if (const auto product = LiveDescriptionOf(custom, type)) SetLiveVersioningData(custom, *product);
}

bool DownloadedSportABCheck(const SavedataCustom& custom, OstrelSport& sport) {
    sport = OstrelSport::NONE;
    const auto& manifest = AssetBundleManager::Self()->ABManifestManager();
    bool isComplete = true;
    for (const CustomProductType type : kCustomProducts) {
        const auto product = LiveDescriptionOf(custom, type);
        if (!product) continue;
        if (sport == OstrelSport::NONE) sport = product->sportID;
        const auto* model = manifest.Find(BundleNames::GetCustomProductBundleNameAndExtension(*product));
        isComplete &= model && model->Downloaded;
    }
    return sport != OstrelSport::NONE && isComplete;
}

void TellThatSportIsMissing(OstrelSport sport) {
    const std::string key = engine::Replace(engine::MemberName(sport), "_2D", "");
    const std::string name = sport == OstrelSport::NONE ? "" : CatalogManager::GetValueByKeyONLINE(key);
    Tell("OSTREL_CUSTOM", engine::Replace(TextOf("UPDATE_PACK_NEED"), "$SPORTNAME$", name));
}

}  // namespace ostrel
