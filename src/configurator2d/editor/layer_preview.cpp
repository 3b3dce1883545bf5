#include "configurator2d/editor/layer_preview.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "configurator2d/editor/product_view_2d.h"
#include "engine/ui/interface.h"
#include "engine/ui/theme.h"

namespace ostrel {
namespace {
constexpr float kAir = 24;
}

void LayerPreview::OnWake() {
    if (!LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    LogoManager2D::Self()->onChanged.Add(this, [this] { MarkDrawing(); });
    LogoManager2D::Self()->onGesture.Add(this, &LayerPreview::OnGesture);
}

void LayerPreview::OnDisable() {
    UpdateTexture(nullptr, 0);
}

// The one copy that suits the size: without graphics hardware, mixing two levels of a mipmap costs twice as much.
void LayerPreview::UpdateTexture(LayerPicturePtr picture, float pixelsWide) {
    const engine::Picture* copy =
        picture ? &picture->Reduced(float(picture->Full().Width()) / std::max(pixelsWide, 1.0f)) : nullptr;
    if (copy == m_copy) return;
    m_picture = std::move(picture);
    m_copy = copy;
    m_texture = copy ? engine::MakeShared<engine::Texture>(*copy) : nullptr;
}

bool LayerPreview::WantsDrag(const engine::PointerEvent&) const {
    return LogoManager2D::Self()->GetState() == LogoManager2D::State::move;
}

engine::Box LayerPreview::Window() const {
    const engine::Box box = GetRect().Local().Grown(-kAir);
    const float aspect = LogoManager2D::Self()->Selected()->Aspect();
    const float width = std::min(box.width, box.height * aspect), height = width / aspect;
    return {box.Centre().x - width / 2, box.Centre().y - height / 2, width, height};
}

void LayerPreview::OnGesture(const Gesture& gesture) {
    LogoManager2D& editor = *LogoManager2D::Self();
    if (!IsActive() || !editor.Selected() || Window().IsEmpty()) return;
    auto& interface = engine::Interface::Of(GetWorld());
    const bool isInside = interface.GetPointer().Hit(interface.ToCanvas(gesture.position)) == &GetObject();
    const glm::vec2 movement = gesture.movement / interface.Scale() / glm::vec2(Window().width, Window().height);
    editor.DragAndZoomLogoUpdate(isInside ? movement : glm::vec2(0), gesture.zoom);
}

void LayerPreview::Draw(engine::DrawList& list, const engine::Box& box) {
    const AreaClass* area = LogoManager2D::Self()->Selected();
    const engine::BoxStyle& well = engine::Theme::Self().GetBox("well")[0];
    engine::DrawBox(list, box, well);
    if (!area) return;
    const engine::Box window = Window(), layer = BoxInWindow(area->pose, area->Aspect());
    UpdateTexture(area->logoTexModified, layer.width * window.width * engine::Interface::Of(GetWorld()).Scale());
    // The area with some of the cloth around it.
    const float air = kAir / window.width;
    const engine::Box marker = area->Marker(), around = window.Grown(kAir);
    list.Save();
    list.Clip(around, well.corner);
    list.FillBox(around, engine::Theme::Self().GetColour("fog"));
    list.DrawPicture(ProductView2D::Self()->PictureOf(area->face), around, {.part = marker.Grown(air * marker.width)});
    list.Clip(window, 0);
    list.DrawPicture(m_texture,
                     {window.Centre().x + layer.x * window.width, window.Centre().y + layer.y * window.height,
                      layer.width * window.width, layer.height * window.height});
    list.Restore();
}

}  // namespace ostrel
