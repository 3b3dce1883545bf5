#pragma once
#include "configurator2d/kit_product.h"
#include "configurator2d/product_color_option_icon_behaviour.h"
#include "engine/ui/controls/badge.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The main tab of the 2D configurator: what the product is, and in which colours it comes.
class ProductInfoTab2D : public engine::Component {
public:
    using Variant = Ostrel2D::Model::FullVariant;

    engine::Event<> onRename, onCustomize;
    engine::Event<const Variant&> onColorChosen;

    void SetupProductInfos(const KitProduct& product, const Variant& variant);
    void GenerateVariantsIcons(const std::string& sku);
    void ClearVariantsIcons();
    void ShowLogoButton(bool show) {
        LogoButton->GetObject().SetActive(show);
        noAreas->SetActive(!show);
    }
    void ShowMissingPictures(bool show) { missingPictures->SetActive(show); }

    void OnWake() override;

private:
    void UpdateLastYearInformation(const std::string& sku);

    UI_PARTS(UI_Text, ProductName, defaultProductName, infoText, sizesText, sizesTextLabel);
    UI_PARTS(UI_Button, renameButton, LogoButton);
    UI_PARTS(engine::Badge, lastYear);
    UI_PARTS(engine::Object, colorIcons, missingPictures, noAreas);
    UI_PARTS(engine::Template, colorIcon);
    std::vector<engine::Ref<ProductColorOptionIconBehaviour>> colorsIcons;
};

}  // namespace ostrel
