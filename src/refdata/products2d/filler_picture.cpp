#include "refdata/products2d/filler_picture.h"

#include "refdata/lookups.h"

namespace ostrel {

std::string FillerPictureOfCategory(const std::string& category) {
    if (category == "SHORTS") return "filler_shorts_front";
    if (category == "SOCKS") return "filler_socks";
    return category == "JACKET" ? "filler_long_front" : "filler_shirt_front";
}

std::string FillerPictureOf(const std::string& sku) {
    auto* catalogue = IVariantDatabase::Find();
    const auto variant = catalogue ? catalogue->getFullVariantWithSKU(sku) : std::nullopt;
    return FillerPictureOfCategory(variant ? variant->variantCategoryName : std::string());
}

std::string FillerPictureOf(CustomProductType type) {
    return FillerPictureOfCategory(engine::MemberName(type));
}

}  // namespace ostrel
