#pragma once
#include <memory>

#include "engine/gfx/flat/batches.h"
#include "engine/gfx/shader_program.h"

namespace engine {

inline bool UsesShapeVertices(FlatProgram program) {
    return program >= FlatProgram::Shape;
}

// The shaders of the flat renderer, compiled when first used.
class FlatPrograms {
public:
    ShaderProgram& Get(FlatProgram program, bool hasRoundClip);

private:
    std::unique_ptr<ShaderProgram> m_programs[static_cast<int>(FlatProgram::Count)][2];
};

}  // namespace engine
