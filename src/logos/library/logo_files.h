#pragma once
#include <string>

#include "engine/gfx/texture.h"

namespace ostrel {

// A PNG or JPEG that can be placed on a product. Empty when it is damaged, cut short, or too large to be drawn.
engine::Picture DecodeLogo(std::string_view bytes);
engine::Shared<engine::Texture> ToLogoTexture(engine::Picture picture);  // nothing for an empty one

// The name under which a save stores that file: its MD5 and its extension. Empty when it is missing or empty.
std::string ComputeFileHash(const std::string& path);

std::string BaseFolderOfSaves();  // of the current user; empty before any saves are loaded

}  // namespace ostrel
