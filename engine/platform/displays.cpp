#include "engine/platform/displays.h"

#include <SDL.h>

#include "engine/core/log.h"
#include "engine/gfx/render_target.h"
#include "engine/ui/interface.h"

namespace engine {
namespace {

// Only the program's own window takes the pointer. With several windows SDL no longer reports the closing of one as
// the wish to quit.
int FilterForMainWindow(void* mainWindow, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_CLOSE) event->type = SDL_QUIT;
    const bool isOfMouse = event->type >= SDL_MOUSEMOTION && event->type <= SDL_MOUSEWHEEL;
    return !isOfMouse || SDL_GetWindowFromID(event->motion.windowID) == mainWindow;
}

}  // namespace

DesktopDisplays::~DesktopDisplays() {
    for (const auto& [display, window] : m_windows) SDL_DestroyWindow(window);
}

int DesktopDisplays::Count() const {
    return std::max(SDL_GetNumVideoDisplays(), 0);
}

glm::ivec2 DesktopDisplays::NativeSize(int display) const {
    SDL_DisplayMode mode{};
    SDL_GetDesktopDisplayMode(display, &mode);
    return {mode.w, mode.h};
}

bool DesktopDisplays::IsActive(int display) const {
    return display == 0 || std::ranges::count(m_windows, display, &std::pair<int, SDL_Window*>::first) > 0;
}

void DesktopDisplays::Activate(int display) {
    if (IsActive(display)) return;
    const int place = static_cast<int>(SDL_WINDOWPOS_CENTERED_DISPLAY(display));
    const glm::ivec2 size = NativeSize(display);
    SDL_Window* window =
        SDL_CreateWindow("", place, place, size.x, size.y, SDL_WINDOW_OPENGL | SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (!window) return LogError(std::string("The display cannot be used: ") + SDL_GetError());
    m_windows.emplace_back(display, window);
    SDL_SetEventFilter(FilterForMainWindow, SDL_GL_GetCurrentWindow());
}

void DesktopDisplays::Present(Interface& interface) {
    for (const auto& [display, window] : m_windows) {
        SDL_Window* own = SDL_GL_GetCurrentWindow();
        const SDL_GLContext context = SDL_GL_GetCurrentContext();
        if (SDL_GL_MakeCurrent(window, context) != 0) continue;
        glm::ivec2 size{1};
        SDL_GL_GetDrawableSize(window, &size.x, &size.y);
        RenderTarget picture(size.x, size.y);
        picture.Clear(kBlack);
        interface.DrawDisplay(display, picture);
        picture.CopyToScreen();
        SDL_GL_SwapWindow(window);
        SDL_GL_MakeCurrent(own, context);
    }
}

}  // namespace engine
