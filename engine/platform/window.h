#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/platform/window_events.h"

struct SDL_Window;

namespace engine {

class Device;
class Input;

struct WindowOptions {
    std::string title;
    glm::ivec2 size{1280, 800};
    bool isFullScreen = false;
};

// The program's one window, with the device that draws into it.
class Window {
public:
    static std::unique_ptr<Window> Open(const WindowOptions& options);  // null, and a line in the log, without a screen
    ~Window();
    Window(const Window&) = delete;

    // Waits for events, at most so long, and hands on all that have come.
    void ReadEvents(Input& input, double longestWaitSeconds = 0);
    void Present();  // shows what was drawn
    // The user closes the window; the program decides what comes of it.
    std::function<void()> onClose;
    // The picture was lost or has another size: everything must be drawn again.
    bool TakeNeedsDrawing() { return std::exchange(m_needsDrawing, false); }

    glm::ivec2 PixelSize() const;
    glm::ivec2 DisplaySize() const;
    float Dpi() const;  // 96 where the screen does not tell
    bool IsVisible() const;
    void Resize(glm::ivec2 size);
    void SetFullScreen(bool isFull);
    bool IsFullScreen() const;
    void ConfineCursor(bool isConfined);
    void ShowKeyboard(bool isShown);  // on devices without keys

private:
    Window() = default;
    void UpdateSize();

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    std::unique_ptr<Device> m_device;
    WindowEvents m_events;
    bool m_needsDrawing = true;
};

}  // namespace engine
