#include "engine/ui/controls/image.h"

#include "engine/ui/theme.h"

namespace engine {

void Image::SetTexture(Shared<Texture> texture) {
    if (m_texture.Owner() == texture.Owner()) return;
    m_texture = std::move(texture);
    MarkLayout();
}

void Image::SetKeepsAspect(bool keeps) {
    m_keepsAspect = keeps;
    MarkDrawing();
}

void Image::SetFills(bool fills) {
    m_fills = fills;
    MarkDrawing();
}

void Image::SetCorner(float radius) {
    m_look.corners = radius;
    MarkDrawing();
}

void Image::SetGrey(float amount) {
    m_look.grey = amount;
    MarkDrawing();
}

void Image::SetFillAmount(float amount, Sweep sweep) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (m_look.amount == amount && m_look.sweep == sweep) return;
    m_look.amount = amount;
    m_look.sweep = sweep;
    MarkDrawing();
}

Wish Image::WidthWish() const {
    return {0, m_texture ? static_cast<float>(m_texture->Width()) : 0};
}

Wish Image::HeightWish(float width) const {
    if (!m_texture || m_texture->Width() == 0) return {0, 0};
    const float own = static_cast<float>(m_texture->Height());
    return {0, m_keepsAspect ? own * width / static_cast<float>(m_texture->Width()) : own};
}

void Image::Draw(DrawList& list, const Box& box) {
    if (!m_texture || m_texture->Width() == 0 || m_texture->Height() == 0) return;
    PictureLook look = m_look;
    look.tint = m_colour;
    Box drawn = box;
    if (m_keepsAspect) {
        const float width = static_cast<float>(m_texture->Width()) * look.part.width;
        const float height = static_cast<float>(m_texture->Height()) * look.part.height;
        const float ratio = width / height;
        if (m_fills) {  // shows the middle of the picture
            const float boxRatio = box.width / box.height;
            const glm::vec2 shown = boxRatio > ratio ? glm::vec2{1, ratio / boxRatio} : glm::vec2{boxRatio / ratio, 1};
            look.part = {look.part.x + look.part.width * (1 - shown.x) / 2,
                         look.part.y + look.part.height * (1 - shown.y) / 2, look.part.width * shown.x,
                         look.part.height * shown.y};
        } else {
            drawn.width = std::min(box.width, box.height * ratio);
            drawn.height = drawn.width / ratio;
            drawn.x += (box.width - drawn.width) / 2;
            drawn.y += (box.height - drawn.height) / 2;
        }
    }
    list.DrawPicture(m_texture, drawn, look);
}

void RawImage::OnLateFrame() {
    const unsigned version = m_texture ? m_texture->Version() : 0;
    if (std::exchange(m_shownVersion, version) != version) MarkDrawing();
}

Icon::Icon(std::string_view name, float size) : m_name(name), m_code(Theme::Self().GetIcon(name)), m_size(size) {
    m_colour = Theme::Self().GetColour("ink");
    takesHits = false;
}

void Icon::SetName(std::string_view name) {
    if (m_name == name) return;
    m_name = name;
    m_code = Theme::Self().GetIcon(name);
    MarkDrawing();
}

void Icon::SetSize(float size) {
    if (m_size == size) return;
    m_size = size;
    MarkLayout();
}

void Icon::Draw(DrawList& list, const Box& box) {
    if (m_code) list.DrawIcon(m_code, box.Centre(), m_size, m_colour);
}

}  // namespace engine
