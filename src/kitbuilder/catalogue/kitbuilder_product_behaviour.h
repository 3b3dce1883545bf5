#pragma once
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/products2d/full_variant.h"

namespace ostrel {

// A product of the catalogue. The tile shows others in turn while the list scrolls.
class KitbuilderProductBehaviour : public engine::Component {
public:
    using Variant = Ostrel2D::Model::FullVariant;

    engine::Event<const Variant&> onProductClicked;
    engine::Event<const Variant&> onProductLifted;  // by a long press, or pulled towards the kit

    void Compile(const Variant& variant);
    void RefreshPrice();
    void OnWake() override;

private:
    void DisplayProductImage();
    void OnButtonClicked();

    UI_PARTS(UI_ButtonBase, card, lastYearImage);
    UI_PARTS(FadingPicture, productImage, fillerImage);
    UI_PARTS(UI_Text, productName, priceLabel);
    UI_PARTS(engine::Object, priceRow);
    float longPressTime = 0.5f;  // seconds
    UI_FIELDS(longPressTime)

    Variant currentVariant;
    engine::LatestRequest m_picture{this};
};

}  // namespace ostrel
