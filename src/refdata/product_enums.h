#pragma once
// Moved: include foundation/product_enums.h.
#include "foundation/product_enums.h"
