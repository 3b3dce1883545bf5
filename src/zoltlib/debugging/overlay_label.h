#pragma once
#include "engine/ui/controls/label.h"

namespace ostrel {

// A canvas of its own below an object, with a line of text on a dark ground.
struct OverlayLabel {
    engine::Ref<engine::Object> canvas;
    engine::Ref<engine::Label> label;

    static OverlayLabel Build(engine::Object& owner, int order, glm::vec2 anchor, glm::vec2 size, float darkness);
};

}  // namespace ostrel
