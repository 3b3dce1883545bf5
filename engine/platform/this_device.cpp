#include "engine/platform/this_device.h"

#include <SDL_locale.h>
#include <SDL_stdinc.h>
#include <unistd.h>

namespace engine {

std::string DeviceName() {
    char name[256] = {};
    return gethostname(name, sizeof name - 1) == 0 && *name ? name : "Linux";
}

std::string DeviceLanguage() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    std::string language = locales && locales->language && *locales->language ? locales->language : "en";
    SDL_free(locales);
    // Programs run without any setting say "C".
    return language == "C" || language == "POSIX" ? "en" : language;
}

}  // namespace engine
