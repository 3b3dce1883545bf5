#pragma once
#include "engine/ui/interface.h"

namespace ostrel {

// With these keys down, a tap on a save shows its folder.
inline bool WantsFolder(engine::World& world) {
    const engine::Input& input = engine::Interface::Of(world).GetInput();
    return input.IsDown(engine::Key::LeftControl) && input.IsDown(engine::Key::LeftAlt);
}

}  // namespace ostrel
