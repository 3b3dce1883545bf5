#include "engine/gfx/draw_list.h"

#include "engine/gfx/device.h"
#include "engine/gfx/draw_list_renderer.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/text/text_layout.h"

namespace engine {

Fill Fill::Vertical(const Colour& top, const Colour& bottom) {
    Fill fill(top);
    fill.second = bottom;
    fill.kind = Kind::Vertical;
    return fill;
}

Fill Fill::Radial(const Colour& inner, const Colour& outer, glm::vec2 middle) {
    Fill fill(inner);
    fill.second = outer;
    fill.middle = middle;
    fill.kind = Kind::Radial;
    return fill;
}

void DrawList::Clear() {
    m_states.assign(1, State{});
    m_current = 0;
    m_saved.clear();
    m_order.clear();
    m_roundClips.clear();
    m_boxes.clear();
    m_shadows.clear();
    m_pictures.clear();
    m_texts.clear();
    m_icons.clear();
    m_arcs.clear();
    m_polygons.clear();
    m_points.clear();
}

void DrawList::Save() {
    m_saved.push_back(m_current);
}

void DrawList::Restore() {
    if (m_saved.empty()) return;
    m_current = m_saved.back();
    m_saved.pop_back();
}

// Entries point at their state, so a change makes a new one unless nothing uses the current one yet.
DrawList::State& DrawList::Change() {
    const bool isFresh = m_current + 1 == m_states.size() && (m_order.empty() || m_order.back().state != m_current) &&
                         (m_saved.empty() || m_saved.back() != m_current);
    if (!isFresh) {
        m_states.push_back(m_states[m_current]);
        m_current = static_cast<unsigned>(m_states.size() - 1);
    }
    return m_states[m_current];
}

void DrawList::Transform(const Affine& inner) {
    State& state = Change();
    state.transform = state.transform * inner;
}

void DrawList::Fade(float opacity) {
    if (opacity != 1) Change().opacity *= std::clamp(opacity, 0.0f, 1.0f);
}

void DrawList::Clip(const Box& box, const Corners& corners) {
    State& state = Change();
    const Box clip = state.transform.Around(box);
    state.clip = state.clip.Cut(clip);
    if (corners.lowerLeft + corners.lowerRight + corners.upperRight + corners.upperLeft <= 0) return;
    const float scale = std::sqrt(std::abs(state.transform.Determinant()));
    state.roundClip = static_cast<int>(m_roundClips.size());
    m_roundClips.push_back({clip,
                            {corners.lowerLeft * scale, corners.lowerRight * scale, corners.upperRight * scale,
                             corners.upperLeft * scale}});
}

bool DrawList::IsHidden(const Box& box) const {
    const State& state = m_states[m_current];
    return state.opacity <= 0 || state.clip.IsEmpty() || !state.transform.Around(box).Overlaps(state.clip);
}

template <class T>
void DrawList::Add(Kind kind, std::vector<T>& entries, T&& entry) {
    m_order.push_back({kind, m_current, static_cast<unsigned>(entries.size())});
    entries.push_back(std::forward<T>(entry));
}

void DrawList::FillBox(const Box& box, const BoxLook& look) {
    const bool isSeen =
        look.fill.first.a > 0 || look.fill.second.a > 0 || (look.outlineWidth > 0 && look.outline.a > 0);
    if (isSeen && !box.IsEmpty() && !IsHidden(box)) Add(Kind::Box, m_boxes, {box, look});
}

void DrawList::FillBox(const Box& box, const Colour& colour, const Corners& corners) {
    FillBox(box, BoxLook{colour, corners});
}

void DrawList::Shadow(const Box& box, const Corners& corners, const ShadowLook& look) {
    if (look.colour.a <= 0 || box.IsEmpty() || IsHidden(box.Moved({0, -look.down}).Grown(look.blur))) return;
    Add(Kind::Shadow, m_shadows, {box, corners, look});
}

void DrawList::DrawPicture(const Shared<Texture>& texture, const Box& box, const PictureLook& look) {
    if (!texture || texture->Width() == 0 || look.tint.a <= 0 || box.IsEmpty() || IsHidden(box)) return;
    if (look.sweep != PictureLook::Sweep::None && look.amount <= 0) return;
    Add(Kind::Picture, m_pictures, {texture, box, look});
}

void DrawList::DrawText(const std::shared_ptr<const TextLayout>& text, glm::vec2 from, const Colour& tint) {
    if (!text || text->Glyphs().empty() || tint.a <= 0) return;
    // Slanted and overhanging letters reach out of their box.
    if (IsHidden(Box{from.x, from.y, text->Size().x, text->Size().y}.Grown(text->FontSize() / 2))) return;
    Add(Kind::Text, m_texts, {text, from, tint});
}

void DrawList::DrawIcon(char32_t code, glm::vec2 centre, float size, const Colour& colour) {
    if (colour.a <= 0 || IsHidden({centre.x - size / 2, centre.y - size / 2, size, size})) return;
    Add(Kind::Icon, m_icons, {code, centre, size, colour});
}

void DrawList::Line(glm::vec2 from, glm::vec2 to, float width, const Colour& colour) {
    const glm::vec2 along = to - from;
    const float length = std::hypot(along.x, along.y);
    if (length <= 0) return;
    const glm::vec2 side{-along.y / length * width / 2, along.x / length * width / 2};
    const glm::vec2 points[] = {from + side, from - side, to - side, to + side};
    Polygon(points, colour);
}

void DrawList::Arc(glm::vec2 centre, float radius, float width, float start, float sweep, const Colour& colour,
                   bool roundEnds) {
    const float reach = radius + width / 2;
    if (colour.a <= 0 || sweep == 0 || width <= 0 ||
        IsHidden({centre.x - reach, centre.y - reach, 2 * reach, 2 * reach}))
        return;
    Add(Kind::Arc, m_arcs, {centre, radius, width, start, std::clamp(sweep, -360.0f, 360.0f), colour, roundEnds});
}

void DrawList::Polygon(std::span<const glm::vec2> points, const Colour& colour) {
    if (points.size() < 3 || colour.a <= 0) return;
    Box around{points[0].x, points[0].y, 0, 0};
    for (const glm::vec2 point : points) {
        const float right = std::max(around.Right(), point.x), top = std::max(around.Top(), point.y);
        around.x = std::min(around.x, point.x);
        around.y = std::min(around.y, point.y);
        around.width = right - around.x;
        around.height = top - around.y;
    }
    if (IsHidden(around.Grown(1))) return;
    const auto first = static_cast<unsigned>(m_points.size());
    m_points.insert(m_points.end(), points.begin(), points.end());
    Add(Kind::Polygon, m_polygons, {first, static_cast<unsigned>(points.size()), colour});
}

void Render(const DrawList& list, RenderTarget& target, const DrawArea& area) {
    if (target.Use()) Device::Current()->Flat().Draw(list, target.Width(), target.Height(), area);
}

void RenderToScreen(const DrawList& list, int width, int height, const DrawArea& area) {
    Device* device = Device::Current();
    if (!device) return;
    device->UseScreen(width, height);
    device->Flat().Draw(list, width, height, area);
}

}  // namespace engine
