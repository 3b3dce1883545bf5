#include "configurator3d/ui/product_selection_panel.h"

#include <algorithm>

#include "configurator3d/ui/add_product_tab.h"
#include "configurator3d/ui/services.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"
#include "foundation/widgets/built_in_pictures.h"

namespace ostrel {

namespace {

constexpr float kMissingOpacity = 0.45f;

int CountProducts() {
    return static_cast<int>(std::ranges::count_if(kCustomProducts, [](CustomProductType type) {
        return CustomConfiguratorManager::Self()->HasProductTypeAssigned(type);
    }));
}

}  // namespace

// --- a button

void ProductViewButton::OnStart() {
    if (isCompleteView) hasProductState = HasProductState::CANNOT_ADD_PRODUCT;
    if (IconImage) IconImage->Get<FadingPicture>()->Show(picture);
}

void ProductViewButton::ChangeButtonState(ButtonState state) {
    currentButtonState = state;
    const bool isSelected = state == ButtonState::SELECTED;
    ButtonComponent->SetStyle(isSelected ? "card chosen" : "quiet");
    if (DeleteButton) DeleteButton->GetObject().SetActive(isSelected && !isCompleteView && CountProducts() > 1);
}

void ProductViewButton::ChangeButtonProductState(HasProductState state) {
    hasProductState = state;
    const bool canAdd = state == HasProductState::CAN_ADD_PRODUCT;
    AddIcon->SetActive(canAdd);
    if (canAdd && DeleteButton) DeleteButton->GetObject().SetActive(false);
    IconGroup->SetOpacity(canAdd ? kMissingOpacity : 1);
}

void ProductViewButton::OnButtonPressed() {
    if (currentButtonState == ButtonState::SELECTED) {  // back from a product that was to be added
        if (auto* adding = CustomConfiguratorUI_AddProductTab::Self()) adding->OnCancel();
        return;
    }
    if (isCompleteView) return CustomConfiguratorManager::Self()->SetCurrentVisualizedProduct(CustomProductType::NONE);
    if (hasProductState == HasProductState::CANNOT_ADD_PRODUCT)
        CustomConfiguratorManager::Self()->SetCurrentVisualizedProduct(ProductType);
    else
        CustomConfiguratorUIManager::Self()->OnAddProductButtonPressed.Raise(ProductType);
}

// --- all of them

void CustomConfiguratorUI_ProductSelectionPanel::Init() {
    saveButton->onClick.Add(this, [] {
        if (auto* menu = ISavesMenu::Find()) menu->ToggleSideMenu();
    });
    for (const auto& button : Buttons()) {
        button->ButtonComponent->onClick.Add(this, [button] { button->OnButtonPressed(); });
        if (button->DeleteButton)
            button->DeleteButton->onClick.Add(this,
                                              [this, button] { OnProductDeleteButtonPressed(button->ProductType); });
    }
    auto* configurator = CustomConfiguratorManager::Self();
    if (!configurator) return;
    const auto update = [this](CustomProductType) {
        UpdateSaveButton();
        UpdateProductButtons();
    };
    configurator->OnProductFocusChanged.Add(this, update);
    configurator->OnProductSwiped.Add(this, update);
    configurator->OnCustomProductRemoved.Add(this, update);
    configurator->OnTempCustomSaved.Add(this, [this] { UpdateSaveButton(); });
}

void CustomConfiguratorUI_ProductSelectionPanel::UpdateSaveButton() {
    saveButton->GetObject().SetActive(CustomConfiguratorManager::Self()->IsTempCustom());
}

void CustomConfiguratorUI_ProductSelectionPanel::UpdateProductButtons() {
    const auto& configurator = *CustomConfiguratorManager::Self();
    for (const auto& button : Buttons()) {
        const bool isShown = button->ProductType == configurator.GetCurrentVisualizedProductType();
        button->ChangeButtonState(isShown ? ProductViewButton::ButtonState::SELECTED
                                          : ProductViewButton::ButtonState::UNSELECTED);
        if (button->isCompleteView) continue;
        button->ChangeButtonProductState(configurator.HasProductTypeAssigned(button->ProductType)
                                             ? ProductViewButton::HasProductState::CANNOT_ADD_PRODUCT
                                             : ProductViewButton::HasProductState::CAN_ADD_PRODUCT);
    }
    completeView->SetActive(CountProducts() > 1);
}

void CustomConfiguratorUI_ProductSelectionPanel::OnProductDeleteButtonPressed(CustomProductType type) {
    const auto remove = [type] { CustomConfiguratorManager::Self()->RemoveProductFromCurrentEditingCustom(type); };
    AskBeforeDeleting(
        this,
        {TextOf("GENERIC_ELEMINATION") + " " + TextOf(engine::MemberName(type)), "WARNING_DELETE_PRODUCT_IN_CUSTOM"},
        remove);
}

}  // namespace ostrel
