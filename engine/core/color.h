#pragma once
#include "engine/core/colour.h"

namespace engine {
using Color = Colour;
}
