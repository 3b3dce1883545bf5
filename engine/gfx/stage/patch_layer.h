#pragma once
#include <glm/glm.hpp>
#include <memory>
#include <vector>

#include "engine/core/colour.h"
#include "engine/gfx/texture.h"

namespace engine {

class RenderTarget;

// One logo, text, hero or patch area on the flat pattern. Coordinates run from 0 to 1, from the lower left.
struct PatchItem {
    Shared<Texture> source;
    // Source coordinate = layer coordinate × (z, w) + (x, y): "_OffScale".
    glm::vec4 offScale{0, 0, 1, 1};
    Colour colour = kWhite;           // "_Color"
    glm::vec4 clampRect{0, 1, 0, 1};  // left, right, bottom, top: nothing is drawn outside. "_ClampRect"
    Shared<Texture> mask;             // over the whole layer; nothing is drawn where it is transparent. "_Mask"

    // A patch area is filled and has an even border inside its edge.
    bool isArea = false;
    Colour fillColour = kTransparent;    // "_FillColor", over the source
    Colour borderColour = kTransparent;  // "_BorderColor", over the fill
    float borderThickness = 0;           // in layer coordinates. "_BorderThickness"

    // Puts the whole source into the rectangle of that centre and size.
    void Place(glm::vec2 centre, glm::vec2 size);
};

// The picture of all patches of a product, drawn as "_Loghi" over its cloth.
class PatchLayer {
public:
    explicit PatchLayer(int edge, int mipLevels = 1);
    ~PatchLayer();

    // Later items lie on top. Draws only what differs from the last call, within the rectangles of the items concerned;
    // false when nothing does.
    bool Draw(std::vector<PatchItem> items);
    const Shared<Texture>& Colours() const;

private:
    struct Drawn;
    std::unique_ptr<RenderTarget> m_target;
    std::vector<Drawn> m_drawn;
};

}  // namespace engine
