#pragma once
#include <memory>

#include "engine/core/object.h"
#include "engine/gfx/stage/camera.h"
#include "engine/gfx/texture.h"

namespace engine {

class RenderTarget;
class StageRenderer;

// The studio lamps: a large soft one from the upper left, and a bright room.
struct LightRig {
    glm::quat rotation{1, 0, 0, 0};
    bool followsCamera = true;  // the rotation is then relative to the camera's
    friend bool operator==(const LightRig&, const LightRig&) = default;
};

enum class StageGround {
    None,   // transparent
    Stage,  // white behind the product, darker towards the corners, a soft shadow below the product
};

enum class StageQuality {
    Full,
    Moving,  // lighter meshes, simpler light
};

// Shows the objects below a root: everything with a MeshRenderer that is active.
class SceneView {
public:
    explicit SceneView(Object& root);
    ~SceneView();

    Camera camera;
    LightRig lights;
    StageGround ground = StageGround::Stage;

    // For the screen; call it every frame. Draws anew only when something that it shows has changed: lightly while
    // things move, once in full when they rest, then nothing. True when Colours() has new content.
    bool Update(int width, int height);
    // What Update() drew. It may be smaller than asked for while things move: draw it over the same rectangle.
    Shared<Texture> Colours() const;
    // Nothing moved, and the picture is the full one.
    bool IsAtRest() const;

    // On demand, independent of Update(). False without a device.
    bool Draw(RenderTarget& target, StageQuality quality = StageQuality::Full);
    // With straight alpha. The same scene gives the same bytes. Empty without a device.
    class Picture TakePicture(int width, int height);

private:
    struct Screen;
    Ref<Object> m_root;
    std::shared_ptr<StageRenderer> m_renderer;
    std::unique_ptr<Screen> m_screen;
};

}  // namespace engine
