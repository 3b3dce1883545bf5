#include "engine/platform/x_connection.h"

#include <SDL.h>
#include <SDL_syswm.h>  // with all names of Xlib: the last source of its folder, so that others are compiled without

#include <cstdlib>

namespace engine {
namespace {

bool isDisplayLost = false, endsWithDisplay = false;

int OnDisplayLost(Display*) {
    isDisplayLost = true;
    if (endsWithDisplay) std::_Exit(0);
    return 0;
}

}  // namespace

void OutliveDisplay(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return;
    XSetIOErrorHandler(OnDisplayLost);
    XSetIOErrorExitHandler(
        system.info.x11.display, [](Display*, void*) {}, nullptr);
}

bool IsDisplayLost() {
    return isDisplayLost;
}

void EndWithDisplay() {
    endsWithDisplay = true;
    if (isDisplayLost) std::_Exit(0);
}

}  // namespace engine
