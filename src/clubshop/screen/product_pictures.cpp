#include "clubshop/screen/product_pictures.h"

#include "clubshop/screen/club_shop_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products2d/filler_picture.h"

namespace ostrel {

void ProductPictures::Show(const SavedataUniform& uniform) {
    ClubShopManager& shop = *ClubShopManager::Self();
    const auto& [front, back] = shop.GetScreenshots(uniform);
    centerImage->SetTexture(back ? nullptr : front);
    leftImage->SetTexture(back ? front : nullptr);
    rightImage->SetTexture(back);
    missingScreenshotPlaceholder->GetObject().SetActive(!front && !back);
    if (!front && !back) missingScreenshotPlaceholder->Show(FillerPictureOf(uniform.SKU));

    const std::optional<int> number = shop.GetDuplicateNumber(uniform.ID);
    duplicateIcon->GetObject().SetActive(number.has_value());
    if (!number) return;
    engine::BoxStyle look = engine::Theme::Self().GetBox("count badge").front();
    look.ground = ClubShopManager::GetDuplicateProductUIColor(*number);
    look.text = ColorManager::GetTextColor(look.ground);
    duplicateIcon->SetLook(look);
    duplicateIcon->SetText(std::to_string(*number + 1));
}

}  // namespace ostrel
