#pragma once
#include <algorithm>

#include "engine/ui/controls/shape.h"

namespace engine {

// A small mark that leans forward, as the brand's does.
class SlantedShape : public Shape {
public:
    using Shape::Shape;
    void Draw(DrawList& list, const Box& box) override {
        constexpr float kSlant = 0.2126f;  // 12 degrees
        constexpr float kCorner = 2;
        BoxStyle style = Style();
        style.ground = style.ground * m_colour;
        style.corner = std::min(style.corner, kCorner);
        list.Save();
        list.Move(box.Centre());
        list.Transform({1, 0, kSlant, 1, 0, 0});
        DrawBox(list, {-box.width / 2, -box.height / 2, box.width, box.height}, style);
        list.Restore();
    }
};

}  // namespace engine
