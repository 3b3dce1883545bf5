#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/gfx/draw_list.h"

namespace engine {

// What a window shows, kept from frame to frame, so that only the changed part is drawn: a blinking caret or a turning
// ring costs next to nothing, even without graphics hardware.
class ScreenPicture {
public:
    explicit ScreenPicture(const Colour& ground = kWhite);
    ~ScreenPicture();

    // Lists lie back to front. False when nothing had to be drawn.
    bool Update(std::span<const DrawList* const> lists, int width, int height, float scale, glm::vec2 offset = {});
    // Copies it into the window, whose own picture is lost with every swap of its buffers.
    void Show();
    RenderTarget* Target() { return m_target.get(); }

private:
    std::unique_ptr<RenderTarget> m_target;
    std::vector<DrawList> m_shown;
    Colour m_ground;
    float m_scale = 0;
    glm::vec2 m_offset{};
    unsigned m_generation = 0;
};

}  // namespace engine
