#include "engine/core/rect.h"

#include "engine/core/object.h"

namespace engine {

void Rect::Changed(bool layout) {
    m_object.Touch(layout ? Object::kLayout | Object::kDrawing : Object::kDrawing);
}

void Rect::SetAnchors(glm::vec2 min, glm::vec2 max) {
    if (m_anchorMin == min && m_anchorMax == max) return;
    m_anchorMin = min;
    m_anchorMax = max;
    Changed(true);
}

void Rect::SetPivot(glm::vec2 pivot) {
    if (m_pivot == pivot) return;
    m_pivot = pivot;
    Changed(true);
}

void Rect::SetPosition(glm::vec2 position) {
    if (m_position == position) return;
    m_position = position;
    Changed(false);
}

void Rect::SetSizeDelta(glm::vec2 delta) {
    if (m_sizeDelta == delta) return;
    m_sizeDelta = delta;
    Changed(true);
}

void Rect::SetScale(glm::vec2 scale) {
    if (m_scale == scale) return;
    m_scale = scale;
    Changed(false);
}

void Rect::SetRotation(float degrees) {
    if (m_rotation == degrees) return;
    m_rotation = degrees;
    Changed(false);
}

void Rect::SetMargins(float left, float top, float right, float bottom) {
    SetSizeDelta({-left - right, -top - bottom});
    SetPosition({left + m_sizeDelta.x * m_pivot.x, bottom + m_sizeDelta.y * m_pivot.y});
}

glm::vec4 Rect::Margins() const {
    const glm::vec2 lower = m_position - m_sizeDelta * m_pivot;
    const glm::vec2 upper = -(lower + m_sizeDelta);
    return {lower.x, upper.y, upper.x, lower.y};
}

glm::vec2 Rect::ParentSize() const {
    const Object* parent = m_object.Parent();
    return parent && parent->HasRect() ? parent->GetRect().Size() : glm::vec2(0);
}

glm::vec2 Rect::Size() const {
    if (m_anchorMin == m_anchorMax) return m_sizeDelta;
    return ParentSize() * (m_anchorMax - m_anchorMin) + m_sizeDelta;
}

void Rect::SetSize(glm::vec2 size) {
    SetSizeDelta(m_anchorMin == m_anchorMax ? size : size - ParentSize() * (m_anchorMax - m_anchorMin));
}

bool Rect::TakeSizeChange() {
    return std::exchange(m_knownSize, Size()) != m_knownSize;
}

Box Rect::Local() const {
    const glm::vec2 size = Size();
    return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

Affine Rect::ToParent() const {
    const Object* parent = m_object.Parent();
    const bool hasParent = parent && parent->HasRect();
    const Box outer = hasParent ? parent->GetRect().Local() : Box{};
    const glm::vec2 anchor = m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot;
    const glm::vec2 place{outer.x + outer.width * anchor.x + m_position.x,
                          outer.y + outer.height * anchor.y + m_position.y};
    Affine result = Affine::Move(place);
    if (m_rotation != 0) result = result * Affine::Turn(m_rotation);
    return result * Affine::Scale(m_scale);
}

Affine Rect::ToCanvas() const {
    Affine result = ToParent();
    for (const Object* object = m_object.Parent(); object && object->HasRect(); object = object->Parent())
        result = object->GetRect().ToParent() * result;
    return result;
}

}  // namespace engine
