#pragma once
#include <functional>
#include <string>

#include "engine/core/fields.h"
#include "refdata/colors/color_button_behaviour.h"

namespace ostrel {

// The swatch that stands for several things: their colour, or an icon while they differ.
class CustomConfiguratorUI_GroupColorButtonBehaviour : public engine::Component {
public:
    void Compile(const std::string& colorID, bool differentColors, std::function<void()> onClick);
    void SetSelected(bool selected);

private:
    UI_PARTS(ColorButtonBehaviour, colorImage);
    UI_PARTS(engine::Object, emptyIcon);
};

}  // namespace ostrel
