#pragma once
#include "engine/core/geometry.h"
#include "engine/gfx/texture.h"

namespace engine {

struct RenderTargetOptions {
    bool depth = false;
    int mipLevels = 1;  // whoever draws fills the smaller ones, too
    Wrap wrap = Wrap::Clamp;
    bool isOpaque = false;  // a promise that every pixel gets covered: showing it is cheaper then
};

// A picture that is drawn by the device: 8 bits a channel, multiplied by its opacity, origin at the lower left.
// Without a device it can be made and read back, and stays transparent.
class RenderTarget {
public:
    RenderTarget(int width, int height, RenderTargetOptions options = {});
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;
    RenderTarget& operator=(const RenderTarget&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }

    // Makes it the target of the next draws, over its whole size. False without a device.
    bool Use();
    void Clear(const Colour& colour = kTransparent);

    // Into the window's own framebuffer, pixel by pixel.
    void CopyToScreen();

    // With straight alpha; opaque pixels exactly as drawn.
    Picture ReadBack();
    Picture ReadBack(int x, int y, int width, int height);

    // Lives on, with its last content, when the target is gone.
    const Shared<Texture>& Colours() const { return m_colours; }

private:
    bool Prepare();
    void DropHandles();
    int m_width;
    int m_height;
    RenderTargetOptions m_options;
    Shared<Texture> m_colours;
    unsigned m_framebuffer = 0;
    unsigned m_depth = 0;
    unsigned m_generation = 0;
};

}  // namespace engine
