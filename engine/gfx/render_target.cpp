#include "engine/gfx/render_target.h"

#include <epoxy/gl.h>

#include "engine/core/log.h"
#include "engine/gfx/device.h"
#include "engine/gfx/read_pixels.h"

namespace engine {

RenderTarget::RenderTarget(int width, int height, RenderTargetOptions options)
    : m_width(std::max(1, width)), m_height(std::max(1, height)), m_options(options), m_colours(MakeShared<Texture>()) {
    if (const Device* device = Device::Current()) {
        m_width = std::min(m_width, device->MaxTextureSize());
        m_height = std::min(m_height, device->MaxTextureSize());
    }
    Texture& colours = *m_colours.Owner();
    colours.m_width = m_width;
    colours.m_height = m_height;
    colours.m_isDrawn = true;
    colours.m_isOpaque = options.isOpaque;
    colours.m_options = {options.wrap, Filter::Linear, options.mipLevels > 1};
}

RenderTarget::~RenderTarget() {
    DropHandles();
}

bool RenderTarget::Prepare() {
    Device* device = Device::Current();
    Texture* colours = m_colours.Get();
    if (!device || !colours) return false;
    if (m_framebuffer && m_generation == device->Generation()) return true;
    m_generation = device->Generation();
    glGenTextures(1, &colours->m_handle);
    colours->m_generation = m_generation;
    glBindTexture(GL_TEXTURE_2D, colours->m_handle);
    const int levels = std::clamp(m_options.mipLevels, 1, 1 + static_cast<int>(std::log2(std::max(m_width, m_height))));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, levels - 1);  // first: else memory is taken twice
    for (int level = 0; level < levels; ++level)
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, std::max(1, m_width >> level), std::max(1, m_height >> level), 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    colours->ApplyOptions();
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colours->m_handle, 0);
    if (m_options.depth) {
        glGenRenderbuffers(1, &m_depth);
        glBindRenderbuffer(GL_RENDERBUFFER, m_depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, m_width, m_height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, m_depth);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        LogError("No picture of " + std::to_string(m_width) + " × " + std::to_string(m_height) + " can be drawn into");
        DropHandles();
        return false;
    }
    Clear();
    return true;
}

void RenderTarget::DropHandles() {
    if (m_framebuffer && Device::Current() && Device::Current()->Generation() == m_generation) {
        glDeleteFramebuffers(1, &m_framebuffer);
        glDeleteRenderbuffers(1, &m_depth);
    }
    m_framebuffer = m_depth = 0;
}

bool RenderTarget::Use() {
    if (!Prepare()) return false;
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glViewport(0, 0, m_width, m_height);
    m_colours->MarkChanged();
    return true;
}

void RenderTarget::Clear(const Colour& colour) {
    if (!Use()) return;
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear(GL_COLOR_BUFFER_BIT | (m_options.depth ? GL_DEPTH_BUFFER_BIT : 0));
}

void RenderTarget::CopyToScreen() {
    if (!Prepare()) return;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, m_width, m_height, 0, 0, m_width, m_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

Picture RenderTarget::ReadBack() {
    return ReadBack(0, 0, m_width, m_height);
}

Picture RenderTarget::ReadBack(int x, int y, int width, int height) {
    const int right = std::min(x + width, m_width), top = std::min(y + height, m_height);
    x = std::max(0, x);
    y = std::max(0, y);
    if (right <= x || top <= y) return {};
    if (!Prepare()) return Picture(right - x, top - y);
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    Picture picture = ReadFramebuffer(x, y, right - x, top - y, true);
    glBindFramebuffer(GL_FRAMEBUFFER, before);
    return picture;
}

}  // namespace engine
