#pragma once
#include "engine/core/ref.h"
#include "engine/gfx/picture.h"

namespace engine {

enum class Wrap { Clamp, Repeat };
enum class Filter { Linear, Nearest };

struct TextureOptions {
    Wrap wrap = Wrap::Clamp;
    Filter filter = Filter::Linear;
    bool mipmaps = false;
    // Masks and normal maps: four independent channels. Pictures are multiplied by their opacity for drawing.
    bool isData = false;
    // Off for pictures that are only shown: saves the copy in memory, and reading them back costs some precision where
    // they are translucent.
    bool keepPixels = true;
};

// A picture that can be drawn. It lives as pixels in memory until something draws it, so everything but drawing works
// without a device. Owners share the object; new content goes into the same one.
class Texture : public Asset {
public:
    Texture() = default;
    explicit Texture(Picture picture, TextureOptions options = {});
    ~Texture() override;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    const TextureOptions& Options() const { return m_options; }
    void SetOptions(const TextureOptions& options);

    // Unchanged bytes of what was set; the picture of a render target is read back.
    const Picture& Pixels();
    void SetPixels(Picture picture);
    // Changes pixels in place; upload follows with the next draw.
    Picture& EditPixels();

    bool IsOpaque() const { return m_isOpaque; }
    // Grows with every change of content: compare it to know whether something must be drawn again.
    unsigned Version() const { return m_version; }
    void MarkChanged() { ++m_version; }

    // The OpenGL name, uploaded if need be; 0 without a device or content.
    unsigned Handle();
    void Bind(int unit);

private:
    friend class RenderTarget;
    void OnRelease() override;
    void DropHandle();
    void Upload();
    void ApplyOptions() const;

    Picture m_pixels;
    TextureOptions m_options;
    int m_width = 0;
    int m_height = 0;
    unsigned m_version = 1;
    unsigned m_handle = 0;
    unsigned m_generation = 0;  // of the device that made the handle
    bool m_needsUpload = false;
    bool m_isOpaque = false;
    bool m_isDrawn = false;  // content comes from a render target
};

}  // namespace engine
