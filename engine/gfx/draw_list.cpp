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

// Empty when none of it can be seen.
Box DrawList::Seen(const Box& box) const {
    const State& state = m_states[m_current];
    return state.opacity > 0 ? state.transform.Around(box).Cut(state.clip) : Box();
}

template <class T>
void DrawList::Add(Kind kind, const Box& seen, std::vector<T>& entries, T&& entry) {
    if (seen.IsEmpty()) return;
    m_order.push_back({kind, m_current, static_cast<unsigned>(entries.size()), seen});
    entries.push_back(std::forward<T>(entry));
}

void DrawList::FillBox(const Box& box, const BoxLook& look) {
    const bool isFilled = look.fill.first.a > 0 || look.fill.second.a > 0;
    if ((isFilled || (look.outlineWidth > 0 && look.outline.a > 0)) && !box.IsEmpty())
        Add(Kind::Box, Seen(box), m_boxes, {box, look});
}

void DrawList::FillBox(const Box& box, const Colour& colour, const Corners& corners) {
    FillBox(box, BoxLook{colour, corners});
}

void DrawList::Shadow(const Box& box, const Corners& corners, const ShadowLook& look) {
    if (look.colour.a <= 0 || box.IsEmpty()) return;
    Add(Kind::Shadow, Seen(box.Moved({0, -look.down}).Grown(look.blur)), m_shadows, {box, corners, look});
}

void DrawList::DrawPicture(const Shared<Texture>& texture, const Box& box, const PictureLook& look) {
    if (!texture || texture->Width() == 0 || look.tint.a <= 0 || box.IsEmpty()) return;
    if (look.sweep != PictureLook::Sweep::None && look.amount <= 0) return;
    Add(Kind::Picture, Seen(box), m_pictures, {texture, 0, box, look});
}

void DrawList::DrawText(const std::shared_ptr<const TextLayout>& text, glm::vec2 from, const Colour& tint) {
    if (!text || text->Glyphs().empty() || tint.a <= 0) return;
    // Slanted and overhanging letters reach out of their box.
    const Box around = Box{from.x, from.y, std::max(text->Size().x, text->TextWidth()), text->Size().y};
    Add(Kind::Text, Seen(around.Grown(text->FontSize() / 2)), m_texts, {text, from, tint});
}

void DrawList::DrawIcon(char32_t code, glm::vec2 centre, float size, const Colour& colour) {
    if (colour.a <= 0) return;
    Add(Kind::Icon, Seen({centre.x - size / 2, centre.y - size / 2, size, size}), m_icons,
        {code, centre, size, colour});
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
    if (colour.a <= 0 || sweep == 0 || width <= 0) return;
    const float reach = radius + width / 2;
    Add(Kind::Arc, Seen({centre.x - reach, centre.y - reach, 2 * reach, 2 * reach}), m_arcs,
        {centre, radius, width, start, std::clamp(sweep, -360.0f, 360.0f), colour, roundEnds});
}

void DrawList::Polygon(std::span<const glm::vec2> points, const Colour& colour) {
    if (points.size() < 3 || colour.a <= 0) return;
    glm::vec2 low = points[0], high = points[0];
    for (const glm::vec2 point : points) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    const Box seen = Seen(Box{low.x, low.y, high.x - low.x, high.y - low.y}.Grown(1));
    if (seen.IsEmpty()) return;
    const auto first = static_cast<unsigned>(m_points.size());
    m_points.insert(m_points.end(), points.begin(), points.end());
    Add(Kind::Polygon, seen, m_polygons, {first, static_cast<unsigned>(points.size()), colour});
}

bool DrawList::IsAlike(const Entry& mine, const DrawList& other, const Entry& theirs) const {
    const State &a = m_states[mine.state], &b = other.m_states[theirs.state];
    if (mine.kind != theirs.kind || a.transform != b.transform || a.opacity != b.opacity || a.clip != b.clip)
        return false;
    if ((a.roundClip < 0) != (b.roundClip < 0)) return false;
    if (a.roundClip >= 0 && m_roundClips[a.roundClip] != other.m_roundClips[b.roundClip]) return false;
    const auto equal = [&](const auto& my, const auto& their) { return my[mine.index] == their[theirs.index]; };
    switch (mine.kind) {
        case Kind::Box:
            return equal(m_boxes, other.m_boxes);
        case Kind::Shadow:
            return equal(m_shadows, other.m_shadows);
        case Kind::Picture: {
            const PictureEntry &my = m_pictures[mine.index], &their = other.m_pictures[theirs.index];
            return my.texture == their.texture && my.box == their.box && my.look == their.look &&
                   (their.version == 0 || (my.texture && my.texture->Version() == their.version));
        }
        case Kind::Text:
            return equal(m_texts, other.m_texts);
        case Kind::Icon:
            return equal(m_icons, other.m_icons);
        case Kind::Arc:
            return equal(m_arcs, other.m_arcs);
        case Kind::Polygon:
            break;
    }
    const PolygonEntry &my = m_polygons[mine.index], &their = other.m_polygons[theirs.index];
    return my.colour == their.colour &&
           std::equal(m_points.begin() + my.first, m_points.begin() + my.first + my.count,
                      other.m_points.begin() + their.first, other.m_points.begin() + their.first + their.count);
}

DrawList DrawList::Remembered() const {
    DrawList list = *this;
    for (PictureEntry& picture : list.m_pictures) picture.version = picture.texture ? picture.texture->Version() : 0;
    return list;
}

Box DrawList::DifferenceTo(const DrawList& before) const {
    Box difference;
    const size_t mine = m_order.size(), theirs = before.m_order.size();
    size_t first = 0, last = 0;
    // With something new or gone in the middle, what follows is compared from the end.
    if (mine != theirs) {
        const size_t both = std::min(mine, theirs);
        while (first < both && IsAlike(m_order[first], before, before.m_order[first])) ++first;
        while (first + last < both && IsAlike(m_order[mine - 1 - last], before, before.m_order[theirs - 1 - last]))
            ++last;
        for (size_t i = first; i + last < mine; ++i) difference = difference.Joined(m_order[i].seen);
        for (size_t i = first; i + last < theirs; ++i) difference = difference.Joined(before.m_order[i].seen);
    } else {
        for (size_t i = 0; i < mine; ++i)
            if (!IsAlike(m_order[i], before, before.m_order[i]))
                difference = difference.Joined(m_order[i].seen).Joined(before.m_order[i].seen);
    }
    // Edges are rounded to whole pixels or fade over one.
    return difference.IsEmpty() ? difference : difference.Grown(2);
}

void Render(const DrawList& list, RenderTarget& target, const DrawArea& area) {
    if (target.Use()) Device::Current()->Flat().Draw(list, target.Width(), target.Height(), area);
}

}  // namespace engine
