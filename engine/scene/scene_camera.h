#pragma once
#include "engine/gfx/stage/scene_view.h"
#include "engine/scene/scene_settings.h"

namespace engine {

class DrawList;

// A camera on an object, looking along its forward, +z. Its picture fills its display, behind the panels.
class SceneCamera : public Component {
public:
    static SceneCamera* Main();  // the first active one with `isMain`; may be none

    bool isMain = true;
    float fieldOfView = 60;
    float nearest = 0.1f, farthest = 1000;
    uint32_t layers = ~0u;
    Colour ground{0.91f, 0.925f, 0.94f, 1};
    bool isMirrored = false;  // left and right change places
    int targetDisplay = 0;
    Colour veil;  // over all that it shows

    Camera Lens() const;
    glm::ivec2 PixelSize() const;
    // Of a pixel of the screen, from the lower left, at that distance ahead.
    glm::vec3 ScreenToWorld(glm::vec2 pixel, float distance) const;

    // At any size, whatever the screen shows.
    void Render(RenderTarget& target, bool withGround = true) const;
    Picture TakePicture(int width, int height, bool withGround = true) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    class View;
    std::vector<DebugLine> VisibleLines() const;
    void Compose(DrawList& list, const Box& box, const Shared<Texture>& scene, bool withGround) const;
    Ref<Object> m_canvas;
};

}  // namespace engine
