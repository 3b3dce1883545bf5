#include "configurator3d/ui/add_product_tab.h"

#include "configurator3d/ui/custom_product_button_behaviour.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

void CustomConfiguratorUI_AddProductTab::Init() {
    CustomConfigurator_TabBase::Init();
    if (auto* root = CustomConfiguratorUIManager::Self())
        root->OnAddProductButtonPressed.Add(
            this, [this](CustomProductType type) { OnAddNewProductButtonPressedCallback(type); });
    if (auto* configurator = CustomConfiguratorManager::Self())
        configurator->OnOpenCloseConfigurator.Add(this, [this](bool isOpen) {
            if (!isOpen) productButtonsContainer->DestroyChildren();  // their pictures hold a bundle
        });
}

void CustomConfiguratorUI_AddProductTab::OnAddNewProductButtonPressedCallback(CustomProductType type) {
    const auto& configurator = *CustomConfiguratorManager::Self();
    const auto products = CustomMetadataManager::Self()->GetAllCustomMetadata(
        configurator.GetCurentCustomProductsSport(), type, configurator.GetCurentCustomProductsGender());
    if (products.empty()) return Tell("OSTREL_CUSTOM", "NO_PRODUCTS_AVAILABLE");
    Compile(products);
    CustomConfiguratorUIManager::Self()->ShowSideTab(sideTabType, true);
}

void CustomConfiguratorUI_AddProductTab::Compile(const CustomMetadataManager::Products& products) {
    const std::string type = engine::MemberName(products.front()->productType);
    tabTitleText->SetText(TextOf("ADD") + " " + CatalogManager::GetValueByKeyONLINE(type));
    productButtonsContainer->DestroyChildren();
    const auto onPressed = [this](const CustomMetadataPtr& product) {
        auto& root = *CustomConfiguratorUIManager::Self();
        root.SetLoading(true);
        const auto onDone = [] { CustomConfiguratorUIManager::Self()->SetLoading(false); };
        CustomConfiguratorManager::Self()->AddNewProductToCurrentEditingCustom(product, onDone, onDone);
        root.ShowSideTab(sideTabType, false);
    };
    for (const CustomMetadataPtr& product : products)
        engine::Instantiate(*productTile, *productButtonsContainer)
            ->Get<CustomProductButtonBehaviour>()
            ->Compile(product, onPressed);
}

}  // namespace ostrel
