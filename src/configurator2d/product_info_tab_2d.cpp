#include "configurator2d/product_info_tab_2d.h"

#include "foundation/texts/catalog_manager.h"
#include "refdata/products2d/sqlite_database_manager.h"

namespace ostrel {

void ProductInfoTab2D::OnWake() {
    renameButton->onClick.Add(this, [this] { onRename.Raise(); });
    LogoButton->onClick.Add(this, [this] { onCustomize.Raise(); });
}

void ProductInfoTab2D::SetupProductInfos(const KitProduct& product, const Variant& variant) {
    ProductName->SetText(product.ShownName());
    defaultProductName->SetText(product.OriginalName());
    defaultProductName->GetObject().SetActive(!product.uniform->UserDefinedName.empty());
    infoText->SetText(variant.GetLocalizedDescription());
    sizesTextLabel->SetText(CatalogManager::GetValueByKeyONLINE("SIZES"));
    sizesText->SetText(variant.GetLocalizedAvailableSizes());
    UpdateLastYearInformation(variant.variantSKU);
    for (const auto& icon : colorsIcons) icon->SetHighlight(icon->Variant().variantSKU == variant.variantSKU);
}

void ProductInfoTab2D::UpdateLastYearInformation(const std::string& sku) {
    DatabaseController& database = *SQLiteDatabaseManager::Self()->controller;
    const auto row = database.LastYearColumnExists() ? database.GetLastYearFieldFromSKU(sku) : std::nullopt;
    lastYear->SetText(row ? row->variantLastYear : std::string());
    lastYear->GetObject().SetActive(!lastYear->Text().empty());
}

void ProductInfoTab2D::GenerateVariantsIcons(const std::string& sku) {
    ClearVariantsIcons();
    const auto variants = SQLiteDatabaseManager::Self()->controller->getAllFullVariantsFromSku(sku);
    for (const Variant& variant : DatabaseController::getVariantsWithoutSportsDuplicates(variants)) {
        engine::Object& icon = *engine::Instantiate(*colorIcon, *colorIcons);
        icon.Get<UI_Button>()->onClick.Add(this, [this, variant] { onColorChosen.Raise(variant); });
        colorsIcons.emplace_back(icon.Get<ProductColorOptionIconBehaviour>())->Compile(variant);
    }
}

void ProductInfoTab2D::ClearVariantsIcons() {
    colorIcons->DestroyChildren();
    colorsIcons.clear();
}

}  // namespace ostrel
