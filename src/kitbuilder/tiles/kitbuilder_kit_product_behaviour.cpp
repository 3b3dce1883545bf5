#include "kitbuilder/tiles/kitbuilder_kit_product_behaviour.h"

#include "engine/core/log.h"
#include "engine/ui/motion.h"
#include "kitbuilder/tiles/catalogue_picture.h"
#include "kitbuilder/tiles/kit_builder_subkit_behaviour.h"
#include "kitbuilder/tiles/thumb_manager.h"
#include "refdata/lookups.h"
#include "savedata/kit/forbidden_areas.h"

namespace ostrel {

void KitbuilderKitProductBehaviour::OnWake() {
    EnableDragging();
    card->onClick.Add(this, &KitbuilderKitProductBehaviour::OnButtonClicked);
}

void KitbuilderKitProductBehaviour::OnButtonClicked() {
    const double now = GetWorld().GetClock().Time();
    const bool isDoubleTap = m_lastPress && now - *m_lastPress <= doubleTapTime;
    m_lastPress = isDoubleTap ? std::nullopt : std::optional(now);
    onPressed.Raise(isDoubleTap);
}

void KitbuilderKitProductBehaviour::Compile(std::shared_ptr<SavedataKit> kit, KitItem shown, Variant variant) {
    currentKit = std::move(kit);
    item = std::move(shown);
    currentVariant = std::move(variant);
    card->GetObject().SetName(currentVariant.variantSKU);
    KitBuilderProductCustomThumbManager::Self()->AddProductButton(*this);
    DisplayProductImage();
    const bool isNamed = item.uniform && !item.uniform->UserDefinedName.empty();
    productName->SetText(isNamed ? item.uniform->UserDefinedName : currentVariant.GetLocalizedName());
    ShowLastYearMarker(currentVariant, *lastYearImage);
    customizedIcon->SetActive(item.uniform && IsModified(*currentKit, *item.uniform));
}

void KitbuilderKitProductBehaviour::UpdateTemplateToCurrentSavedata() {
    if (item.uniform->SKU == currentVariant.variantSKU) return Compile(currentKit, item, currentVariant);
    const auto variant = IVariantDatabase::Find()->getFullVariantWithSKU(item.uniform->SKU);
    if (!variant) engine::Log("Variant not present in all variants");
    Compile(currentKit, item, variant.value_or(currentVariant));
}

void KitbuilderKitProductBehaviour::DisplayProductImage() {
    if (!item.uniform) return DisplayCataloguePicture();
    const auto show = [this](const engine::Shared<engine::Texture>& thumb) {
        if (!thumb) return DisplayCataloguePicture();
        noProductImage->SetActive(false);
        productImage->Show(thumb);
    };
    KitBuilderProductCustomThumbManager::Self()->LoadThumb(*currentKit, *item.uniform,
                                                           engine::Guard(m_picture.Begin(), show));
}

void KitbuilderKitProductBehaviour::DisplayCataloguePicture() {
    CataloguePictures::Self()->Load(currentVariant, m_picture.Begin(),
                                    [this](const engine::Shared<engine::Texture>& picture) {
                                        noProductImage->SetActive(!picture);
                                        productImage->Show(picture);
                                    });
}

void KitbuilderKitProductBehaviour::RefreshDuplicateIconUI(std::optional<engine::Colour> colour) {
    duplicateIcon->GetObject().SetActive(colour.has_value());
    if (colour) duplicateIcon->SetColour(*colour);
}

void KitbuilderKitProductBehaviour::ShowStatus() {
    const auto show = [this](std::string_view style, float scale) {
        card->SetStyle(style);
        engine::Play(engine::ScaleTo(GetObject(), scale, changeStatusAnimTime).SetEase(engine::Ease::BackOut));
    };
    createSubkitIcon->SetActive(CurrentStatus() == Status::CREATESUBKIT);
    switch (CurrentStatus()) {
        case Status::SELECTED:
            return show("card chosen", 1);
        case Status::DRAGGING:
            return show("card lifted", 1.04f);
        case Status::DROPTARGET:
            return show("card target", 1.08f);
        case Status::CREATESUBKIT:
            return show("tile chosen", 1.2f);
        case Status::NORMAL:
        case Status::REFUSING:
            return show("card", 1);
    }
}

}  // namespace ostrel
