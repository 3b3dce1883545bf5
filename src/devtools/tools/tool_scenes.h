#pragma once

namespace engine {
class Interface;
}

namespace ostrel {

// The scenes of ostrel-tools. The list of them takes the place of "Main", so start-up, managers and content are the
// application's.
void RegisterToolScenes(engine::Interface& interface);

}  // namespace ostrel
