#include "clubshop/screen/overlays/cs_ui_modal_panel.h"

#include <ranges>

#include "central/manager/kit_rules.h"
#include "engine/core/text/text.h"
#include "patches/rules/product_advice.h"

namespace ostrel {

void CSUIIncompatibleProduct::Compile(const ProductIncompatibilityInfo& product) {
    headerText->SetText(GetCatalogueName(*product.uniform) + " | " + NameOfSubkit(product.subkitName));
    std::vector<std::string> reasons;
    for (const AreaIncompatibilityInfo& area : product.areas) reasons.push_back(area.Describe());
    reasonsText->SetText(engine::Join(reasons, "\n"));
}

void CSUIModalPanel::OnWake() {
    closeIncompatibles->onClick.Add(this, [this] { Close(); });
}

void CSUIModalPanel::ShowModal(const std::vector<ProductIncompatibilityInfo>& incompatibleProducts) {
    Open();
    engine::Object& list = mainContainer->Content();
    list.DestroyChildren();
    for (const ProductIncompatibilityInfo& product : incompatibleProducts | std::views::reverse)
        engine::Instantiate(*incompatibleProduct, list)->Get<CSUIIncompatibleProduct>()->Compile(product);
}

}  // namespace ostrel
