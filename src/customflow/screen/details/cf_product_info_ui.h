/*
 * Declares the row for one product of a custom. It shares the custom and the product record with
 * its creator, so edits made here reach the bundle without being copied back. Other parts of the
 * details panel read its custom and type to match it with patches, and its name and front picture
 * for the banner.
 */
#pragma once
#include <functional>

#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "savedata/custom/savedata_custom.h"

namespace ostrel {

// One product of a custom: its pictures, and how it is ordered.
class CFProductInfoUI : public engine::Component {
public:
    // Called without a test for emptiness, so it has to be set before the row can be pressed.
    std::function<void()> onPressed;

    void Compile(std::shared_ptr<SavedataCustom> owner, std::shared_ptr<CustomProductInfo> product);
    void ShowSelected(bool isSelected) { row->SetStyle(isSelected ? "card chosen" : "flat card"); }

    const std::shared_ptr<SavedataCustom>& Custom() const { return custom; }
    // Needs productInfo, so it can't be called before Compile.
    CustomProductType Type() const { return productInfo->ProductType; }
    const std::string& ProductName() const { return productName; }
    // Null when the product has no front screenshot.
    const engine::Shared<engine::Texture>& FrontPicture() const { return ProductImageFront->GetTexture(); }

    void OnWake() override;
    void OnSizeChanged() override;

private:
    void ShowPictures();
    void CompileFromProductInfo();
    void CompileSpecialRule();
    void OnSpecialRuleValueChanged(int option);
    void OnOrderChanged();

    UI_PARTS(engine::Button, row, ExtraInfoBox);
    UI_PARTS(engine::Image, ProductImageFront, ProductImageBack, ProductImageSide, ProductImageOtherSide);
    UI_PARTS(engine::Label, ProductNameText, QuantityText, OpenDesignBox, SpecialRuleLabel, CompiledSpecialRuleText);
    UI_PARTS(engine::DropDown, SpecialRuleDropDown);
    UI_PARTS(engine::Object, SpecialRuleBox, MissingDataImage, noPicture);

    std::shared_ptr<SavedataCustom> custom;
    // The order choices are written into this shared record, which is why saving the bundle
    // afterwards is enough.
    std::shared_ptr<CustomProductInfo> productInfo;
    std::string productID, productName;
};

}  // namespace ostrel
