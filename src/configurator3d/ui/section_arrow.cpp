#include "configurator3d/ui/section_arrow.h"

#include "engine/core/component.h"
#include "engine/core/tween.h"

namespace ostrel {

void TurnArrow(engine::Object& arrow, bool isExpanded) {
    constexpr float kSeconds = 0.3f;
    engine::Rect& place = arrow.GetRect();
    arrow.GetWorld().GetTweens().Play(engine::Tween::To<float>([&place] { return place.Rotation(); },
                                                               [&place](float angle) { place.SetRotation(angle); },
                                                               isExpanded ? 180.0f : 0.0f, kSeconds)
                                          .Of(&arrow)
                                          .On(&place));
}

}  // namespace ostrel
