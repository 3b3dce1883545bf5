#include "engine/scene/animator.h"

#include "engine/core/log.h"

namespace engine {

bool AnimatorStateInfo::IsName(std::string_view name) const {
    return nameHash == Animator::StringToHash(name);
}

int Animator::StringToHash(std::string_view name) {
    return static_cast<int>(std::hash<std::string_view>()(name));
}

void Animator::AddState(AnimatorState state, int layer) {
    m_layers[layer].states.push_back(std::move(state));
}

void Animator::Play(std::string_view name, int layer, float normalizedTime) {
    Layer& played = m_layers[layer];
    const auto state = std::ranges::find(played.states, name, &AnimatorState::name);
    if (state == played.states.end())
        return LogWarning("The animator of " + GetObject().Name() + " has no state " + std::string(name));
    played.current = static_cast<size_t>(state - played.states.begin());
    played.time = normalizedTime;
}

AnimatorStateInfo Animator::CurrentState(int layer) const {
    const auto found = m_layers.find(layer);
    if (found == m_layers.end() || found->second.states.empty()) return {};
    return {StringToHash(found->second.states[found->second.current].name), found->second.time};
}

const Animator::Parameter* Animator::FindParameter(int nameHash) const {
    const auto found = m_parameters.find(nameHash);
    return found == m_parameters.end() ? nullptr : &found->second;
}

void Animator::OnFrame() {
    for (auto& [index, layer] : m_layers) {
        if (layer.states.empty()) continue;
        // A state is seen at its end for one frame, so that whoever waits for that does not miss it.
        if (const std::string& next = layer.states[layer.current].next; layer.time >= 1 && !next.empty())
            Play(next, index);
        const AnimatorState& state = layer.states[layer.current];
        layer.time += state.seconds > 0 ? GetWorld().GetClock().Delta() / state.seconds : 1;
        if (state.pose) state.pose(state.loops ? glm::fract(layer.time) : std::min(layer.time, 1.0f));
    }
}

}  // namespace engine
