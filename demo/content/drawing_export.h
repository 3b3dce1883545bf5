#pragma once
#include "refdata/products3d/custom_meta_from_illustrator.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel::content {

// What the drawing program would export, had the product's pattern been drawn there.
CustomMetaFromIllustrator DrawingExportOf(const CustomMetadata& product);

}  // namespace ostrel::content
