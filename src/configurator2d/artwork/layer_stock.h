#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "configurator2d/artwork/layer_picture.h"
#include "engine/core/colour.h"

namespace engine {
class FontFace;
}

namespace ostrel {

// What the layers of a product are made of. Each gives nothing for what it does not have.
struct LayerStock {
    struct Font {
        std::shared_ptr<engine::FontFace> face;
        bool hasOutline = true;
    };
    std::function<LayerPicturePtr(const std::string& fileName)> readLogo;
    std::function<Font(int fontId)> font;
    std::function<std::optional<engine::Colour>(const std::string& colorNumber)> color;
};

}  // namespace ostrel
