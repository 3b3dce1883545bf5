#pragma once
#include "configurator2d/artwork/layer_picture.h"
#include "configurator2d/artwork/touches.h"
#include "engine/gfx/texture.h"
#include "engine/ui/pointer.h"
#include "engine/ui/visual.h"

namespace ostrel {

// The selected area alone and upright, on its piece of the product. With the move tool a finger drags the layer here.
class LayerPreview : public engine::Graphic, public engine::TakesDrag, public engine::TakesWheel {
public:
    void OnWake() override;
    void OnDisable() override;
    void Draw(engine::DrawList& list, const engine::Box& box) override;

    // Fingers are read from the editor; these only keep the tab around it from scrolling.
    bool WantsDrag(const engine::PointerEvent&) const override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnWheel(engine::PointerEvent&) override {}

private:
    void UpdateTexture(LayerPicturePtr picture, float pixelsWide);
    void OnGesture(const Gesture& gesture);
    engine::Box Window() const;  // with the proportions of the area

    LayerPicturePtr m_picture;
    const engine::Picture* m_copy = nullptr;  // of that picture: what the texture holds
    engine::Shared<engine::Texture> m_texture;
};

}  // namespace ostrel
