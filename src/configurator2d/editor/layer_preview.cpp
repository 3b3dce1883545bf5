#include "configurator2d/editor/layer_preview.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "configurator2d/editor/product_view_2d.h"
#include "engine/ui/interface.h"
#include "engine/ui/theme.h"

namespace ostrel {

void LayerPreview::OnWake() {
    if (!LogoManager2D::Self()) return SetEnabled(false);  // its file is shown alone
    LogoManager2D::Self()->onChanged.Add(this, [this] { MarkDrawing(); });
    LogoManager2D::Self()->onGesture.Add(this, &LayerPreview::OnGesture);
}

void LayerPreview::OnDisable() {
    m_picture = nullptr;
    m_texture = nullptr;
}

bool LayerPreview::WantsDrag(const engine::PointerEvent&) const {
    return LogoManager2D::Self()->GetState() == LogoManager2D::State::move;
}

engine::Box LayerPreview::Window() const {
    const engine::Box box = GetRect().Local();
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
    if (std::exchange(m_picture, area->logoTexModified) != area->logoTexModified)
        m_texture =
            m_picture ? engine::MakeShared<engine::Texture>(m_picture->Full(), engine::TextureOptions{.mipmaps = true})
                      : nullptr;
    const engine::Box window = Window(), layer = BoxInWindow(area->pose, area->Aspect());
    list.Save();
    list.Clip(window, well.corner);
    list.FillBox(window, engine::Theme::Self().GetColour("fog"));
    list.DrawPicture(ProductView2D::Self()->PictureOf(area->face), window, {.part = area->Marker()});
    list.DrawPicture(m_texture,
                     {window.Centre().x + layer.x * window.width, window.Centre().y + layer.y * window.height,
                      layer.width * window.width, layer.height * window.height});
    list.Restore();
}

}  // namespace ostrel
