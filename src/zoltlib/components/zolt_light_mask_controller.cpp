/*
 * Lights channels of a material according to a named state. SetState() darkens the old state and
 * keeps a copy of the new one. A fixed state is lit there once, while a pulsing one is lit anew by
 * OnFrame().
 */
#include "zoltlib/components/zolt_light_mask_controller.h"

#include "engine/core/text/text.h"

namespace ostrel {

void ZoltLightMaskController::OnStart() {
    if (setStateAtStart >= 0) SetState(setStateAtStart);
}

void ZoltLightMaskController::Light(const engine::Colour& colour) {
    engine::Material* material = rendLight ? rendLight->OwnMaterial(static_cast<size_t>(materialIndex)) : nullptr;
    if (!material || !m_current) return;
    for (const int channel : m_current->channels)
        material->SetColour("_EmissionColor" + std::to_string(channel + 1), colour);
}

void ZoltLightMaskController::SetState(int index) {
    // This must come before the reset, since Light() takes its channels from `m_current`;
    // otherwise the old channels would stay lit.
    Light(engine::kBlack);
    m_current.reset();
    if (index < 0 || index >= std::ssize(states)) return;
    m_current = states[static_cast<size_t>(index)];
    if (m_current->state == LIGHTSTATE::Fixed) Light(m_current->color);
}

void ZoltLightMaskController::SetState(std::string_view name) {
    const auto named = [&](const LIGHTMODE& mode) { return engine::EqualIgnoringCase(mode.name, name); };
    // An unknown name gives the index just past the end, which SetState(int) treats as no state.
    SetState(static_cast<int>(std::ranges::find_if(states, named) - states.begin()));
}

void ZoltLightMaskController::DBGCMD_SETSTATE() {
    if (debugStateIndex >= 0 && debugStateIndex < std::ssize(states))
        SetState(states[static_cast<size_t>(debugStateIndex)].name);
}

void ZoltLightMaskController::OnFrame() {
    if (!m_current || m_current->state != LIGHTSTATE::Pulsing) return;
    // The phase runs from 0 to 2 and the brightness rises and falls with it. At frequency 1, 0.5 s
    // gives 0.5, 1 s gives 1 and 1.5 s gives 0.5 again.
    const double phase = std::fmod(GetWorld().GetClock().Time() * m_current->frequency, 2.0);
    Light(engine::Mix(engine::kTransparent, m_current->color, static_cast<float>(1 - std::abs(phase - 1))));
}

void ZoltLightMaskController::OnValidate() {
    // Without states both limits are -1, which means no state at start.
    setStateAtStart = std::clamp(setStateAtStart, -1, static_cast<int>(states.size()) - 1);
    for (LIGHTMODE& mode : states) {
        std::vector<std::string> numbers;
        for (int& channel : mode.channels) numbers.push_back(std::to_string(channel = std::clamp(channel, 0, 3)));
        mode.label = engine::Format("{0}: {1} [{2}]", engine::ToUpper(mode.name), engine::MemberName(mode.state),
                                    engine::Join(numbers, ","));
    }
}

}  // namespace ostrel
