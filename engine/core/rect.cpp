#include "engine/core/rect.h"

#include "engine/core/object.h"

namespace engine {

Affine Affine::operator*(const Affine& inner) const {
    return {axisX * inner.axisX.x + axisY * inner.axisX.y, axisX * inner.axisY.x + axisY * inner.axisY.y,
            *this * inner.origin};
}

Affine Affine::Inverse() const {
    const float determinant = axisX.x * axisY.y - axisY.x * axisX.y;
    const float factor = determinant != 0 ? 1 / determinant : 0;
    Affine inverse{{axisY.y * factor, -axisX.y * factor}, {-axisY.x * factor, axisX.x * factor}, {0, 0}};
    inverse.origin = -(inverse * origin);
    return inverse;
}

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

Box Rect::Local() const {
    const glm::vec2 size = Size();
    return {-m_pivot * size, size};
}

Affine Rect::ToParent() const {
    const Object* parent = m_object.Parent();
    const bool hasParent = parent && parent->HasRect();
    const Box outer = hasParent ? parent->GetRect().Local() : Box{};
    const glm::vec2 anchor = m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot;
    const float angle = glm::radians(m_rotation);
    const glm::vec2 direction = m_rotation == 0 ? glm::vec2(1, 0) : glm::vec2(std::cos(angle), std::sin(angle));
    return {direction * m_scale.x, glm::vec2(-direction.y, direction.x) * m_scale.y,
            outer.min + outer.size * anchor + m_position};
}

Affine Rect::ToCanvas() const {
    Affine result = ToParent();
    for (const Object* object = m_object.Parent(); object && object->HasRect(); object = object->Parent())
        result = object->GetRect().ToParent() * result;
    return result;
}

}  // namespace engine
