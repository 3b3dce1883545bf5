#include "customflow/rules/suggested_sizes.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/configuration/shipped_table.h"

namespace ostrel {

bool CFPatchSizeBySport::EqualsSuggestedSizes(const CFPatchSizeBySport& other) const {
    return suggestedSizes.size() == other.suggestedSizes.size() && recommendedSizeIndex == other.recommendedSizeIndex &&
           std::ranges::all_of(suggestedSizes,
                               [&](float size) { return std::ranges::count(other.suggestedSizes, size) > 0; });
}

const CFPatchSizeBySport* CFSuggestedDimension::GetPatchSizeBySport(OstrelSport sport) const {
    for (const OstrelSport wanted : {sport, OstrelSport::NONE})
        if (const auto found = std::ranges::find(Sports, wanted, &CFPatchSizeBySport::sport); found != Sports.end())
            return &*found;
    return nullptr;
}

const CFSuggestedDimensionSO& CFSuggestedDimensionSO::Self() {
    static const CFSuggestedDimensionSO table = ReadShippedTable<CFSuggestedDimensionSO>("SuggestedPatchHeights.json");
    return table;
}

const CFSuggestedDimension* CFSuggestedDimensionSO::GetSuggestedDimension(Enums::PatchTypeEnum type,
                                                                          CustomLogoPosition position,
                                                                          CustomProductType product) const {
    const CFSuggestedDimension* last = nullptr;
    for (const CFSuggestedDimension& row : suggestedDimensions)
        if (row.logoType == type && (row.productType == product || row.logoPosition == position)) last = &row;
    if (!last)
        engine::Log(engine::Format("Suggested Dimension not found for: {0} - {1} - {2}", engine::MemberName(type),
                                   engine::MemberName(position), engine::MemberName(product)));
    return last;
}

const CFPatchSizeBySport* CFSuggestedDimensionSO::GetSuggestedPatchSize(Enums::PatchTypeEnum type,
                                                                        CustomLogoPosition position,
                                                                        CustomProductType product,
                                                                        OstrelSport sport) const {
    const CFSuggestedDimension* row = GetSuggestedDimension(type, position, product);
    const CFPatchSizeBySport* sizes = row ? row->GetPatchSizeBySport(sport) : nullptr;
    if (row && !sizes)
        engine::Log(engine::Format("Suggested PatchSize by Sport not found for: {0} - {1} - {2} - {3}",
                                   engine::MemberName(type), engine::MemberName(position), engine::MemberName(product),
                                   engine::MemberName(sport)));
    return sizes;
}

CustomLogoPosition GetLogoPositionFromAreaName(const std::string& areaName) {
    if (areaName.starts_with('F')) return CustomLogoPosition::FRONT;
    if (areaName.starts_with('B')) return CustomLogoPosition::BACK;
    if (areaName.starts_with('R')) return CustomLogoPosition::RIGHT;
    if (areaName.starts_with('L')) return CustomLogoPosition::LEFT;
    return CustomLogoPosition::NONE;
}

}  // namespace ostrel
