#pragma once
#include "engine/core/component.h"

namespace ostrel {

// Marks the object around which projectors are placed.
class ProjectorsPivotBehaviour : public engine::Component {};

}  // namespace ostrel
