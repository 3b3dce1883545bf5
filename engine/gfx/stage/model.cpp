#include "engine/gfx/stage/model.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

const ModelNode* Model::Find(std::string_view name) const {
    for (const ModelNode& node : nodes)
        if (node.name == name) return &node;
    return nullptr;
}

glm::mat4 Model::PlaceOf(const ModelNode& node) const {
    const glm::mat4 own = glm::translate(glm::mat4(1), node.position) * glm::mat4_cast(node.rotation) *
                          glm::scale(glm::mat4(1), node.scale);
    return node.parent < 0 ? own : PlaceOf(nodes[static_cast<size_t>(node.parent)]) * own;
}

Bounds Model::GetBounds() const {
    Bounds bounds;
    for (const ModelNode& node : nodes)
        if (node.mesh) bounds.Add(node.mesh->GetBounds().Moved(PlaceOf(node)));
    return bounds;
}

}  // namespace engine
