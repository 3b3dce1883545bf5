#pragma once
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The arrows beside a product and the names of its neighbours: of the 3D configurator, or of the 2D one while that is
// at work.
class SwipeNextProduct : public engine::Component {
public:
    // Without both names there are no arrows.
    void CompileSwipeButtons(const std::string& nextProductName, const std::string& previousProductName);
    void OnLeftButtonPressed() { Move(false); }
    void OnRightButtonPressed() { Move(true); }

    void OnWake() override;

private:
    void Move(bool next);
    // Beside the arrows on wide screens, below them on narrow ones.
    std::vector<engine::Ref<UI_Button>> previousButton, nextButton;
    std::vector<engine::Ref<UI_Text>> leftButtonProductText, rightButtonProductText;
    UI_FIELDS(previousButton, nextButton, leftButtonProductText, rightButtonProductText)
};

}  // namespace ostrel
