#include "engine/platform/window_events.h"

#include <SDL_events.h>
#include <gtest/gtest.h>

#include "engine/ui/input.h"

namespace engine {
namespace {

class WindowEventsTest : public testing::Test {
protected:
    WindowEventsTest() { m_events.SetSize({800, 600}, {1600, 1200}); }

    void Send(SDL_Event event) { m_events.Translate(event, m_input); }
    void SendFinger(uint32_t type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        Send(event);
    }
    std::vector<InputEvent::Kind> Kinds() {
        std::vector<InputEvent::Kind> kinds;
        for (const InputEvent& event : m_input.Events()) kinds.push_back(event.kind);
        return kinds;
    }

    WindowEvents m_events;
    Input m_input;
};

using Kind = InputEvent::Kind;

TEST_F(WindowEventsTest, MousePositionsArePixelsFromTheLowerLeft) {
    SDL_Event event{.type = SDL_MOUSEBUTTONDOWN};
    event.button.button = SDL_BUTTON_RIGHT;
    event.button.x = 10;
    event.button.y = 599;
    Send(event);
    event.button.button = SDL_BUTTON_X1;
    Send(event);
    m_input.BeginFrame();
    EXPECT_EQ(Kinds(), std::vector{Kind::PointerDown});
    EXPECT_EQ(m_input.PointerPosition(), glm::vec2(20, 0));
    EXPECT_TRUE(m_input.WasPressed(PointerButton::Right));
}

TEST_F(WindowEventsTest, KeysGoByTheirSign) {
    const std::pair<SDL_Keycode, Key> cases[] = {
        {SDLK_z, Key::Z},
        {SDLK_7, Key::Digit7},
        {SDLK_KP_9, Key::Digit9},
        {SDLK_KP_0, Key::Digit0},
        {SDLK_F12, Key::F12},
        {SDLK_KP_ENTER, Key::Enter},
        {SDLK_LCTRL, Key::LeftControl},
        {SDLK_BACKSLASH, Key::Backslash},
        {SDLK_VOLUMEUP, Key::None},
    };
    for (auto& [code, key] : cases) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym.sym = code;
        Send(event);
        m_input.BeginFrame();
        ASSERT_EQ(m_input.Events().size(), key == Key::None ? 0u : 1u) << code;
        EXPECT_EQ(m_input.IsDown(key), key != Key::None) << code;
    }
}

TEST_F(WindowEventsTest, OnlyTheFirstFingerActsAsThePointer) {
    SendFinger(SDL_FINGERDOWN, 5, 0.5f, 0.25f);
    SendFinger(SDL_FINGERDOWN, 6, 0.1f, 0.1f);
    m_input.BeginFrame();
    EXPECT_EQ(Kinds(), (std::vector{Kind::PointerMove, Kind::PointerDown}));
    EXPECT_EQ(m_input.PointerPosition(), glm::vec2(800, 900));
    EXPECT_EQ(m_input.Touches().size(), 2u);

    SendFinger(SDL_FINGERUP, 5, 0.5f, 0.25f);
    SendFinger(SDL_FINGERMOTION, 6, 0.2f, 0.1f);
    m_input.BeginFrame();
    EXPECT_EQ(Kinds(), (std::vector{Kind::PointerMove, Kind::PointerUp, Kind::PointerLeave}));
}

// However fast the finger, each of its phases is seen for one frame.
TEST_F(WindowEventsTest, AQuickTapIsSeenToBeginAndToEnd) {
    SendFinger(SDL_FINGERDOWN, 5, 0.5f, 0.5f);
    SendFinger(SDL_FINGERMOTION, 5, 0.6f, 0.5f);
    SendFinger(SDL_FINGERUP, 5, 0.6f, 0.5f);
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        m_input.BeginFrame();
        ASSERT_EQ(m_input.Touches().size(), 1u);
        EXPECT_EQ(m_input.Touches()[0].phase, phase);
        EXPECT_NEAR(m_input.Touches()[0].position.x, 960, 0.1);
    }
    m_input.BeginFrame();
    EXPECT_TRUE(m_input.Touches().empty());
}

}  // namespace
}  // namespace engine
