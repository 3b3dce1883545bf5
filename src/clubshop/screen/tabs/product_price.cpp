#include "clubshop/screen/tabs/product_price.h"

#include "central/manager/kit_builder.h"
#include "clubshop/rules/kit_entries.h"
#include "clubshop/screen/club_shop_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "prices/price_manager.h"
#include "refdata/lookups.h"

namespace ostrel {

void ProductPrice::ShowProduct(const SavedataUniform& uniform, engine::Button& lastYearMark) {
    const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(uniform.SKU);
    lastYearMark.GetObject().SetActive(false);
    if (auto* builder = IKitBuilder::Find(); builder && variant)
        builder->SetLastYearInfoByVariantSKU(*variant, lastYearMark);

    const bool isAwaited = variant && ClubShopManager::Self()->IsNotYetAvailable(variant->variantSKU);
    priceText->GetObject().SetActive(!isAwaited);
    tWDateModalButton->GetObject().SetActive(isAwaited);
    tWDateModalButton->onClick.RemoveAll();
    if (!isAwaited) return;
    const std::string message = TextOf("TWMODAL_MESSAGE1") + " " + GetProductName(uniform) + " " +
                                TextOf("TWMODAL_MESSAGE2") + "\n" + variant->availableFrom;
    tWDateModalButton->onClick.Add(this, [message] { Tell("TWMODAL_TITLE", message); });
}

void ProductPrice::ShowPrice(std::optional<float> price) {
    priceText->SetText(price ? PriceManager::Self()->GetPriceString(*price) : std::string());
}

}  // namespace ostrel
