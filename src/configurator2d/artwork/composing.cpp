#include "configurator2d/artwork/composing.h"

#include "configurator2d/artwork/picture_work.h"

namespace ostrel {

std::vector<const AreaClass*> LayersInOrder(std::span<const AreaClass> areas, FaceEnum face) {
    std::vector<const AreaClass*> layers;
    for (const AreaClass& area : areas)
        if (area.face == face && area.HasContent()) layers.push_back(&area);
    std::ranges::stable_partition(layers, &AreaClass::HasText);
    return layers;
}

engine::Picture ComposeSide(engine::Picture product, std::span<const AreaClass> areas, FaceEnum face, int side) {
    AdjustTextureSize(product, side);
    for (const AreaClass* area : LayersInOrder(areas, face)) {
        const LayerTile tile = DrawLayer(*area->logoTexModified, area->pose, area->Quad(), side);
        MergeTextures(product, tile.picture, tile.corner);
    }
    return product;
}

}  // namespace ostrel
