#pragma once
#include <optional>
#include <string>

#include "engine/gfx/picture.h"

namespace ostrel::server {

/// A drawing as a picture, without the empty border around it.
struct VectorPicture {
    engine::Picture picture;
    int originalWidth = 0, originalHeight = 0;  // of the whole page
    int offsetX = 0, offsetY = 0;               // of the picture, from the upper left
};

bool IsVectorType(std::string_view extension);
/// Page 1 of a drawing, made in a child process with limits. Nothing when it cannot be read or is empty.
std::optional<VectorPicture> DrawVector(const std::string& bytes, std::string_view extension);

}  // namespace ostrel::server
