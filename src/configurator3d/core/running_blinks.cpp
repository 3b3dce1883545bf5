#include "configurator3d/core/running_blinks.h"

#include "engine/core/world.h"

namespace ostrel {

void RunningBlinks::Start(const std::string& part, engine::Tween blink, int loops, Action onComplete) {
    if (!m_blinks.try_emplace(part, Blink{{}, onComplete}).second) return onComplete();
    const auto finish = [this, part] {
        if (auto ended = m_blinks.extract(part)) ended.mapped().onComplete();
    };
    const auto playing = m_owner.GetWorld().GetTweens().Play(
        blink.SetLoops(loops, engine::Loop::BackAndForth).Of(&m_owner).OnDone(finish));
    if (const auto started = m_blinks.find(part); started != m_blinks.end()) started->second.tween = playing;
}

void RunningBlinks::End() {
    std::vector<engine::TweenHandle> running;
    for (const auto& [part, blink] : m_blinks) running.push_back(blink.tween);
    for (engine::TweenHandle& tween : running) tween.Complete();
}

void RunningBlinks::AnswerForDestroy() {
    for (const auto& [part, blink] : std::exchange(m_blinks, {})) blink.onComplete();
}

}  // namespace ostrel
