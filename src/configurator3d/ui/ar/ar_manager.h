#pragma once
#include <optional>

#include "engine/gfx/stage/scene_view.h"
#include "engine/ui/pointer.h"
#include "engine/ui/visual.h"

namespace ostrel {

// One preview: the camera's picture, and the model where the user has touched the floor.
//
// The model stays on the configurator's stage, where a closing may photograph it at any moment; it is the camera that
// is carried into the model's space.
class ArManager : public engine::Graphic, public engine::TakesPointerDown, public engine::TakesDrag {
public:
    struct Placement {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
    };

    void Enable(engine::Object& model, float scale);
    const std::optional<Placement>& Placed() const { return m_placement; }

    void OnPointerDown(engine::PointerEvent& event) override { Place(event); }
    void OnDrag(engine::PointerEvent& event) override { Place(event); }
    void OnLateFrame() override;
    void OnDestroy() override;
    void Draw(engine::DrawList& list, const engine::Box& box) override;

private:
    engine::Box Extent() const;  // up to the edges of the window
    void Place(const engine::PointerEvent& event);

    engine::Ref<engine::Object> m_model;
    float m_scale = 1;
    std::optional<Placement> m_placement;
    std::unique_ptr<engine::SceneView> m_view;
};

}  // namespace ostrel
