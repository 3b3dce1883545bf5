#pragma once
#include <functional>

#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "refdata/colors/color_button_behaviour.h"
#include "savedata/patch/color_entries.h"

namespace ostrel {

// A colour of the picker, in a palette or among the chosen ones. A star marks those found in the vector file.
class PatchSwatch : public engine::Component {
public:
    void SetData(const CFColorScrollerData& color, bool isSuggested, std::function<void()> onPressed);
    void SelectDeselect(bool selected);

private:
    UI_PARTS(ColorButtonBehaviour, button);
    UI_PARTS(engine::Object, suggestedMark);
};

}  // namespace ostrel
