#pragma once
// A screen without a device, used through its input as a person would.
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/ui/interface.h"

namespace engine {

class ScreenTest : public testing::Test {
protected:
    // Below the canvas, its upper left corner at (left, top), in canvas units.
    template <class T, class... Arguments>
    T* Make(glm::vec2 leftTop, glm::vec2 size, Arguments&&... arguments) {
        Object* object = canvas.AddChild("control", false);
        Rect& rect = object->AddRect();
        rect.SetAnchors({0, 1}, {0, 1});
        rect.SetPivot({0, 1});
        rect.SetSizeDelta(size);
        rect.SetPosition({leftTop.x, -leftTop.y});
        T* component = object->Add<T>(std::forward<Arguments>(arguments)...);
        object->SetActive(true);
        Step();
        return component;
    }
    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) world.Step(1.0 / 30);
    }
    void Send(InputEvent event) {
        interface.GetInput().Add(std::move(event));
        Step();
    }

    // A part of the rectangle: (0.5, 0.5) is its middle.
    glm::vec2 At(const Component& component, glm::vec2 part = {0.5f, 0.5f}) {
        const Rect& rect = component.GetRect();
        const Box box = rect.Local();
        return interface.ToPixels(rect.ToCanvas() * glm::vec2(box.x + box.width * part.x, box.y + box.height * part.y));
    }
    void Move(glm::vec2 pixel) { Send({.kind = InputEvent::Kind::PointerMove, .position = pixel}); }
    void Press(glm::vec2 pixel, PointerButton button = PointerButton::Left) {
        Send({.kind = InputEvent::Kind::PointerDown, .position = pixel, .button = button});
    }
    void Release(glm::vec2 pixel, PointerButton button = PointerButton::Left) {
        Send({.kind = InputEvent::Kind::PointerUp, .position = pixel, .button = button});
    }
    void Tap(glm::vec2 pixel, PointerButton button = PointerButton::Left) {
        Move(pixel);
        Press(pixel, button);
        Release(pixel, button);
    }
    void Tap(const Component& component, PointerButton button = PointerButton::Left) { Tap(At(component), button); }
    void Drag(glm::vec2 from, glm::vec2 to, int steps = 5) {
        Move(from);
        Press(from);
        for (int i = 1; i <= steps; ++i) Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
        Release(to);
    }

    void Hold(Key key) { Send({.kind = InputEvent::Kind::KeyDown, .key = key}); }
    void LetGo(Key key) { Send({.kind = InputEvent::Kind::KeyUp, .key = key}); }
    void PressKey(Key key, Key with = Key::None) {
        if (with != Key::None) Hold(with);
        Hold(key);
        LetGo(key);
        if (with != Key::None) LetGo(with);
    }
    void Type(std::string text) { Send({.kind = InputEvent::Kind::Text, .text = std::move(text)}); }

    // What listeners noted since the last call.
    void Note(std::string_view text) { m_notes.append(m_notes.empty() ? "" : " ").append(text); }
    std::string Notes() { return std::exchange(m_notes, {}); }

    World world;
    Interface interface{world};
    Object& canvas = interface.AddCanvas(world.Root(), "canvas");

private:
    std::string m_notes;
};

}  // namespace engine
