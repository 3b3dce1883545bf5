#include "configurator2d/editor/color_picker.h"

#include "central/manager/gameplay_manager.h"
#include "configurator2d/editor/legacy_logo_editor.h"
#include "configurator2d/editor/logo_manager_2d.h"
#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"

namespace ostrel {

namespace {

// In a 3D design it serves the old editor, where there is one.
ILegacyLogoEditor* LegacyEditor() {
    const auto* central = GameplayManager::Self();
    return central && central->CurrentAppmode == Enums::AppMode::CUSTOM ? ILegacyLogoEditor::Find() : nullptr;
}

template <class Use>
auto WithEditor(Use use) {
    return LegacyEditor() ? use(*LegacyEditor()) : use(*LogoManager2D::Self());
}

Eraser* OpenEraser() {
    return WithEditor([](auto& editor) { return editor.GetEraser(); });
}

}  // namespace

void ColorPicker::OnWake() {
    if (!LegacyEditor() && !LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    eraserOk->onClick.Add(this, &ColorPicker::OkClicked);
    eraserCancel->onClick.Add(this, &ColorPicker::CancelClicked);
    eraserReset->onClick.Add(this, &ColorPicker::ResetClicked);
    WithEditor([this](auto& editor) {
        editor.onChanged.Add(this, &ColorPicker::Refresh);
        editor.onGesture.Add(this, &ColorPicker::OnGesture);
    });
}

void ColorPicker::OnDisable() {
    if (logoPickerPicture) logoPickerPicture->SetTexture(nullptr);  // at the program's end its parts go first
}

void ColorPicker::OkClicked() {
    WithEditor([](auto& editor) { editor.ColorPickerOkClicked(); });
}

void ColorPicker::CancelClicked() {
    LegacyEditor() ? LegacyEditor()->ColorPickerForceQuit() : LogoManager2D::Self()->ColorPickerCancelClicked();
}

void ColorPicker::ResetClicked() {
    WithEditor([](auto& editor) { editor.ColorPickerResetClicked(); });
}

void ColorPicker::Refresh() {
    if (!IsActive() || !OpenEraser()) return;
    const engine::Picture& picture = OpenEraser()->Result();
    const bool isMagic =
        WithEditor([](auto& editor) { return editor.GetState(); }) == LogoManagerStateEnum::magic_eraser;
    eraserTitle->SetText(isMagic ? TextOf("CONFIGURATOR2D_MAGIC_ERASER") : TextOf("CONFIGURATOR2D_COLOR_ERASER"));
    eraserHint->SetText(isMagic ? TextOf("CONFIGURATOR2D_MAGIC_ERASER_HINT")
                                : TextOf("CONFIGURATOR2D_COLOR_ERASER_HINT"));
    logoPickerPicture->GetObject().Parent()->GetOrAdd<engine::AspectFit>()->ratio =
        AspectOf({picture.Width(), picture.Height()});
    logoPickerPicture->SetTexture(engine::MakeShared<engine::Texture>(picture));
}

void ColorPicker::OnGesture(const Gesture& gesture) {
    Eraser* eraser = OpenEraser();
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
