#pragma once
#include "engine/core/findable.h"
#include "engine/scene/scene_fields.h"
#include "zoltlib/debugging/overlay_label.h"

namespace ostrel {

// Keys that double, halve and reset the speed of the game; the factor shows while it is not 1.
class ZoltTimeScaleManager : public engine::Component, public engine::Findable<ZoltTimeScaleManager> {
public:
    bool worksInBuild = false;  // else it removes itself
    engine::Key keySpeedUp = engine::Key::Plus, keySpeedDown = engine::Key::Minus,
                keySpeedReset = engine::Key::Multiply;
    float curSpeed = 1;
    SCENE_FIELDS(worksInBuild, keySpeedUp, keySpeedDown, keySpeedReset, curSpeed)

    void SetSpeed(float factor) { curSpeed = std::clamp(factor, 0.01f, 100.0f); }
    void OnStart() override;
    void OnFrame() override;

private:
    float m_lastSpeed = -1;
    OverlayLabel m_overlay;
};

}  // namespace ostrel
