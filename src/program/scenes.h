#pragma once

namespace engine {
class Interface;
}

namespace ostrel {

// "Loader", which brings up the managers and then "Main".
void RegisterScenes(engine::Interface& interface);

}  // namespace ostrel
