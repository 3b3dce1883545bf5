#include "zoltlib/effects/spawn_effect.h"

#include "engine/scene/space.h"

namespace ostrel {

void SpawnEffect::OnWake() {
    for (auto* collider : engine::ComponentsBelow<engine::Collider>(GetObject(), engine::Inactive::With))
        m_colliders.emplace_back(collider);
    m_body = Get<engine::RigidBody>();
    m_wasKinematic = m_body && m_body->isKinematic;
    Init();
}

void SpawnEffect::SetCollidersEnabled(bool areEnabled) {
    for (const auto& collider : m_colliders)
        if (collider) collider->GetObject().SetActive(areEnabled);
}

void SpawnEffect::Show(bool show, float time, std::function<void()> onDone) {
    abortPerforming = show == (state == STATE::Shown || state == STATE::Showing);
    if (abortPerforming) {
        if (onDone) onDone();
        return;
    }
    m_onDone = std::move(onDone);
    m_animTime = time < 0 ? baseAnimTime : time;
    m_elapsed = 0;
    if (disableObject) GetObject().SetActive(true);
    state = show ? STATE::Showing : STATE::Hiding;
    isAnimating = true;
    SetCollidersEnabled(true);
    OnLerpStart(show);
    onStateChange.Raise(state);
    if (time == 0 && isAnimating) MoveTo(1);  // a listener may have ended it
}

void SpawnEffect::OnFrame() {
    if (!isAnimating) return;
    m_elapsed += GetWorld().GetClock().Delta();
    MoveTo(m_elapsed < m_animTime ? m_elapsed / m_animTime : 1);
}

void SpawnEffect::MoveTo(float progress) {
    lerpProgress01 = progress;
    lerpProgress01Curved = animCurve.At(progress);
    OnLerpProgress(std::clamp(lerpProgress01Curved, 0.0f, 1.0f));
    if (progress < 1) return;

    isAnimating = false;
    state = state == STATE::Showing ? STATE::Shown : STATE::Hided;
    OnLerpEnd();
    if (state == STATE::Hided) SetCollidersEnabled(false);
    if (state == STATE::Hided && disableObject) GetObject().SetActive(false);
    const auto onDone = std::exchange(m_onDone, {});  // listeners may begin the next animation, with its own
    onStateChange.Raise(state);
    if (onDone) onDone();
}

}  // namespace ostrel
