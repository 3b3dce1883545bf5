#pragma once
#include "engine/core/records/record.h"

namespace ostrel {

// What was cut off a converted logo, in pixels.
struct MaskCropData {
    int originalWidth = 0;
    int originalHeight = 0;
    int offsetX = 0;
    int offsetY = 0;
    int trimmedWidth = 0;
    int trimmedHeight = 0;
    JSON_FIELDS(originalWidth, originalHeight, offsetX, offsetY, trimmedWidth, trimmedHeight)
};

}  // namespace ostrel
