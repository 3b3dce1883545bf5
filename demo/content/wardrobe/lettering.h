// Texts as areas, from font files.
#pragma once
#include <string>

#include "demo/content/wardrobe/path.h"

namespace ostrel::wardrobe {

enum class Face { Bold, BoldItalic };

// One line of UTF-8 text, centred on x = 0, standing on y = 0.
Path Letters(const std::string& text, Face face, float height, float spacing = 0);

}  // namespace ostrel::wardrobe
