// The driver's hands: mouse, fingers and keys.
#include <ranges>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/driver/driver.h"
#include "engine/driver/finder.h"
#include "engine/ui/interface.h"
#include "engine/ui/key_names.h"

namespace engine {

namespace {

using Kind = InputEvent::Kind;
constexpr int kStepsOfAMove = 10;

glm::vec2 Along(glm::vec2 from, glm::vec2 to, int step) {
    return from + (to - from) * (static_cast<float>(step) / kStepsOfAMove);
}

}  // namespace

glm::vec2 Driver::TakePressPoint(Words& words) {
    const std::string target = words.TakeTarget();
    std::string reason;
    const auto visible = FindVisible(m_program.GetInterface());
    const Seen* seen = FindTarget(visible, target, reason);
    if (seen) reason = WhyNotPressable(m_program.GetInterface(), *seen);
    if (!reason.empty()) throw DriverFailure{target + " cannot be pressed: " + reason};
    return seen->box.Centre();
}

glm::vec2 Driver::TakePlace(Words& words, glm::vec2 from) {
    if (const auto way = words.TakeWay()) return from + *way;
    const std::string target = words.TakeTarget();
    std::string reason;
    const auto visible = FindVisible(m_program.GetInterface());
    const Seen* seen = FindTarget(visible, target, reason);
    if (!seen) throw DriverFailure{target + ": " + reason};
    return seen->box.Centre() + words.TakeWay().value_or(glm::vec2(0));
}

void Driver::Send(Kind kind, PointerButton button) {
    Interface& interface = m_program.GetInterface();
    interface.GetInput().Add({.kind = kind, .position = interface.ToPixels(m_mouse), .button = button});
    Step();
}

void Driver::PressAt(glm::vec2 point, PointerButton button) {
    m_mouse = point;
    Send(Kind::PointerMove);
    Send(Kind::PointerDown, button);
}

void Driver::Press(Words& words) {
    const glm::vec2 middle = TakePressPoint(words);
    PressAt(middle + words.TakeWay().value_or(glm::vec2(0)));
}

void Driver::Move(Words& words) {
    const glm::vec2 from = m_mouse, to = TakePlace(words, from);
    for (int step = 1; step <= kStepsOfAMove; ++step) {
        m_mouse = Along(from, to, step);
        Send(Kind::PointerMove);
    }
}

void Driver::Release(Words&) {
    Send(Kind::PointerUp);
}

void Driver::Tap(Words& words) {
    Press(words);
    Release(words);
}

void Driver::Hold(Words& words) {
    Press(words);
    Wait(words);
    Release(words);
}

void Driver::Drag(Words& words) {
    PressAt(TakePressPoint(words));
    Move(words);
    Release(words);
}

void Driver::RightClick(Words& words) {
    PressAt(TakePressPoint(words), PointerButton::Right);
    Send(Kind::PointerUp, PointerButton::Right);
}

void Driver::Wheel(Words& words) {
    const std::string target = words.TakeTarget();
    const float notches = words.TakeNumber("how far to turn");
    Words place(target);
    m_mouse = TakePlace(place, m_mouse);
    Send(Kind::PointerMove);
    m_program.GetInterface().GetInput().Add({.kind = Kind::Wheel, .position = {0, notches}});
    Step();
}

void Driver::Reach(Words& words) {
    const std::string target = words.TakeTarget(), list = words.TakeTarget();
    constexpr int kMostTurns = 100;
    for (int turn = 0; turn < kMostTurns; ++turn) {
        Words wheel(list + (turn == 0 ? " 1000" : " -2"));
        Wheel(wheel);
        StepSeconds(0.5);
        std::string reason;
        const auto visible = FindVisible(m_program.GetInterface());
        const Seen* seen = FindTarget(visible, target, reason);
        if (seen && WhyNotPressable(m_program.GetInterface(), *seen).empty()) return;
    }
    throw DriverFailure{target + " is not in that list"};
}

void Driver::SendTouch(int finger, TouchPhase phase, glm::vec2 point) {
    Interface& interface = m_program.GetInterface();
    const glm::vec2 before = phase == TouchPhase::Began ? point : m_fingerPoints[finger];
    m_fingerPoints[finger] = point;
    const glm::vec2 pixels = interface.ToPixels(point);
    m_fingers.Add({finger, phase, pixels, pixels - interface.ToPixels(before)}, interface.GetInput());
}

int Driver::TakeFinger(Words& words, bool mustBeDown) {
    const int finger = static_cast<int>(words.TakeNumber("the number of a finger"));
    if (m_fingerPoints.contains(finger) != mustBeDown)
        throw DriverFailure{mustBeDown ? "that finger is not down" : "that finger is down already"};
    return finger;
}

void Driver::TouchDown(Words& words) {
    const int finger = TakeFinger(words, false);
    const glm::vec2 middle = TakePressPoint(words);
    SendTouch(finger, TouchPhase::Began, middle + words.TakeWay().value_or(glm::vec2(0)));
    Step();
}

void Driver::Slide(Words& words) {
    const auto from = m_fingerPoints;
    std::map<int, glm::vec2> to;
    do {
        const int finger = TakeFinger(words, true);
        to[finger] = TakePlace(words, from.at(finger));
    } while (!words.IsEmpty());
    for (int step = 1; step <= kStepsOfAMove; ++step) {
        for (const auto& [finger, end] : to) SendTouch(finger, TouchPhase::Moved, Along(from.at(finger), end, step));
        Step();
    }
}

void Driver::Lift(Words& words) {
    const int finger = TakeFinger(words, true);
    SendTouch(finger, TouchPhase::Ended, m_fingerPoints[finger]);
    m_fingerPoints.erase(finger);
    Step();
}

void Driver::SendKey(Kind kind, std::string_view name) {
    const auto key = FindKey(name);
    if (!key) throw DriverFailure{"there is no key \"" + std::string(name) + "\""};
    m_program.GetInterface().GetInput().Add({.kind = kind, .key = *key});
}

void Driver::Strike(std::string_view keys) {
    const auto names = Split(keys, "+");
    for (const auto& name : names) SendKey(Kind::KeyDown, name);
    for (const auto& name : names | std::views::reverse) SendKey(Kind::KeyUp, name);
    Step();
    if (names.size() > 1) Step();  // the modifiers go up a frame later
}

void Driver::PressKey(Words& words) {
    Strike(words.Take("a key"));
}

void Driver::KeyDown(Words& words) {
    SendKey(Kind::KeyDown, words.Take("a key"));
    Step();
}

void Driver::KeyUp(Words& words) {
    SendKey(Kind::KeyUp, words.Take("a key"));
    Step();
}

void Driver::Type(Words& words) {
    Tap(words);
    const std::string text = words.TakeText("a text");
    // It may have been disabled in the very frame of the press.
    if (!m_program.GetInterface().GetFocus().Selected()) throw DriverFailure{"nothing has the focus to take the text"};
    Strike("ctrl+a");  // what was there is replaced
    Strike("backspace");
    m_program.GetInterface().GetInput().Add({.kind = Kind::Text, .text = text});
    Step();
}

}  // namespace engine
