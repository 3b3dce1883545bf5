#pragma once
#include <filesystem>

#include "demo/content/catalogue.h"

namespace ostrel::content {

// Draws the products of the kit builder, front and back, and the pictures of lists/pictures.list as PNG files into
// `output`. `size` replaces the lists' own sizes unless it is 0.
void DrawPictures(const Sources& sources, const std::filesystem::path& output, int threads, int size = 0);

}  // namespace ostrel::content
