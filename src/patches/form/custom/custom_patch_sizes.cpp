#include "patches/form/custom/custom_patch_sizes.h"

#include <algorithm>
#include <cmath>

#include "engine/core/text/culture.h"
#include "foundation/text_catalog.h"

namespace ostrel {

std::string SizeRange::Placeholder() const {
    return most > 0 ? engine::Format("Max {0} cm...", most) : std::string();
}

SizeRange RangeOfArea(const CustomPairing& place, PatchExtent extent, const ProductExtras& extras) {
    const auto* limits = extras.GetCustomProductAreaLogoConstraintsDescriptor(place.GetProductID(), place.AreaName());
    if (!limits) return {};
    if (extent == PatchExtent::Width) return {limits->MinWidth, limits->MaxWidth};
    return {limits->MinHeight, limits->MaxHeight};
}

SizeRange RangeOfPatch(const CFPatchData& patch, PatchExtent extent, const ProductExtras& extras) {
    if (patch.LogoInfo()->LogoType != Enums::PatchTypeEnum::logo) return {};
    SizeRange widest;
    for (const auto& place : patch.Pairings()) {
        const SizeRange area = RangeOfArea(*place, extent, extras);
        if (area.most < 0) return {};
        widest = {widest.least < 0 ? area.least : std::min(widest.least, area.least), std::max(widest.most, area.most)};
    }
    return widest;
}

std::optional<float> ReadTypedSize(const std::string& typed, SizeRange range) {
    if (typed.empty()) return -1.0f;
    const auto number = engine::Culture::Current().ParseTyped(typed);
    if (!number) return std::nullopt;
    const float size = std::nearbyint(*number * 100) / 100;
    return range.Allows(size) ? std::optional(size) : std::nullopt;
}

std::vector<SuggestedHeight> ListSuggestedHeights(const CFPatchSizeBySport& sizes) {
    std::vector<SuggestedHeight> heights{{" - "}};
    for (const float height : sizes.suggestedSizes) {
        const bool isRecommended = std::ssize(heights) - 1 == sizes.recommendedSizeIndex;
        heights.push_back(
            {engine::Format("{0}", height) + (isRecommended ? " " + TextOf("CF_SUGGESTED_SIZE") : ""), height});
    }
    return heights;
}

}  // namespace ostrel
