#include "zoltlib/effects/zolt_anim_event.h"

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

void AnimationEvent::Follow(const engine::Animator& animator) {
    const engine::AnimatorStateInfo state = animator.CurrentState(layerIndex);
    const float time = std::fmod(state.normalizedTime, 1.0f);
    const auto range = std::ranges::find_if(activeRanges, [&](glm::vec2 r) { return r.x < time && time < r.y; });
    isOn = state.IsName(stateName) && range != activeRanges.end();
    if (isOn) progress01 = (time - range->x) / (range->y - range->x);
    frameChanged = std::exchange(isOn_previous, isOn) != isOn;
}

std::string AnimationEvent::Label() const {
    std::string ranges;
    for (const glm::vec2 range : activeRanges)
        ranges += engine::Format(" [{0}↔{1}] ", engine::ToGrouped(range.x, 3), engine::ToGrouped(range.y, 3));
    return engine::Format("[{0}] -> {1}{2}", layerIndex, stateName, ranges);
}

void ZoltAnimEvent::OnWake() {
    m_animator = (animContainer ? *animContainer : GetObject()).GetInChildren<engine::Animator>();
    if (!m_animator) return GetObject().DestroyComponent(*this);
    Init();
}

void ZoltAnimEvent::OnFrame() {
    if (!isEnabled || !m_animator) return;
    for (AnimationEvent& watched : events) watched.Follow(*m_animator);
    for (size_t i = 0; isEnabled && i < events.size(); ++i) React(events[i]);
}

void ZoltAnimEvent::SetEnabled(bool enabled) {
    isEnabled = enabled;
    if (enabled) return;
    for (AnimationEvent& watched : events) watched.isOn = false;
    OnSwitchedOff();
}

void ZoltAnimEvent_Delegate::React(const AnimationEvent& watched) {
    if (!watched.frameChanged) return;
    isEventEnabled = watched.isOn && !isEventEnabled;
    (isEventEnabled ? onEnable : onDisable).Raise();
}

void ZoltAnimEvent_Delegate::OnSwitchedOff() {
    if (std::exchange(isEventEnabled, false)) onDisable.Raise();
}

void ZoltAnimEvent_MatFloat::React(const AnimationEvent& watched) {
    engine::Material* material = rend && watched.isOn ? rend->OwnMaterial(matIndex) : nullptr;
    const float progress = watched.invertEffect ? 1 - watched.progress01 : watched.progress01;
    if (material) material->SetFloat(matParamName, glm::mix(watched.effectRange.x, watched.effectRange.y, progress));
}

void ZoltAnimEvent_Particle::Init() {
    m_particles = GetObject().GetInChildren<engine::ParticleSystem>();
    OnSwitchedOff();
    if (m_particles) m_particles->Clear();
}

void ZoltAnimEvent_Particle::React(const AnimationEvent& watched) {
    if (m_particles && m_particles->IsPlaying() != watched.isOn)
        watched.isOn ? m_particles->Play() : m_particles->Stop();
}

void ZoltAnimEvent_Particle::OnSwitchedOff() {
    if (m_particles) m_particles->Stop();
}

}  // namespace ostrel
