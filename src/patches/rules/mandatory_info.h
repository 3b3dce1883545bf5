#pragma once
#include "patches/rules/cs_patch_data.h"

// Whether patches carry all that their kit's workflow asks for: to leave the shop, and to be approved by the
// laboratory, which always needs the personalisation codes.
namespace ostrel {

// On one area of one product; without them, on all that carry the patch.
bool HasAllMandatoryInfoForStoreSubmit(const CSPatchData& patchData, const SavedataKit& kit,
                                       const UniformAreaSaveData* area, const SavedataUniform* uniformKit,
                                       bool ignoreOrderQtyCheck);
bool HasAllMandatoryInfoForStoreSubmit(const CSPatchData& patchData, bool ignoreOrderQtyCheck);  // area by area
bool HasAllMandatoryInfoForLabApprove(const CSPatchData& patchData, bool ignoreOrderQtyCheck);

bool HasAllMandatoryInfoForStoreSubmit(const std::shared_ptr<SavedataKit>& kit);
bool HasAllMandatoryInfoForLabApprove(const std::shared_ptr<SavedataKit>& kit);

// The shop's check for a record that is still being edited, as if it stood in these places.
bool HasAllMandatoryInfoOn(const std::vector<PatchPlace>& places, const PatchInfoSavedata& record,
                           const SavedataKit& kit, bool ignoreOrderQtyCheck);
bool PersonalizationCode_MandatoryInfoFilled(const PatchInfoSavedata& record);
// A screen print has two articles, each with its price: up to 100 pieces, and from 100 on. Others take any quantity.
bool SuitsQuantity(Enums::PatchDimension article, int quantity);
bool AreCodesRequiredOnSubmit(const SavedataKit& kit);  // of the shop; else the laboratory enters them

}  // namespace ostrel
