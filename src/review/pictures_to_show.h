#pragma once
#include <string>

#include "engine/gfx/texture.h"

namespace ostrel {

// A picture of a save, no larger than it is shown. Empty for what is no PNG or JPEG. Touches nothing that others use:
// call it beside the frames.
engine::Picture ReadPictureToShow(const std::string& path, int greatestEdge);
engine::Shared<engine::Texture> ToTextureToShow(engine::Picture picture);

}  // namespace ostrel
