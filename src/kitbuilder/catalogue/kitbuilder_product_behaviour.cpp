#include "kitbuilder/catalogue/kitbuilder_product_behaviour.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/ui/motion.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "kitbuilder/tiles/catalogue_picture.h"
#include "kitbuilder/tiles/long_press.h"
#include "prices/price_manager.h"
#include "refdata/products2d/filler_picture.h"

namespace ostrel {

void KitbuilderProductBehaviour::OnWake() {
    card->onClick.Add(this, &KitbuilderProductBehaviour::OnButtonClicked);
    card->takesFirstClickOnly = true;
    auto* press = card->GetObject().Add<LongPress>();
    press->longPressTime = longPressTime;
    press->liftsSideways = true;
    press->onLifted.Add(this, [this] { onProductLifted.Raise(currentVariant); });
}

void KitbuilderProductBehaviour::Compile(const Variant& variant) {
    const bool hasItsPicture = variant.variantSKU == currentVariant.variantSKU && !fillerImage->GetObject().IsActive();
    currentVariant = variant;
    GetObject().SetName(variant.GetLocalizedName());
    productName->SetText(variant.GetLocalizedName());
    ShowLastYearMarker(variant, *lastYearImage);
    RefreshPrice();
    if (!hasItsPicture) DisplayProductImage();
}

// The row is there before the price, so that nothing moves when that arrives.
void KitbuilderProductBehaviour::RefreshPrice() {
    PriceManager& prices = *PriceManager::Self();
    const bool isGuest = OstrelUserManager::Self()->IsGuest();
    const bool hasPrice = !isGuest && prices.ProductPriceDictContainsKey(currentVariant.variantSKU);
    priceRow->SetActive(!isGuest);
    priceLabel->GetObject().SetActive(hasPrice);
    if (hasPrice) priceLabel->SetText(prices.GetPriceString(prices.GetProductPrice(currentVariant.variantSKU)));
}

void KitbuilderProductBehaviour::DisplayProductImage() {
    constexpr float kPassingBy = 0.05f;  // seconds: a tile that is shown for less costs no picture
    const engine::Owner request = m_picture.Begin();
    const auto loaded = CataloguePictures::Self()->FindLoaded(currentVariant);
    productImage->ShowAtOnce(loaded);
    fillerImage->GetObject().SetActive(!loaded);
    if (loaded) return;
    fillerImage->Show(FillerPictureOfCategory(currentVariant.variantCategoryName));
    const auto show = [this, request](const engine::Shared<engine::Texture>& picture) {
        if (!picture) return;
        productImage->Show(picture);
        const auto hideFiller = [this] { fillerImage->GetObject().SetActive(false); };
        engine::Play(engine::Tween::Delay(engine::Theme::Self().GetNumber("seconds.normal"),
                                          engine::Guard(request, hideFiller)));
    };
    const auto load = [this, request, show] { CataloguePictures::Self()->Load(currentVariant, request, show); };
    engine::Play(engine::Tween::Delay(kPassingBy, engine::Guard(request, load)));
}

void KitbuilderProductBehaviour::OnButtonClicked() {
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::CatalogueProducts,
                                       OstrelAnalytics::OstrelAnalyticAction::ProductSelected,
                                       currentVariant.variantSKU);
    onProductClicked.Raise(currentVariant);
}

}  // namespace ostrel
