/*
 * Shows one product of a custom with its pictures, quantity, design kind and sleeve or sock
 * choice. Compile stores the shared records and fills the row; a change of size redoes the
 * pictures alone. A choice made in the drop-down or in the extras dialog changes the product
 * record and ends in OnOrderChanged, which refreshes the row, saves the bundle and updates the
 * continue buttons. Refreshing may also write to the record, so it is more than a redraw.
 */
#include "customflow/screen/details/cf_product_info_ui.h"

#include "customflow/rules/open_design.h"
#include "customflow/rules/patch_looks.h"
#include "customflow/rules/requirements.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"
#include "startup/content/connection.h"

namespace ostrel {
namespace {

// In the order of their numbers.
template <class Choice, class Keys>
std::vector<std::string> TextsOfChoices() {
    // A position in this list is used as the enum's number and the other way round, so the members
    // must count up from 0 without gaps.
    std::vector<std::string> texts;
    for (const Choice choice : engine::AllMembers<Choice>()) texts.push_back(TextOf(Keys::GetQuantityLabel(choice)));
    return texts;
}

}  // namespace

void CFProductInfoUI::OnWake() {
    row->onClick.Add(this, [this] { onPressed(); });
    SpecialRuleDropDown->onChanged.Add(this, &CFProductInfoUI::OnSpecialRuleValueChanged);
    ExtraInfoBox->onClick.Add(this, [this] {
        // The dialog receives the product record itself. Its callback is guarded because the row
        // can be gone by the time the dialog reports a change.
        CustomFlowBehaviour::Self()->ModalExtras().Compile(productID, productInfo, productName,
                                                           engine::Guard(this, [this] { OnOrderChanged(); }));
    });
}

void CFProductInfoUI::Compile(std::shared_ptr<SavedataCustom> owner, std::shared_ptr<CustomProductInfo> product) {
    custom = std::move(owner);
    productInfo = std::move(product);
    // Type reads productInfo, so both records must be in place before the ID and the name are
    // looked up.
    productID = custom->GetProductID(Type());
    productName = GetProductNameByProductType(*custom, Type());
    ProductNameText->SetText(engine::ToUpper(productName));
    ShowPictures();
    CompileFromProductInfo();
}

void CFProductInfoUI::OnSizeChanged() {
    // The size can change before Compile has supplied a custom, and then there is nothing to show.
    if (custom) ShowPictures();
}

void CFProductInfoUI::ShowPictures() {
    constexpr float kLeastWidthForSides = 660;
    // The limit itself is enough: at 660 all four views may show, at 659 just front and back.
    const bool hasRoomForSides = GetRect().Size().x >= kLeastWidthForSides;
    const BundlePictures& pictures = CustomFlowBehaviour::Self()->Pictures();
    bool hasAny = false;
    const auto show = [&](engine::Image& image, ScreenshotPosition view) {
        // Socks have no picture of their other side, however wide the row is.
        const bool isOfProduct = view != ScreenshotPosition::OTHERSIDE || Type() != CustomProductType::SOCKS;
        const bool fits = hasRoomForSides || view == ScreenshotPosition::FRONT || view == ScreenshotPosition::BACK;
        image.SetTexture(isOfProduct && fits ? pictures.GetScreenshot(custom->GetScreenshotName(Type(), view))
                                             : nullptr);
        // A view that was left out or has no screenshot has a null texture, and its image is
        // hidden. If that is so for all four, the placeholder shows instead.
        image.GetObject().SetActive(static_cast<bool>(image.GetTexture()));
        hasAny |= image.GetObject().IsActive();
    };
    show(*ProductImageFront, ScreenshotPosition::FRONT);
    show(*ProductImageBack, ScreenshotPosition::BACK);
    show(*ProductImageSide, ScreenshotPosition::SIDE);
    show(*ProductImageOtherSide, ScreenshotPosition::OTHERSIDE);
    noPicture->SetActive(!hasAny);
}

void CFProductInfoUI::CompileFromProductInfo() {
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    const bool isOpenDesign = IsOpenDesign(*custom, Type());
    const ProductExtras& extras = flow.GetProductExtras();
    // These go to the disk with the next change. With older tables than the shop's, they would undo its choices.
    if (!Connection::Self().HasNewerContent()) SettleOrderData(flow.Rights(), *productInfo, productID, extras);
    // The design kind is written to the record only for a user with both rights. For others it is
    // worked out and shown, and the record stays as it is.
    if (flow.Rights().CanSendMessage() && flow.Rights().CanEditCustom())
        productInfo->SetDesignInfo(isOpenDesign ? OpenDesignInfo::OpenDesign : OpenDesignInfo::FixedDesign);
    OpenDesignBox->SetText(isOpenDesign ? "Open Design" : "Fixed Design");
    OpenDesignBox->SetColour(engine::Theme::Self().GetColour(isOpenDesign ? "accent" : "ink"));
    QuantityText->SetText(TextOf("CUSTOM_FLOW_QUANTITY_IS",
                                 CustomProductOrderQuantityHelper::GetQuantityLabel(productInfo->ProductQuantity)));
    for (engine::Object* part : {&QuantityText->GetObject(), &ExtraInfoBox->GetObject()})
        part->SetActive(Type() != CustomProductType::SOCKS);
    CompileSpecialRule();
    // Withdrawn choices raise the icon only in the DEFAULT status, while lacking order data raises
    // it in any status.
    const bool mustChooseAgain = flow.Rights().status == WorkflowStatus::DEFAULT &&
                                 !NameWithdrawnChoices(*productInfo, productID, extras).empty();
    MissingDataImage->SetActive(mustChooseAgain || LacksOrderData(*productInfo, productID, extras));
}

void CFProductInfoUI::CompileSpecialRule() {
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    const bool isWithdrawn = IsSpecialChoiceWithdrawn(*productInfo, productID, flow.GetProductExtras());
    // A choice already stored keeps this part visible even if the product no longer offers one, so
    // that a withdrawn choice can still be seen.
    const bool isOffered =
        HasSpecialChoice(*productInfo) || flow.GetProductExtras().OffersSpecialRule(productID, Type());
    const bool canEdit = flow.Rights().CanEditProductDetails();
    // The drop-down and the plain text box stand in for each other: editors get the first, other
    // users the second.
    SpecialRuleDropDown->GetObject().SetActive(isOffered && canEdit);
    SpecialRuleBox->SetActive(isOffered && !canEdit);
    if (!isOffered) return;
    const bool isShirt = Type() == CustomProductType::SHIRT;
    const auto options = isShirt ? TextsOfChoices<CustomProductSleeveType, CustomProductSleeveAPPCatalogHelper>()
                                 : TextsOfChoices<CustomProductSocksType, CustomProductSocksAPPCatalogHelper>();
    const int stored = isShirt ? static_cast<int>(productInfo->SleeveType) : static_cast<int>(productInfo->SocksType);
    // A stored number outside the list falls back to the first option. With three options, 2 stays
    // 2, while 3 and -1 become 0.
    const int chosen = stored > 0 && stored < std::ssize(options) ? stored : 0;
    SpecialRuleLabel->SetText(TextOf(isWithdrawn ? "CUSTOM_FLOW_NO_LONGER_MADE"
                                     : isShirt   ? "CF_UI_PRODUCT_SLEEVES_LABEL"
                                                 : "CF_UI_PRODUCT_SOCKS_LABEL"));
    CompiledSpecialRuleText->SetText(options[static_cast<size_t>(chosen)]);
    SpecialRuleDropDown->SetOptions(options);
    // Set without notice, because a notice would reach OnSpecialRuleValueChanged and save the
    // bundle while the row is merely being filled.
    SpecialRuleDropDown->SetIndexWithoutNotify(chosen);
    SpecialRuleDropDown->RefreshCaption();
}

// The option's position is cast straight to the enum, which relies on the order that
// TextsOfChoices keeps.
void CFProductInfoUI::OnSpecialRuleValueChanged(int option) {
    if (Type() == CustomProductType::SHIRT)
        productInfo->SetSleeveType(static_cast<CustomProductSleeveType>(option));
    else
        productInfo->SetSocksType(static_cast<CustomProductSocksType>(option));
    OnOrderChanged();
}

// The refresh comes before the save, so that what it settles in the product record is saved along
// with the user's change.
void CFProductInfoUI::OnOrderChanged() {
    CompileFromProductInfo();
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    flow.SaveCurrentCustomBundle();
    flow.RefreshContinueButtons();
}

}  // namespace ostrel
