#include "clubshop/screen/product_pictures.h"

#include "clubshop/screen/club_shop_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products2d/filler_picture.h"

namespace ostrel {

void ProductPictures::OnWake() {
    if (auto* shop = ClubShopManager::Self()) shop->onPicturesRead.Add(this, &ProductPictures::ShowScreenshots);
}

// Both at once: the front alone would stand in the middle, and then move aside.
void ProductPictures::ShowScreenshots() {
    if (!m_screenshots || m_screenshots->onTheirWay > 0) return;
    const auto screenshots = std::exchange(m_screenshots, nullptr);  // once, though others still arrive
    const auto& front = screenshots->FrontScreenshot;
    const auto& back = screenshots->BackScreenshot;
    centerImage->SetTexture(back ? nullptr : front);
    leftImage->SetTexture(back ? front : nullptr);
    rightImage->SetTexture(back);
    missingScreenshotPlaceholder->GetObject().SetActive(!front && !back);
    if (!front && !back) missingScreenshotPlaceholder->Show(m_filler);
}

void ProductPictures::Show(const SavedataUniform& uniform) {
    ClubShopManager& shop = *ClubShopManager::Self();
    for (const auto& image : {centerImage, leftImage, rightImage}) image->SetTexture(nullptr);
    missingScreenshotPlaceholder->GetObject().SetActive(false);
    m_screenshots = shop.GetScreenshots(uniform);
    m_filler = FillerPictureOf(uniform.SKU);
    ShowScreenshots();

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
