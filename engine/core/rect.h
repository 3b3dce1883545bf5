#pragma once
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/core/geometry.h"

namespace engine {

class Object;

// Where a 2D object lies in its parent. Anchors are fractions of the parent; the rest is in canvas units.
class Rect {
public:
    explicit Rect(Object& object) : m_object(object) {}

    void SetAnchors(glm::vec2 min, glm::vec2 max);
    glm::vec2 Pivot() const { return m_pivot; }
    void SetPivot(glm::vec2 pivot);
    // Of the pivot, relative to the anchors.
    glm::vec2 Position() const { return m_position; }
    void SetPosition(glm::vec2 position);
    // The size beyond the anchored span: the size itself when the anchors are one point.
    void SetSizeDelta(glm::vec2 delta);
    // Distance of each edge from its anchor, inwards.
    void SetMargins(float left, float top, float right, float bottom);
    glm::vec4 Margins() const;  // left, top, right, bottom
    glm::vec2 Scale() const { return m_scale; }
    void SetScale(glm::vec2 scale);
    float Rotation() const { return m_rotation; }  // degrees, counter-clockwise
    void SetRotation(float degrees);

    glm::vec2 Size() const;
    void SetSize(glm::vec2 size);  // keeps the anchors
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // The rectangle in its own coordinates, whose origin is the pivot.
    Box Local() const;
    // From own coordinates into the parent's, and into those of the canvas (origin at its lower left).
    Affine ToParent() const;
    Affine ToCanvas() const;
    glm::vec2 FromCanvas(glm::vec2 point) const { return ToCanvas().Inverse() * point; }
    bool ContainsCanvasPoint(glm::vec2 point) const { return Local().Contains(FromCanvas(point)); }
    // Whether the size differs from that of the last call: layout tells the components then.
    bool TakeSizeChange();

private:
    void Changed(bool layout);
    glm::vec2 ParentSize() const;
    Object& m_object;
    glm::vec2 m_anchorMin{0.5f}, m_anchorMax{0.5f}, m_pivot{0.5f};
    glm::vec2 m_position{0}, m_sizeDelta{100};
    glm::vec2 m_scale{1};
    float m_rotation = 0;
    glm::vec2 m_knownSize{-1};
};

}  // namespace engine
