#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace ostrel {

// Makes what it stands on blink for a while, to draw the eye to it. Afterwards all looks as before.
class BlinkingObjectBase : public engine::Component {
public:
    float BlinkDuration = 2, BlinkInterval = 0.2f;  // seconds
    bool BlinkOnStart = false;

    void StartBlinking(float delay = 0);
    void StopBlinking();
    void OnStart() override;
    void OnDisable() override { StopBlinking(); }
    UI_FIELDS(BlinkDuration, BlinkInterval, BlinkOnStart)

protected:
    using Parts = std::vector<engine::Component*>;  // mesh renderers and groups
    virtual Parts FindParts() const = 0;

private:
    struct Part {
        engine::Ref<engine::Component> what;
        float visibility = 0;  // before it blinked
    };
    bool HasParts(const Parts& parts);
    engine::Routine Blink(float delay);
    std::vector<Part> m_parts;
    engine::RoutineHandle m_blinking;
};

// A thing of a 3D scene.
class BlinkingObject : public BlinkingObjectBase {
    Parts FindParts() const override;
};

// A part of the interface.
class BlinkingUI : public BlinkingObjectBase {
    Parts FindParts() const override;
};

// Everything on an object and below.
class BlinkingGroup : public BlinkingObjectBase {
    Parts FindParts() const override;
};

}  // namespace ostrel
