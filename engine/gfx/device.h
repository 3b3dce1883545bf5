#pragma once
#include <memory>
#include <string_view>

namespace engine {

class DrawListRenderer;

// The OpenGL context that everything is drawn with (ES 3.0 or 3.3 core). One at a time, on the main thread.
//
// Nobody relies on state that others left behind: whoever draws sets program, framebuffer, viewport, blending, depth
// and scissor itself, and leaves no vertex array bound.
class Device {
public:
    // Without a window, through EGL: tests, the driver, exports. Null, and a line in the log, when there is no EGL.
    static std::unique_ptr<Device> CreateOffscreen();
    // On the context that a window has just made current; the window destroys the device before its context.
    static std::unique_ptr<Device> CreateOnCurrentContext();
    // The living device, or null: textures then stay pixels in memory, and drawing does nothing.
    static Device* Current();

    ~Device();
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    int MaxTextureSize() const { return m_maxTextureSize; }
    bool IsSoftware() const { return m_isSoftware; }
    std::string_view Name() const { return m_name; }
    // Changes with every device: OpenGL names made by an earlier one are void.
    unsigned Generation() const { return m_generation; }

    DrawListRenderer& Flat();

private:
    Device();
    struct Egl;
    std::unique_ptr<Egl> m_egl;
    std::unique_ptr<DrawListRenderer> m_flat;
    std::string_view m_name;
    int m_maxTextureSize = 0;
    unsigned m_generation = 0;
    bool m_isSoftware = false;
};

}  // namespace engine
