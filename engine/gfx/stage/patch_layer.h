#pragma once
#include <glm/glm.hpp>
#include <memory>
#include <vector>

#include "engine/core/colour.h"
#include "engine/gfx/texture.h"

namespace engine {

// One logo, text, hero or patch area on the flat pattern. Coordinates run from 0 to 1, from the lower left.
struct PatchItem {
    Shared<Texture> source;
    // Source coordinate = layer coordinate × (z, w) + (x, y): "_OffScale".
    glm::vec4 offScale{0, 0, 1, 1};
    Colour colour = kWhite;           // tints the source: "_Color"
    glm::vec4 clampRect{0, 1, 0, 1};  // left, right, bottom, top: nothing is drawn outside. "_ClampRect"
    Shared<Texture> mask;             // over the whole layer: nothing is drawn where it is transparent. "_Mask"

    // Patch areas lie on a fill and have a border of even width inside their edge.
    Colour fillColour = kTransparent;    // "_FillColor"
    Colour borderColour = kTransparent;  // "_BorderColor"
    float borderThickness = 0;           // in layer coordinates: "_BorderThickness"

    // Puts the whole source into the rectangle of that centre and size.
    void Place(glm::vec2 centre, glm::vec2 size);
};

// The picture of all patches of a product, drawn as "_Loghi" over its cloth.
class PatchLayer {
public:
    enum class Extent {
        Whole,
        Items,  // only the part where items lie, in steps of a sixteenth: the rest takes no memory
    };
    explicit PatchLayer(int edge, int mipLevels = 1, Extent extent = Extent::Whole);
    ~PatchLayer();

    // Later items lie on top. Call it in every frame: it draws only what differs from the last call, and only within
    // the rectangles of the items concerned. True when the picture has changed; false also without a device.
    bool Draw(std::vector<PatchItem> items);
    // Draw() would take new memory for them, which may cost most of a frame.
    bool NeedsRoomFor(const std::vector<PatchItem>& items) const;
    const Shared<Texture>& Colours() const;  // none while Extent::Items has no items
    // Coordinate in Colours() = layer coordinate × (z, w) + (x, y): "_LoghiPlace". Around it everything is transparent.
    glm::vec4 Place() const;

private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace engine
