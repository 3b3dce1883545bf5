#include "zoltlib/debugging/zolt_time_scale_manager.h"

#include "engine/core/text/numbers.h"
#include "engine/ui/interface.h"

namespace ostrel {

void ZoltTimeScaleManager::OnStart() {
    if (!worksInBuild) return GetObject().DestroyComponent(*this);
    const glm::vec2 size = engine::Interface::Of(GetWorld()).CanvasSize() * glm::vec2(0.1f, 0.05f);
    m_overlay = OverlayLabel::Build(GetObject(), 999, {1, 1}, size, 0.5f);
}

void ZoltTimeScaleManager::OnFrame() {
    const engine::Input& input = engine::Interface::Of(GetWorld()).GetInput();
    if (input.WasPressed(keySpeedUp))
        curSpeed *= 2;
    else if (input.WasPressed(keySpeedDown))
        curSpeed /= 2;
    else if (input.WasPressed(keySpeedReset))
        curSpeed = 1;
    if (std::exchange(m_lastSpeed, curSpeed) == curSpeed) return;
    GetWorld().GetClock().SetTimeScale(curSpeed);
    m_overlay.canvas->SetActive(curSpeed != 1);
    m_overlay.label->SetText(curSpeed < 1 ? ">|| x 1/" + engine::ToText(std::floor(1 / curSpeed))
                                          : ">> x " + engine::ToText(curSpeed));
}

}  // namespace ostrel
