#pragma once
#include <span>

#include "configurator2d/artwork/area_class.h"

namespace ostrel {

// The areas of one side that carry something, back to front: logos lie over texts.
std::vector<const AreaClass*> LayersInOrder(std::span<const AreaClass> areas, FaceEnum face);

// The picture of one side with all that stands on it, as a square. Safe on any thread.
engine::Picture ComposeSide(engine::Picture product, std::span<const AreaClass> areas, FaceEnum face, int side);

}  // namespace ostrel
