#pragma once
#include "engine/gfx/picture.h"

namespace engine {

Pixel TimesOpacity(Pixel pixel);  // as textures hold it

// For pictures that are never shown in full size: a texture of the result has the very pixels that one of the whole
// picture has from its second level on. Both sides must be even.
Picture Halved(const Picture& picture);

}  // namespace engine
