/*
 * Estimates velocity, angular velocity and acceleration of an object from its pose at the end of
 * each frame. A routine holds the last pose and the recent samples, so restarting it also forgets
 * the history. The wish to estimate outlives a disabled phase, and OnEnable() takes it up again.
 */
#include "zoltlib/components/zolt_velocity_estimator.h"

#include <deque>
#include <numeric>

#include "engine/scene/space.h"

namespace ostrel {
namespace {

glm::vec3 MeanWith(glm::vec3 sample, std::deque<glm::vec3>& samples, int most) {
    // A window of 0 or less gives zero and stores nothing.
    if (most <= 0) return glm::vec3(0);
    samples.push_back(sample);
    while (std::ssize(samples) > most) samples.pop_front();
    return std::accumulate(samples.begin(), samples.end(), glm::vec3(0)) / static_cast<float>(samples.size());
}

glm::vec3 AxisTimesAngle(glm::quat turn) {
    // Rounding can push w slightly past 1, where acos has no result, hence the clamp. The angle
    // lies between 0 and two pi; above pi the shorter way round is taken, so 270 degrees become
    // -90.
    const float angle = 2 * std::acos(std::clamp(turn.w, -1.0f, 1.0f));
    return engine::DirectionOrZero({turn.x, turn.y, turn.z}) *
           (angle > glm::pi<float>() ? angle - glm::two_pi<float>() : angle);
}

}  // namespace

glm::quat ZoltVelocityEstimator::angularVelocityQ() const {
    return engine::FromEulerDegrees(angularVelocity);
}

glm::vec3 ZoltVelocityEstimator::localAngularVelocity() const {
    return glm::inverse(GetObject().GetTransform().WorldRotation()) * angularVelocity;
}

void ZoltVelocityEstimator::OnEnable() {
    if (m_isWanted) StartEstimation();
}

void ZoltVelocityEstimator::StartEstimation() {
    Reset();
    m_isWanted = true;
    // On an inactive object only the wish is noted.
    if (IsActive()) m_routine = Start(Estimate());
}

void ZoltVelocityEstimator::StopEstimation() {
    Reset();
    m_isWanted = false;
}

void ZoltVelocityEstimator::Reset() {
    m_routine.Stop();
    velocity = angularVelocity = acceleration = glm::vec3(0);
}

engine::Routine ZoltVelocityEstimator::Estimate() {
    const engine::Transform& pose = GetObject().GetTransform();
    glm::vec3 position = pose.WorldPosition();
    glm::quat rotation = pose.WorldRotation();
    std::deque<glm::vec3> moves, turns;
    for (;;) {
        co_await engine::EndOfFrame();
        const glm::vec3 moved = pose.WorldPosition() - std::exchange(position, pose.WorldPosition());
        const glm::quat turned = pose.WorldRotation() * glm::inverse(std::exchange(rotation, pose.WorldRotation()));
        const float seconds = GetWorld().GetClock().Delta();
        // The last pose is already renewed here, so movement in a frame without time is not
        // carried into the next sample.
        if (seconds <= 0) continue;
        velocity = MeanWith(moved / seconds, moves, velocityAverageFrames);
        angularVelocity = MeanWith(AxisTimesAngle(turned) / seconds, turns, angularVelocityAverageFrames);
        // The changes from sample to sample, without the newest, add up to this.
        if (moves.size() > 2) acceleration = (moves[moves.size() - 2] - moves.front()) / seconds;
    }
}

}  // namespace ostrel
