#pragma once

namespace engine {

class World;

// Several worlds can share one process: World::Current() is then the one that was made or stepped last, or this one.
void MakeCurrent(World& world);

}  // namespace engine
