#include "engine/gfx/read_pixels.h"

#include <epoxy/gl.h>

namespace engine {

Picture ReadFramebuffer(int x, int y, int width, int height, bool isPicture) {
    Picture picture(width, height);
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels().data());
    if (!isPicture) return picture;
    for (Pixel& pixel : picture.Pixels()) {
        if (pixel.a == 255) continue;
        if (pixel.a == 0) {
            pixel = {};
            continue;
        }
        const auto divide = [alpha = pixel.a](uint8_t value) {
            return static_cast<uint8_t>(std::min(255, (value * 255 + alpha / 2) / alpha));
        };
        pixel = {divide(pixel.r), divide(pixel.g), divide(pixel.b), pixel.a};
    }
    return picture;
}

Picture ReadTexture(unsigned handle, int width, int height, bool isPicture) {
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    unsigned framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    Picture picture = ReadFramebuffer(0, 0, width, height, isPicture);
    // Channels that are the same everywhere are not stored.
    glBindTexture(GL_TEXTURE_2D, handle);
    for (const auto& [setting, channel] :
         {std::pair(GL_TEXTURE_SWIZZLE_B, &Pixel::b), std::pair(GL_TEXTURE_SWIZZLE_A, &Pixel::a)}) {
        GLint from = 0;
        glGetTexParameteriv(GL_TEXTURE_2D, setting, &from);
        if (from != GL_ZERO && from != GL_ONE) continue;
        for (Pixel& pixel : picture.Pixels()) pixel.*channel = from == GL_ONE ? 255 : 0;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, before);
    glDeleteFramebuffers(1, &framebuffer);
    return picture;
}

}  // namespace engine
