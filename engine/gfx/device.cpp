#include "engine/gfx/device.h"

#include <epoxy/egl.h>
#include <epoxy/gl.h>

#include "engine/core/log.h"
#include "engine/gfx/draw_list_renderer.h"

namespace engine {
namespace {

Device* s_current = nullptr;
unsigned s_generations = 0;

}  // namespace

struct Device::Egl {
    EGLDisplay display = EGL_NO_DISPLAY;
    EGLContext context = EGL_NO_CONTEXT;

    // The display belongs to the process: other contexts may still use it.
    ~Egl() {
        if (context == EGL_NO_CONTEXT) return;
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display, context);
    }

    bool Open() {
        if (!epoxy_has_egl() || !epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) return false;
        display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return false;
        return Make(EGL_OPENGL_API, EGL_OPENGL_BIT, 3, 3) || Make(EGL_OPENGL_ES_API, EGL_OPENGL_ES3_BIT, 3, 0);
    }

    bool Make(EGLenum api, EGLint kind, EGLint major, EGLint minor) {
        const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, kind, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, major, EGL_CONTEXT_MINOR_VERSION, minor, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        if (!eglBindAPI(api) || !eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return false;
        context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
        return context != EGL_NO_CONTEXT && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context);
    }
};

std::unique_ptr<Device> Device::CreateOffscreen() {
    auto egl = std::make_unique<Egl>();
    if (!egl->Open()) {
        LogError("There is no OpenGL without a window here: nothing can be drawn");
        return nullptr;
    }
    std::unique_ptr<Device> device(new Device);
    device->m_egl = std::move(egl);
    return device;
}

std::unique_ptr<Device> Device::CreateOnCurrentContext() {
    return std::unique_ptr<Device>(new Device);
}

Device* Device::Current() {
    return s_current;
}

Device::Device() : m_generation(++s_generations) {
    s_current = this;
    m_name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    m_isSoftware = m_name.find("llvmpipe") != m_name.npos || m_name.find("softpipe") != m_name.npos;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &m_maxTextureSize);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

Device::~Device() {
    m_flat.reset();
    if (s_current == this) s_current = nullptr;
}

DrawListRenderer& Device::Flat() {
    if (!m_flat) m_flat = std::make_unique<DrawListRenderer>();
    return *m_flat;
}

}  // namespace engine
