#pragma once
#include "configurator3d/core/custom_configurator_manager.h"

namespace ostrel {

// What does not fit on the product that is about to take the place of the shown one.
struct CustomConfiguratorManager::Conflicts {
    bool patchAreaNames = false;
    bool logoSizes = false;
    bool numberOfPatches = false;
    bool colors = false;
    bool fonts = false;
    bool isTemplateMissing = false;
};

// Whether the part's palette has that colour; without one, and on some products, only the brand's colours go.
bool MayStay(const std::string& colorID, const std::string& paletteCode, bool onlyFixed);

// Whether the product has an area for it: one of that name may take something else there.
bool HasPlaceFor(const CustomMetadata& product, const CustomPatchInfo& patch);

// Whether a name or number can be made there in that font.
bool OffersFont(const CustomMetadata_AreaPatch& area, OstrelFontType font);

// For a hero that comes by itself: what the user last gave one of that name, or its own.
std::string ColorOfNewHero(CustomProductType type, const CustomMetadata_Hero& hero, DesignRules rule);

}  // namespace ostrel
