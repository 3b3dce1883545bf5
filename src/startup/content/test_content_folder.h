#pragma once
#include <cstdlib>

#include "engine/core/files/files.h"

namespace ostrel {

// The pack that tools/content has made last.
inline std::string ContentFolder() {
    const char* given = std::getenv("OSTREL_CONTENT");
    std::string folder = given ? given : engine::ReadFileOrEmpty("build/content");
    while (folder.ends_with('\n')) folder.pop_back();
    return folder;
}

}  // namespace ostrel
