#pragma once
#include <algorithm>
#include <cmath>
#include <glm/vec2.hpp>

namespace engine {

// An upright rectangle; y points up, (x, y) is its lower left corner.
struct Box {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    glm::vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool IsEmpty() const { return !(width > 0 && height > 0); }
    bool Contains(glm::vec2 point) const {
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
    }
    bool Overlaps(const Box& other) const {
        return x < other.Right() && other.x < Right() && y < other.Top() && other.y < Top();
    }
    // Moves every edge outwards; a negative distance shrinks.
    Box Grown(float distance) const {
        return {x - distance, y - distance, width + 2 * distance, height + 2 * distance};
    }
    Box Moved(glm::vec2 by) const { return {x + by.x, y + by.y, width, height}; }
    // What both cover; empty (width or height 0) when they do not meet.
    Box Cut(const Box& other) const {
        const float left = std::max(x, other.x), bottom = std::max(y, other.y);
        return {left, bottom, std::max(0.0f, std::min(Right(), other.Right()) - left),
                std::max(0.0f, std::min(Top(), other.Top()) - bottom)};
    }
    // The smallest box around both; an empty one counts for nothing.
    Box Joined(const Box& other) const {
        if (IsEmpty()) return other;
        if (other.IsEmpty()) return *this;
        const float left = std::min(x, other.x), bottom = std::min(y, other.y);
        return {left, bottom, std::max(Right(), other.Right()) - left, std::max(Top(), other.Top()) - bottom};
    }
    friend bool operator==(const Box&, const Box&) = default;
};

// Moves, turns, scales and skews the plane: (x, y) becomes (xx·x + yx·y + dx, xy·x + yy·y + dy).
struct Affine {
    float xx = 1;
    float xy = 0;
    float yx = 0;
    float yy = 1;
    float dx = 0;
    float dy = 0;

    static Affine Move(glm::vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
    static Affine Scale(glm::vec2 by) { return {by.x, 0, 0, by.y, 0, 0}; }
    // Counter-clockwise.
    static Affine Turn(float degrees) {
        const float angle = degrees * 0.017453292f, sine = std::sin(angle), cosine = std::cos(angle);
        return {cosine, sine, -sine, cosine, 0, 0};
    }

    glm::vec2 operator*(glm::vec2 point) const {
        return {xx * point.x + yx * point.y + dx, xy * point.x + yy * point.y + dy};
    }
    // First `inner`, then this one.
    Affine operator*(const Affine& inner) const {
        return {xx * inner.xx + yx * inner.xy, xy * inner.xx + yy * inner.xy,      xx * inner.yx + yx * inner.yy,
                xy * inner.yx + yy * inner.yy, xx * inner.dx + yx * inner.dy + dx, xy * inner.dx + yy * inner.dy + dy};
    }
    float Determinant() const { return xx * yy - xy * yx; }
    // The way back; the identity when everything was flattened.
    Affine Inverse() const {
        const float d = Determinant();
        if (d == 0) return {};
        return {yy / d, -xy / d, -yx / d, xx / d, (yx * dy - yy * dx) / d, (xy * dx - xx * dy) / d};
    }
    bool IsUpright() const { return xy == 0 && yx == 0 && xx > 0 && yy > 0; }
    // The smallest upright box around the moved one.
    Box Around(const Box& box) const;
    friend bool operator==(const Affine&, const Affine&) = default;
};

inline Box Affine::Around(const Box& box) const {
    const glm::vec2 a = *this * glm::vec2{box.x, box.y}, b = *this * glm::vec2{box.Right(), box.y};
    const glm::vec2 c = *this * glm::vec2{box.x, box.Top()}, d = *this * glm::vec2{box.Right(), box.Top()};
    const float left = std::min({a.x, b.x, c.x, d.x}), bottom = std::min({a.y, b.y, c.y, d.y});
    return {left, bottom, std::max({a.x, b.x, c.x, d.x}) - left, std::max({a.y, b.y, c.y, d.y}) - bottom};
}

}  // namespace engine
