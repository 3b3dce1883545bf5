#pragma once
#include <memory>
#include <vector>

#include "configurator2d/artwork/layer_pose.h"
#include "configurator2d/artwork/view_geometry.h"
#include "engine/gfx/picture.h"

namespace ostrel {

// A logo or text, with ever smaller copies of itself so that it can be drawn small both quickly and smoothly.
class LayerPicture {
public:
    explicit LayerPicture(engine::Picture picture);

    const engine::Picture& Full() const { return m_levels.front(); }
    float Aspect() const { return AspectOf(glm::vec2(Full().Width(), Full().Height())); }
    // The copy that suits a drawing so many times smaller than the picture.
    const engine::Picture& Reduced(float times) const;

private:
    std::vector<engine::Picture> m_levels;
};
using LayerPicturePtr = std::shared_ptr<const LayerPicture>;

// The part of a view that one layer covers.
struct LayerTile {
    glm::ivec2 corner{0};  // the lower left one, in pixels of the view
    engine::Picture picture;
};

// A layer as a view of `side` × `side` pixels shows it. The editor and the stored pictures are both made of these.
LayerTile DrawLayer(const LayerPicture& picture, const LayerPose& pose, const AreaQuad& quad, int side);

}  // namespace ostrel
