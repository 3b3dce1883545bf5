// What the application wants to know about a garment.
#pragma once
#include "demo/content/garments/range.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel::content::garments {

// Digests of files are left to whoever writes the files.
CustomMetadata Describe(const Product&, const Pattern&);

}  // namespace ostrel::content::garments
