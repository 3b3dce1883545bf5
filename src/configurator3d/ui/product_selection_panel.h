#pragma once
#include <array>

#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "engine/ui/controls/image.h"

namespace ostrel {

// Shows a product of the custom, or offers to add it; or shows all of them together.
class ProductViewButton : public engine::Component {
public:
    NAMED_MEMBER_ENUM(ButtonState, SELECTED = 0, UNSELECTED = 1)
    NAMED_MEMBER_ENUM(HasProductState, CAN_ADD_PRODUCT = 0, CANNOT_ADD_PRODUCT = 1)

    void ChangeButtonState(ButtonState state);
    void ChangeButtonProductState(HasProductState state);
    void OnButtonPressed();
    ButtonState CurrentButtonState() const { return currentButtonState; }
    HasProductState GetHasProductState() const { return hasProductState; }

    bool isCompleteView = false;
    CustomProductType ProductType = CustomProductType::NONE;
    UI_PARTS(UI_Button, ButtonComponent, DeleteButton);

    void OnStart() override;

private:
    UI_PARTS(engine::Image, IconImage);
    UI_PARTS(engine::Group, IconGroup);
    UI_PARTS(engine::Object, AddIcon);
    // A name for FadingPicture: the neutral garment. The catalogue's colours would contradict the design beside it.
    std::string picture;
    UI_FIELDS(isCompleteView, ProductType, picture)
    ButtonState currentButtonState = ButtonState::UNSELECTED;
    HasProductState hasProductState = HasProductState::CAN_ADD_PRODUCT;
};

// The products of the custom, below the stage.
class CustomConfiguratorUI_ProductSelectionPanel : public engine::Component {
public:
    void Init();
    void UpdateSaveButton();
    void UpdateProductButtons();
    void OnProductDeleteButtonPressed(CustomProductType type);
    ProductViewButton* ShirtAddOrViewButton() const { return shirtAddOrViewButton.Get(); }
    ProductViewButton* ShortsAddOrViewButton() const { return shortsAddOrViewButton.Get(); }
    ProductViewButton* SocksAddOrViewButton() const { return socksAddOrViewButton.Get(); }
    ProductViewButton* CompleteViewButton() const { return completeViewButton.Get(); }

    void OnWake() override { Init(); }

private:
    std::array<engine::Ref<ProductViewButton>, 4> Buttons() const {
        return {shirtAddOrViewButton, shortsAddOrViewButton, socksAddOrViewButton, completeViewButton};
    }
    UI_PARTS(UI_Button, saveButton);
    UI_PARTS(ProductViewButton, shirtAddOrViewButton, shortsAddOrViewButton, socksAddOrViewButton);
    UI_PARTS(ProductViewButton, completeViewButton);
    UI_PARTS(engine::Object, completeView);  // with the line beside it
};

}  // namespace ostrel
