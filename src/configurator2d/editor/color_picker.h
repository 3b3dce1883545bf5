#pragma once
#include "configurator2d/artwork/touches.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The logo under an eraser, large. A touch picks a colour; the farther it goes sideways, the more is erased.
// It is shown while the editor has an eraser.
class ColorPicker : public engine::Component {
public:
    void OkClicked();
    void CancelClicked();
    void ResetClicked();

    void OnWake() override;
    void OnEnable() override { Refresh(); }
    void OnDisable() override;

private:
    void Refresh();
    void OnGesture(const Gesture& gesture);

    UI_PARTS(engine::Image, logoPickerPicture);
    UI_PARTS(UI_Text, eraserTitle, eraserHint);
    UI_PARTS(UI_Button, eraserOk, eraserCancel, eraserReset);
    float pickerToleranceMUL = 1;  // for a drag across the whole screen
    UI_FIELDS(pickerToleranceMUL)
    float m_startX = 0;
    bool m_isErasing = false;  // the touch began on this panel
};

}  // namespace ostrel
