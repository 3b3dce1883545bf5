#include "configurator2d/editor/color_picker.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"

namespace ostrel {

void ColorPicker::OnWake() {
    if (!LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    eraserOk->onClick.Add(this, &ColorPicker::OkClicked);
    eraserCancel->onClick.Add(this, &ColorPicker::CancelClicked);
    eraserReset->onClick.Add(this, &ColorPicker::ResetClicked);
    LogoManager2D::Self()->onChanged.Add(this, &ColorPicker::Refresh);
    LogoManager2D::Self()->onGesture.Add(this, &ColorPicker::OnGesture);
}

void ColorPicker::OkClicked() {
    LogoManager2D::Self()->ColorPickerOkClicked();
}

void ColorPicker::CancelClicked() {
    LogoManager2D::Self()->ColorPickerCancelClicked();
}

void ColorPicker::ResetClicked() {
    LogoManager2D::Self()->ColorPickerResetClicked();
}

void ColorPicker::Refresh() {
    const LogoManager2D& editor = *LogoManager2D::Self();
    if (!IsActive() || !editor.GetEraser()) return;
    const bool isMagic = editor.GetState() == LogoManager2D::State::magic_eraser;
    eraserTitle->SetText(isMagic ? TextOf("CONFIGURATOR2D_MAGIC_ERASER") : TextOf("CONFIGURATOR2D_COLOR_ERASER"));
    eraserHint->SetText(isMagic ? TextOf("CONFIGURATOR2D_MAGIC_ERASER_HINT")
                                : TextOf("CONFIGURATOR2D_COLOR_ERASER_HINT"));
    logoPickerPicture->GetObject().Parent()->GetOrAdd<engine::AspectFit>()->ratio =
        editor.Selected()->logoTexModified->Aspect();
    logoPickerPicture->SetTexture(engine::MakeShared<engine::Texture>(editor.GetEraser()->Result()));
}

void ColorPicker::OnGesture(const Gesture& gesture) {
    Eraser* eraser = LogoManager2D::Self()->GetEraser();
    if (!IsActive() || !eraser) return;
    auto& interface = engine::Interface::Of(GetWorld());
    const glm::vec2 onCanvas = interface.ToCanvas(gesture.position);
    const engine::Box box = logoPickerPicture->GetRect().Local();
    const glm::vec2 point = (logoPickerPicture->GetRect().FromCanvas(onCanvas) - glm::vec2(box.x, box.y)) /
                            glm::vec2(box.width, box.height);
    if (gesture.firstTouch) {
        // Not through a dialog.
        const engine::Object* hit = interface.GetPointer().Hit(onCanvas);
        m_isErasing = hit && hit->IsBelow(GetObject());
        if (m_isErasing) eraser->BeginTouch(point);
        if (m_isErasing && Eraser::IsInside(point)) m_startX = gesture.position.x;
    } else if (m_isErasing && Eraser::IsInside(point)) {
        const float way = std::abs(gesture.position.x - m_startX) / float(interface.Screen().x);
        if (eraser->SetTolerance(pickerToleranceMUL * way)) Refresh();
    }
}

}  // namespace ostrel
