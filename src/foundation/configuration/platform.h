#pragma once
#include "engine/core/records/named_enum.h"

namespace ostrel {

NAMED_ENUM(Platform, WIN_EDITOR = 0, WIN = 1, OSX = 2, ANDROID = 3, IOS = 4)

// Decides addresses, bundle folders and file-type names. The back end serves one set of content for all devices, and
// it is this one.
inline constexpr Platform kPlatform = Platform::ANDROID;

}  // namespace ostrel
