#include "foundation/widgets/notification.h"

#include "engine/core/log.h"

namespace ostrel {

namespace {
constexpr float kSlideSeconds = 0.3f, kWay = 48;
constexpr float kLeaveAfter = 1;  // seconds after closing
}  // namespace

void UI_NotificationModalManager::OnWake() {
    m_place = GetRect().Position();
    if (!useCustomContent) UpdateUI();
    if (startBehaviour == StartBehaviour::Disable) GetObject().SetActive(false);
    if (!useStacking) return;
    if (auto* stack = GetObject().GetInParents<UI_NotificationStacking>()) return stack->Add(*this);
    engine::LogError(
        "<b>[Notification]</b> 'Stacking' is enabled but 'Notification Stacking' cannot be found in parent.");
}

void UI_NotificationModalManager::UpdateUI() {
    iconObj->SetName(icon);
    titleObj->SetText(title);
    descriptionObj->SetText(description);
}

void UI_NotificationModalManager::Open() {
    if (isOn) return;
    GetObject().SetActive(true);
    isOn = true;
    m_next.Stop();
    Slide(true);
    if (enableTimer) m_next = GetWorld().GetTweens().Play(engine::Tween::Delay(timer, [this] { Close(); }).Of(this));
    onOpen.Raise();
}

void UI_NotificationModalManager::Close() {
    if (!isOn) return;
    isOn = false;
    m_next.Stop();
    Slide(false);
    m_next = GetWorld().GetTweens().Play(engine::Tween::Delay(kLeaveAfter, [this] { Leave(); }).Of(this));
    onClose.Raise();
}

void UI_NotificationModalManager::Leave() {
    if (closeBehaviour == CloseBehaviour::Destroy) GetObject().Destroy();
    if (closeBehaviour == CloseBehaviour::Disable) GetObject().SetActive(false);
}

void UI_NotificationModalManager::Slide(bool in) {
    auto* group = GetObject().GetOrAdd<engine::Group>();
    const auto move = [this, group, in](float amount) {
        const float shown = in ? amount : 1 - amount;
        group->SetOpacity(shown);
        GetRect().SetPosition(m_place + glm::vec2(0, kWay * (1 - shown)));
    };
    GetWorld().GetTweens().Play(engine::Tween(kSlideSeconds, move).Of(this).On(group));
}

void UI_NotificationStacking::OnFrame() {
    if (!notifications.empty() && !m_showing.IsRunning()) m_showing = Start(ShowFirst());
}

engine::Routine UI_NotificationStacking::ShowFirst() {
    const engine::Ref<UI_NotificationModalManager> first = notifications.front();
    if (first) {
        first->Open();
        co_await engine::Seconds(first->timer + delay);
    }
    if (first) first->GetObject().Destroy();
    notifications.pop_front();
}

}  // namespace ostrel
