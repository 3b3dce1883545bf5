#pragma once
#include "engine/gfx/stage/material.h"
#include "engine/gfx/stage/mesh.h"

namespace engine {

Shared<Mesh> BoxMesh(glm::vec3 size = glm::vec3(1), glm::vec3 centre = glm::vec3(0));
// `height` is with both caps: a ball when it is no more than twice the radius.
Shared<Mesh> CapsuleMesh(float radius, float height, int axis = 1, glm::vec3 centre = glm::vec3(0));

Shared<Material> LitMaterial(const Colour& colour);
Shared<Material> UnlitMaterial(const Colour& colour);  // may be translucent

}  // namespace engine
