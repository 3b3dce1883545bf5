#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace ostrel {

// How fast its object moves and turns, averaged over the last frames.
class ZoltVelocityEstimator : public engine::Component {
public:
    int velocityAverageFrames = 5, angularVelocityAverageFrames = 11;
    bool estimateOnAwake = false;
    UI_FIELDS(velocityAverageFrames, angularVelocityAverageFrames, estimateOnAwake)

    glm::vec3 velocity{0}, acceleration{0};
    glm::vec3 angularVelocity{0};  // radians a second, along the axis
    glm::quat angularVelocityQ() const;
    glm::vec3 localAngularVelocity() const;

    void StartEstimation();  // on an inactive object: as soon as it is active
    void StopEstimation();
    bool isEstimating() const { return m_routine.IsRunning(); }

    void OnWake() override { m_isWanted |= estimateOnAwake; }
    void OnEnable() override;
    void OnDisable() override { Reset(); }

private:
    void Reset();
    engine::Routine Estimate();
    engine::RoutineHandle m_routine;
    bool m_isWanted = false;
};

}  // namespace ostrel
