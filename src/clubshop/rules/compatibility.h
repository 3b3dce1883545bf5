#pragma once
#include <memory>
#include <string>
#include <vector>

#include "savedata/kit/savedata_kit.h"

// Whether a kit's names, numbers and initials, and what stands on free areas, can be made in a patch workflow.
namespace ostrel {

struct AreaIncompatibilityInfo {
    std::string areaName;
    int fontId = 0;
    std::string colorId;
    Enums::PatchTypeEnum areaType = Enums::PatchTypeEnum::NONE;
    bool incompatibleFont = false;
    bool incompatibleFontColor = false;
    bool incompatibleNameCSLab = false;
    bool needsLaboratory = false;

    std::string Describe() const;  // the weightiest reason
};

struct ProductIncompatibilityInfo {
    std::shared_ptr<SavedataUniform> uniform;
    std::vector<AreaIncompatibilityInfo> areas;
    std::string subkitName;
};

// In the kit's own workflow; empty when all products are compatible.
std::vector<ProductIncompatibilityInfo> FindIncompatibleProducts(const SavedataKit& kit);
bool AreFontCompatibleWithCSFlow(Enums::CSPatchWorkflow workflow, const SavedataKit& kit);

// The same question against given lists in place of a workflow's table. Colours count only on a product's own areas.
bool KitContainsFontIncompatibleCSLAB(const SavedataKit& kit, const std::vector<std::string>& colorIDs,
                                      const std::vector<int>& textAndNumberFontIDs,
                                      const std::vector<int>& initialsFontIDs);
std::vector<int> GetInitialsAvailableFontIDs(Enums::CSPatchWorkflow workflow);

}  // namespace ostrel
