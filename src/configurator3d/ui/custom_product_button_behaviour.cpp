#include "configurator3d/ui/custom_product_button_behaviour.h"

#include "engine/core/text/text.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/widgets/built_in_pictures.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

void CustomProductButtonBehaviour::Compile(CustomMetadataPtr product, PressAction onPressed) {
    customMetadata = std::move(product);
    OnProductPressedCallback = std::move(onPressed);
    ProductName->SetText(engine::ToUpper(customMetadata->productDisplayName));
    FemaleOutfitLabel->GetObject().SetActive(customMetadata->productGender == OstrelGender::F);
    button->onClick.RemoveAll();
    button->onClick.Add(this, [this] { OnProductPressed(); });
    // The tile may be gone, or show another product, when its picture comes.
    const auto onIcon = [self = engine::Ref(this), shown = customMetadata](const TexturePtr& texture) {
        if (!self || self->customMetadata != shown) return;
        if (!texture) return self->SetFallbackImage();
        self->ProductImage->Get<FadingPicture>()->Show(texture);
    };
    AssetBundleManager::Self()->Get3DProductIconTexture(*customMetadata, onIcon);
}

void CustomProductButtonBehaviour::SetFallbackImage() {
    const bool isShorts = customMetadata->productType == CustomProductType::SHORTS;
    ProductImage->Get<FadingPicture>()->Show(isShorts ? "filler_shorts_front" : "filler_shirt_front");
}

void CustomProductButtonBehaviour::OnProductPressed() {
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::CustomProducts,
                                       OstrelAnalytics::OstrelAnalyticAction::ProductSelected,
                                       customMetadata->productID);
    if (OnProductPressedCallback) OnProductPressedCallback(customMetadata);
}

}  // namespace ostrel
