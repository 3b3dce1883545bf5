#pragma once
#include <glm/vec2.hpp>

namespace engine {

// What the application may ask of the window that shows it.
class DesktopWindow {
public:
    virtual ~DesktopWindow() = default;
    virtual glm::ivec2 DisplaySize() const = 0;
    virtual glm::ivec2 Size() const = 0;
    virtual void Resize(glm::ivec2 size) = 0;  // leaves full screen
    virtual bool IsFullScreen() const = 0;
    virtual void FillScreen(glm::ivec2 resolution) = 0;
    virtual void ShowBorders(bool areShown) = 0;  // title bar and the edges that resize it
    virtual void ConfineCursor(bool isConfined) = 0;
};

// For tests and the driver: only remembers what was asked.
class RecordingWindow : public DesktopWindow {
public:
    glm::ivec2 size{1280, 800}, display{1920, 1080};
    bool isFullScreen = false, hasBorders = true, isCursorConfined = false;

    glm::ivec2 DisplaySize() const override { return display; }
    glm::ivec2 Size() const override { return size; }
    void Resize(glm::ivec2 wanted) override {
        size = wanted;
        isFullScreen = false;
    }
    bool IsFullScreen() const override { return isFullScreen; }
    void FillScreen(glm::ivec2 resolution) override {
        size = resolution;
        isFullScreen = true;
    }
    void ShowBorders(bool areShown) override { hasBorders = areShown; }
    void ConfineCursor(bool isConfined) override { isCursorConfined = isConfined; }
};

}  // namespace engine
