// The template of the product tab, and the technical sheets of all products.
#include "configurator3d/ui/product_tab.h"
#include "configurator3d/ui/template_template_behaviour.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/colors/color_button_behaviour.h"
#include "refdata/colors/color_manager.h"
#include "savedata/custom/custom_descriptions.h"

namespace ostrel {

void CustomConfiguratorUI_ProductTab_TemplateSection::Compile(CustomProductType type,
                                                              std::function<void()> onPreviewPressed) {
    UpdateTemplateColors(type);
    templateBehaviour->CompilePreview(CustomConfiguratorManager::Self()->CurrentEditingCustom()->GetTemplateID(type),
                                      std::move(onPreviewPressed));
}

void CustomConfiguratorUI_ProductTab_TemplateSection::UpdateTemplateColors(CustomProductType type) {
    templateColorsContainer->DestroyChildren();
    const auto& colors = *ColorManager::Self();
    const auto onClick = [](ColorButtonBehaviour& swatch) {
        CustomConfiguratorUIManager::Self()->OnTemplateColorEditButtonPressed.Raise(swatch.MyID);
    };
    int slot = 0;
    for (const std::string& id : CustomConfiguratorManager::Self()->CurrentEditingCustom()->GetTemplateColorIDs(type))
        engine::Instantiate(*templateColor, *templateColorsContainer)
            ->Get<ColorButtonBehaviour>()
            ->CompileTemplateButtonColor(colors.GetCustomColorByID(id), slot++, colors.GetCustomPaletteByColorID(id),
                                         onClick);
    plainHint->SetActive(slot == 0);
}

void CustomConfiguratorUI_ProductTab_TemplateSection::CleanTexture() {
    templateBehaviour->CleanTexture();
}

void ProductTechnicalSheet::Compile(const CustomProductTechnicalInfoMetadata& info, CustomProductType type) {
    sheetName->SetText(info.GetName());
    fitting->SetText(CatalogManager::GetValueByKeyONLINE(info.GetFittingText()));
    material->SetText(CatalogManager::GetValueByKeyONLINE(info.GetMaterialText()));
    fabric->SetText(CatalogManager::GetValueByKeyONLINE(info.GetFabricText()));
    size->SetText(CatalogManager::GetValueByKeyONLINE(info.GetSizeText()));
    const bool hasNeck = type == CustomProductType::SHIRT;
    neckRow->SetActive(hasNeck);
    if (hasNeck) neck->SetText(CatalogManager::GetValueByKeyONLINE(info.GetNeckText()));
}

void CustomConfiguratorUI_ProductTab_CompleteView::Compile() {
    const auto& custom = *CustomConfiguratorManager::Self()->CurrentEditingCustom();
    technicalSheets->DestroyChildren();
    for (const CustomProductType type : kCustomProducts)
        if (custom.HasProduct(type))
            engine::Instantiate(*technicalSheet, *technicalSheets)
                ->Get<ProductTechnicalSheet>()
                ->Compile(CustomDescriptions::GetProductTechnicalInfoTextData(custom, type), type);
}

}  // namespace ostrel
