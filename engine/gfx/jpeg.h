#pragma once
#include "engine/gfx/codecs.h"

// One file format each; codecs.h is what others use.
namespace engine::jpeg {

std::optional<PictureInfo> ReadInfo(std::string_view bytes);
std::optional<Picture> Decode(std::string_view bytes, std::string& error);
std::string Encode(const Picture& picture, int quality);

}  // namespace engine::jpeg
