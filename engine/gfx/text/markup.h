#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/gfx/text/text_layout.h"

namespace engine {

// How a stretch of text looks, from its first byte to that of the next one.
struct TextSpan {
    unsigned first = 0;
    Colour colour;
    float size = 0;  // units, or parts of the style's size
    bool isSizeRelative = true;
    float margin = 0;  // in parts of the style's size
    bool bold = false;
    bool italic = false;
    bool underline = false;
    TextAlign align = TextAlign::Left;
    int link = -1;
};

struct MarkedText {
    std::string text;  // without tags
    std::vector<TextSpan> spans;
    std::vector<std::string> links;
};

MarkedText ReadMarkup(std::string_view text, const TextStyle& style);

}  // namespace engine
