#pragma once
#include "central/outdated/product_checks.h"

namespace ostrel {

// An area takes logos, names or numbers.
bool BelongsOn(const CustomPatchInfo& patch, Enums::PatchTypeEnum areaType);

// Brings one product of a design in line with today's description, and takes what it has dealt with out of the
// findings. Too many logos stay: only the user can say which should go. `archived` may be null.
void RepairProduct(const ProductInReview& product, const CustomMetadata* archived);

}  // namespace ostrel
