#pragma once
#include "central/manager/gameplay_manager.h"

namespace ostrel {

// What is being worked on: the central manager tells all who ask.
inline Enums::AppMode GetAppMode() {
    const auto* central = GameplayManager::Self();
    return central ? central->CurrentAppmode : Enums::AppMode::NONE;
}
inline void SetAppMode(Enums::AppMode mode) {
    if (auto* central = GameplayManager::Self()) central->CurrentAppmode = mode;
}

}  // namespace ostrel
