#pragma once
#include "engine/gfx/stage/mesh.h"

namespace engine {

// A mesh on the device. Made at the first draw, and again after a change of device.
struct Mesh::Buffers {
    Buffers();
    ~Buffers();
    Buffers(const Buffers&) = delete;

    unsigned generation = 0;
    unsigned layout = 0;
    unsigned vertices = 0;
    unsigned indices[2] = {};  // the lighter shape second
};

}  // namespace engine
