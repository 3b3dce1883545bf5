#pragma once
#include <deque>

#include "engine/core/fields.h"
#include "engine/core/tween.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/group.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// A small notice that slides in, stays for some seconds and slides out: data/ui/Notification.xml.
class UI_NotificationModalManager : public engine::Component {
public:
    NAMED_MEMBER_ENUM(StartBehaviour, None = 0, Disable = 1)
    NAMED_MEMBER_ENUM(CloseBehaviour, None = 0, Disable = 1, Destroy = 2)

    std::string icon, title, description;
    bool enableTimer = true;  // closes by itself
    float timer = 3;          // seconds
    bool useCustomContent = false;
    bool useStacking = false;  // waits for its turn on the nearest stack above
    StartBehaviour startBehaviour = StartBehaviour::Disable;
    CloseBehaviour closeBehaviour = CloseBehaviour::Disable;
    engine::Event<> onOpen, onClose;

    void Open();
    void Close();
    void OpenNotification() { Open(); }
    void CloseNotification() { Close(); }
    void UpdateUI();  // after a change of icon or texts
    bool IsOn() const { return isOn; }

    void OnWake() override;
    UI_FIELDS(icon, title, description, enableTimer, timer, useCustomContent, useStacking, startBehaviour,
              closeBehaviour, iconObj, titleObj, descriptionObj)

private:
    void Slide(bool in);
    void Leave();
    engine::Ref<engine::Icon> iconObj;
    engine::Ref<UI_Text> titleObj, descriptionObj;
    bool isOn = false;
    glm::vec2 m_place{0};
    engine::TweenHandle m_next;  // closing by itself, or leaving once closed
};

// Shows the notices below it one after another, in the order in which they came.
class UI_NotificationStacking : public engine::Component {
public:
    float delay = 1;  // seconds after the time of one until the next
    void Add(UI_NotificationModalManager& notification) { notifications.emplace_back(&notification); }
    void OnFrame() override;
    UI_FIELDS(delay)

private:
    engine::Routine ShowFirst();
    std::deque<engine::Ref<UI_NotificationModalManager>> notifications;
    engine::RoutineHandle m_showing;
};

}  // namespace ostrel
