#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"

namespace ostrel {

struct CFPatchSizeBySport {
    OstrelSport sport = OstrelSport::NONE;  // NONE: every sport without an entry of its own
    std::vector<float> suggestedSizes;      // heights in centimetres
    int recommendedSizeIndex = 0;

    bool EqualsSuggestedSizes(const CFPatchSizeBySport& other) const;
    JSON_FIELDS(sport, suggestedSizes, recommendedSizeIndex)
};

struct CFSuggestedDimension {
    Enums::PatchTypeEnum logoType = Enums::PatchTypeEnum::logo;
    CustomLogoPosition logoPosition = CustomLogoPosition::NONE;
    CustomProductType productType = CustomProductType::NONE;
    std::vector<CFPatchSizeBySport> Sports;

    const CFPatchSizeBySport* GetPatchSizeBySport(OstrelSport sport) const;
    JSON_FIELDS(logoType, logoPosition, productType, Sports)
};

// The heights that the custom department recommends: data/tables/SuggestedPatchHeights.json.
struct CFSuggestedDimensionSO {
    std::vector<CFSuggestedDimension> suggestedDimensions;

    static const CFSuggestedDimensionSO& Self();
    // The last row of that patch type with the product type or the position; null when there is none.
    const CFSuggestedDimension* GetSuggestedDimension(Enums::PatchTypeEnum type, CustomLogoPosition position,
                                                      CustomProductType product) const;
    const CFPatchSizeBySport* GetSuggestedPatchSize(Enums::PatchTypeEnum type, CustomLogoPosition position,
                                                    CustomProductType product, OstrelSport sport) const;
    JSON_FIELDS(suggestedDimensions)
};

CustomLogoPosition GetLogoPositionFromAreaName(const std::string& areaName);  // by its first letter

}  // namespace ostrel
