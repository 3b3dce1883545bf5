#include "engine/gfx/flat/painter.h"

namespace engine {
namespace {

// Below this size one careful quad is cheaper than many simple ones.
constexpr float kSmallArea = 12'000;

Box OnWholePixels(const Box& box) {
    const float left = std::round(box.x), bottom = std::round(box.y);
    return {left, bottom, std::round(box.Right()) - left, std::round(box.Top()) - bottom};
}

float Greatest(const Corners& corners) {
    return std::max({corners.lowerLeft, corners.lowerRight, corners.upperRight, corners.upperLeft});
}

bool AreEqual(const Corners& corners) {
    return corners.lowerLeft == corners.lowerRight && corners.lowerLeft == corners.upperRight &&
           corners.lowerLeft == corners.upperLeft;
}

}  // namespace

FlatPainter::FlatPainter(const DrawList& list, Batches& batches, GlyphAtlas& atlas, int width, int height,
                         const DrawArea& area)
    : m_list(list),
      m_batches(batches),
      m_atlas(atlas),
      m_area(area),
      m_visible{0, 0, static_cast<float>(width), static_cast<float>(height)} {
    if (!area.dirty.IsEmpty()) m_visible = m_visible.Cut(ToPixels(area.dirty));
    m_batches.Start(width, height);
}

void FlatPainter::Paint() {
    for (const DrawList::Entry& entry : m_list.m_order) {
        if (!m_area.dirty.IsEmpty() && !entry.seen.Grown(2).Overlaps(m_area.dirty)) continue;
        UseState(entry.state);
        if (m_clip.IsEmpty()) continue;
        switch (entry.kind) {
            case DrawList::Kind::Box:
                PaintBox(m_list.m_boxes[entry.index]);
                break;
            case DrawList::Kind::Shadow:
                PaintShadow(m_list.m_shadows[entry.index]);
                break;
            case DrawList::Kind::Picture:
                PaintPicture(m_list.m_pictures[entry.index]);
                break;
            case DrawList::Kind::Text:
                PaintText(m_list.m_texts[entry.index]);
                break;
            case DrawList::Kind::Icon:
                PaintIcon(m_list.m_icons[entry.index]);
                break;
            case DrawList::Kind::Arc:
                PaintArc(m_list.m_arcs[entry.index]);
                break;
            case DrawList::Kind::Polygon:
                PaintPolygon(m_list.m_polygons[entry.index]);
                break;
        }
    }
}

// Edges fall on whole pixels, so that everything upright is sharp and neighbours meet without a gap.
Box FlatPainter::ToPixels(const Box& box) const {
    return OnWholePixels({box.x * m_area.scale + m_area.offset.x, box.y * m_area.scale + m_area.offset.y,
                          box.width * m_area.scale, box.height * m_area.scale});
}

void FlatPainter::UseState(unsigned index) {
    if (index == m_state) return;
    m_state = index;
    const DrawList::State& state = m_list.m_states[index];
    m_toPixels = Affine::Move(m_area.offset) * Affine::Scale({m_area.scale, m_area.scale}) * state.transform;
    m_clip = ToPixels(state.clip).Cut(m_visible);
    m_scale = std::sqrt(std::abs(m_toPixels.Determinant()));
    m_opacity = state.opacity;
    m_roundClip = state.roundClip;
    m_isUpright = m_toPixels.IsUpright();
    m_isSteady = m_isUpright && std::abs(m_toPixels.xx / m_area.scale - 1) < 1e-3f &&
                 std::abs(m_toPixels.yy / m_area.scale - 1) < 1e-3f;
}

FlatPainter::RoundClip FlatPainter::RoundClipInPixels(int index) const {
    const DrawList::RoundClip& clip = m_list.m_roundClips[index];
    const Box box = ToPixels(clip.box);
    const float scale = m_area.scale;
    return {box.Centre(),
            {box.width / 2, box.height / 2},
            {clip.corners.lowerLeft * scale, clip.corners.lowerRight * scale, clip.corners.upperRight * scale,
             clip.corners.upperLeft * scale}};
}

FlatPainter::Frame FlatPainter::FrameOf(const Box& box) const {
    Frame frame;
    if (m_isUpright) {
        Box pixels = OnWholePixels({m_toPixels.xx * box.x + m_toPixels.dx, m_toPixels.yy * box.y + m_toPixels.dy,
                                    m_toPixels.xx * box.width, m_toPixels.yy * box.height});
        // A hairline never vanishes.
        pixels.width = std::max(1.0f, pixels.width);
        pixels.height = std::max(1.0f, pixels.height);
        frame.middle = pixels.Centre();
        frame.half = {pixels.width / 2, pixels.height / 2};
        return frame;
    }
    const float across = std::max(1e-6f, std::hypot(m_toPixels.xx, m_toPixels.xy));
    const float upwards = std::max(1e-6f, std::hypot(m_toPixels.yx, m_toPixels.yy));
    frame.middle = m_toPixels * box.Centre();
    frame.right = {m_toPixels.xx / across, m_toPixels.xy / across};
    frame.up = {m_toPixels.yx / upwards, m_toPixels.yy / upwards};
    frame.half = {box.width / 2 * across, box.height / 2 * upwards};
    return frame;
}

Corners FlatPainter::CornersInPixels(const Corners& corners, const Frame& frame) const {
    const float most = std::min(frame.half.x, frame.half.y);
    const auto cut = [&](float radius) { return std::clamp(radius * m_scale, 0.0f, most); };
    return {cut(corners.lowerLeft), cut(corners.lowerRight), cut(corners.upperRight), cut(corners.upperLeft)};
}

bool FlatPainter::TouchesRoundCorner(const Box& around) const {
    const RoundClip clip = RoundClipInPixels(m_roundClip);
    const float radius = Greatest(clip.corners);
    const Box tall{clip.middle.x - clip.half.x + radius, clip.middle.y - clip.half.y, 2 * (clip.half.x - radius),
                   2 * clip.half.y};
    const Box wide{clip.middle.x - clip.half.x, clip.middle.y - clip.half.y + radius, 2 * clip.half.x,
                   2 * (clip.half.y - radius)};
    return around.Cut(tall) != around && around.Cut(wide) != around;
}

BatchKey FlatPainter::KeyFor(FlatProgram program, bool isBlended, unsigned texture, const Box& around,
                             bool isCut) const {
    BatchKey key{program, isBlended, -1, texture};
    if (!isCut && around.Cut(m_clip) != around) key.scissor = m_clip;
    if (m_roundClip >= 0 && TouchesRoundCorner(around)) {
        key.roundClip = m_roundClip;
        key.isBlended = true;
    }
    return key;
}

void FlatPainter::AddQuad(const Frame& frame, Box part, const Ink& paint) {
    Box around;
    if (m_isUpright) {
        part = part.Cut(m_clip.Moved(-frame.middle));
        if (part.IsEmpty()) return;
        around = part.Moved(frame.middle);
    } else {
        if (part.IsEmpty()) return;
        around =
            Affine{frame.right.x, frame.right.y, frame.up.x, frame.up.y, frame.middle.x, frame.middle.y}.Around(part);
        if (!around.Overlaps(m_clip)) return;
    }
    const BatchKey key = KeyFor(paint.program, paint.isBlended, paint.texture, around, m_isUpright);
    Batches::Batch& batch = m_batches.Take(key, around.Cut(m_clip));
    const Pixel first = ToPixel(paint.first), second = ToPixel(paint.second);
    const glm::vec2 places[] = {
        {part.x, part.y}, {part.Right(), part.y}, {part.Right(), part.Top()}, {part.x, part.Top()}};
    const bool isShape = paint.program >= FlatProgram::Shape;
    for (const glm::vec2 local : places) {
        const glm::vec2 position = frame.Place(local), texture = paint.origin + local * paint.step;
        if (isShape)
            batch.shapes.push_back({position, texture, local, frame.half, paint.form, first, second});
        else
            batch.plain.push_back({position, texture, first});
    }
}

template <class OnEdge, class OnInside>
void FlatPainter::Split(const Frame& frame, const Corners& corners, float edge, OnEdge onEdge,
                        OnInside onInside) const {
    const auto size = [edge](float a, float b) { return std::ceil(std::max({a, b, edge})); };
    const Box whole = frame.Whole();
    const float left = size(corners.lowerLeft, corners.upperLeft), right = size(corners.lowerRight, corners.upperRight);
    const float below = size(corners.lowerLeft, corners.lowerRight),
                above = size(corners.upperLeft, corners.upperRight);
    const float rim = std::ceil(edge), wide = whole.width - left - right, high = whole.height - below - above;
    const float x = whole.x + left, y = whole.y + below, endX = x + wide, endY = y + high;
    if (left > 0 && below > 0) onEdge(Box{whole.x, whole.y, left, below}, corners.lowerLeft);
    if (right > 0 && below > 0) onEdge(Box{endX, whole.y, right, below}, corners.lowerRight);
    if (right > 0 && above > 0) onEdge(Box{endX, endY, right, above}, corners.upperRight);
    if (left > 0 && above > 0) onEdge(Box{whole.x, endY, left, above}, corners.upperLeft);
    if (rim > 0) {
        onEdge(Box{x, whole.y, wide, rim}, 0);
        onEdge(Box{x, whole.Top() - rim, wide, rim}, 0);
        onEdge(Box{whole.x, y, rim, high}, 0);
        onEdge(Box{whole.Right() - rim, y, rim, high}, 0);
    }
    onInside(Box{x, whole.y + rim, wide, whole.height - 2 * rim});
    onInside(Box{whole.x + rim, y, left - rim, high});
    onInside(Box{endX, y, right - rim, high});
}

void FlatPainter::PaintBox(const DrawList::BoxEntry& entry) {
    const Frame frame = FrameOf(entry.box);
    const Corners corners = CornersInPixels(entry.look.corners, frame);
    const BoxLook& look = entry.look;
    const float width = look.outline.a > 0 ? look.outlineWidth * m_scale : 0;
    const Colour outline = look.outline.Faded(m_opacity);
    if (look.fill.kind == Fill::Kind::Plain)
        return PaintPlainBox(frame, corners, look.fill.first.Faded(m_opacity), outline, width);
    PaintGradient(frame, corners, look.fill);
    if (width > 0) PaintPlainBox(frame, corners, look.outline.WithAlpha(0), outline, width);
}

void FlatPainter::PaintPlainBox(const Frame& frame, const Corners& corners, const Colour& fill, const Colour& outline,
                                float width) {
    Ink paint;
    paint.first = fill;
    paint.second = width > 0 ? outline : fill;
    const float outlineWidth = width > 0 ? std::max(1.0f, width) : 0;
    const auto addShape = [&](const Box& part, float radius) {
        paint.program = FlatProgram::Shape;
        paint.isBlended = true;
        paint.form = {radius, 1, outlineWidth};
        AddQuad(frame, part, paint);
    };
    const float area = 4 * frame.half.x * frame.half.y;
    if (!m_isUpright) {
        if (AreEqual(corners)) return addShape(frame.Whole(1), corners.lowerLeft);
        const Box whole = frame.Whole(1);
        addShape({whole.x, whole.y, -whole.x, -whole.y}, corners.lowerLeft);
        addShape({0, whole.y, -whole.x, -whole.y}, corners.lowerRight);
        addShape({0, 0, -whole.x, -whole.y}, corners.upperRight);
        addShape({whole.x, 0, -whole.x, -whole.y}, corners.upperLeft);
        return;
    }
    if (area < kSmallArea && AreEqual(corners)) return addShape(frame.Whole(), corners.lowerLeft);
    Split(frame, corners, outlineWidth, addShape, [&](const Box& part) {
        if (fill.a <= 0) return;
        paint.program = FlatProgram::Solid;
        paint.isBlended = fill.a < 1;
        AddQuad(frame, part, paint);
    });
}

void FlatPainter::PaintGradient(const Frame& frame, const Corners& corners, const Fill& fill) {
    Ink paint;
    paint.first = fill.first.Faded(m_opacity);
    paint.second = fill.second.Faded(m_opacity);
    const bool isRadial = fill.kind == Fill::Kind::Radial;
    if (isRadial) {
        const glm::vec2 middle = (fill.middle * 2.0f - 1.0f) * frame.half;
        const float reach = std::hypot(std::abs(middle.x) + frame.half.x, std::abs(middle.y) + frame.half.y);
        paint.origin = -middle / reach;
        paint.step = glm::vec2(1 / reach);
    } else {
        paint.origin = {0, 0.5f};
        paint.step = {0, -0.5f / frame.half.y};
    }
    const bool isOpaque = paint.first.a >= 1 && paint.second.a >= 1;
    const auto add = [&](const Box& part, float radius) {
        paint.program = FlatProgram::RoundGradient;
        paint.isBlended = true;
        paint.form = {radius, 1, isRadial ? 1 : 0};
        AddQuad(frame, part, paint);
    };
    if (!m_isUpright) return add(frame.Whole(1), Greatest(corners));
    Split(frame, corners, 0, add, [&](const Box& part) {
        paint.program = FlatProgram::Gradient;
        paint.isBlended = !isOpaque;
        paint.form = {0, 1, isRadial ? 1 : 0};
        AddQuad(frame, part, paint);
    });
}

void FlatPainter::PaintShadow(const DrawList::ShadowEntry& entry) {
    const Frame box = FrameOf(entry.box);
    Frame frame = box;
    frame.middle -= frame.up * std::round(entry.look.down * m_scale);
    const float blur = std::max(0.5f, entry.look.blur * m_scale),
                corner = Greatest(CornersInPixels(entry.corners, box));
    Ink paint;
    paint.program = FlatProgram::Shadow;
    paint.first = entry.look.colour.Faded(m_opacity);
    // Blurring rounds corners off, too.
    paint.form = {std::min(std::hypot(corner, blur), std::min(frame.half.x, frame.half.y)), 0.5f / blur, 0};
    const Box whole = frame.Whole(std::ceil(blur));
    const float inset = std::ceil(corner * 0.3f);
    const Box hole = box.Whole(-inset).Moved(box.middle - frame.middle).Cut(whole);
    if (!m_isUpright || hole.IsEmpty()) return AddQuad(frame, whole, paint);
    AddQuad(frame, {whole.x, whole.y, whole.width, hole.y - whole.y}, paint);
    AddQuad(frame, {whole.x, hole.Top(), whole.width, whole.Top() - hole.Top()}, paint);
    AddQuad(frame, {whole.x, hole.y, hole.x - whole.x, hole.height}, paint);
    AddQuad(frame, {hole.Right(), hole.y, whole.Right() - hole.Right(), hole.height}, paint);
}

void FlatPainter::PaintPicture(const DrawList::PictureEntry& entry) {
    const unsigned texture = entry.texture ? entry.texture->Handle() : 0;
    if (!texture) return;
    const PictureLook& look = entry.look;
    const Frame frame = FrameOf(entry.box);
    const Corners corners = CornersInPixels(look.corners, frame);
    Ink paint;
    paint.program = FlatProgram::Picture;
    paint.texture = texture;
    paint.first = look.tint.Faded(m_opacity);
    paint.step = {look.part.width / 2 / frame.half.x, look.part.height / 2 / frame.half.y};
    paint.origin = look.part.Centre();
    const bool isOpaque = entry.texture->IsOpaque() && paint.first.a >= 1;
    // In its own size nothing has to be mixed from neighbours: much cheaper without graphics hardware.
    const glm::vec2 texels{static_cast<float>(entry.texture->Width()), static_cast<float>(entry.texture->Height())};
    const glm::vec2 corner = glm::vec2(look.part.x, look.part.y) * texels;
    const bool isExact = m_isUpright && look.part.width * texels.x == 2 * frame.half.x &&
                         look.part.height * texels.y == 2 * frame.half.y && std::floor(corner.x) == corner.x &&
                         std::floor(corner.y) == corner.y && look.part.Cut({0, 0, 1, 1}) == look.part;
    Box shown = frame.Whole();
    if (look.sweep == PictureLook::Sweep::Horizontal) shown.width *= std::clamp(look.amount, 0.0f, 1.0f);
    if (look.sweep == PictureLook::Sweep::Radial && look.amount < 1)
        return PaintRadialPicture(frame, paint, std::max(0.0f, look.amount));
    const auto addRound = [&](const Box& part, float radius) {
        paint.program = FlatProgram::RoundPicture;
        paint.isBlended = true;
        paint.form = {radius, 1, std::clamp(look.grey, 0.0f, 1.0f)};
        AddQuad(frame, part.Cut(shown), paint);
    };
    if (!m_isUpright || look.grey > 0) {
        shown = shown.Grown(m_isUpright ? 0 : 1);
        return addRound(frame.Whole(m_isUpright ? 0 : 1), Greatest(corners));
    }
    Split(frame, corners, 0, addRound, [&](const Box& part) {
        Ink inside = paint;
        inside.program = isExact ? FlatProgram::ExactPicture : FlatProgram::Picture;
        inside.isBlended = !isOpaque;
        if (isExact) {
            inside.origin *= texels;
            inside.step = {1, 1};
        }
        AddQuad(frame, part.Cut(shown), inside);
    });
}

// A fan around the middle, clockwise from the top.
void FlatPainter::PaintRadialPicture(const Frame& frame, const Ink& paint, float amount) {
    const auto edge = [&](float turn) {
        const float angle = turn * 6.2831853f;
        const glm::vec2 way{std::sin(angle), std::cos(angle)};
        return way * std::min(frame.half.x / std::max(1e-6f, std::abs(way.x)),
                              frame.half.y / std::max(1e-6f, std::abs(way.y)));
    };
    const float corner = std::atan2(frame.half.x, frame.half.y) / 6.2831853f;
    const float stops[] = {0, corner, 0.5f - corner, 0.5f, 0.5f + corner, 1 - corner, 1};
    const Box around =
        Affine{frame.right.x, frame.right.y, frame.up.x, frame.up.y, frame.middle.x, frame.middle.y}.Around(
            frame.Whole());
    Batches::Batch& batch =
        m_batches.Take(KeyFor(paint.program, true, paint.texture, around, false), around.Cut(m_clip));
    const Pixel colour = ToPixel(paint.first);
    for (size_t i = 0; i + 1 < std::size(stops) && stops[i] < amount; ++i)
        for (const glm::vec2 local : {glm::vec2{}, edge(std::min(stops[i + 1], amount)), edge(stops[i]), glm::vec2{}})
            batch.plain.push_back({frame.Place(local), paint.origin + local * paint.step, colour});
}

void FlatPainter::PaintArc(const DrawList::ArcEntry& entry) {
    const float radius = entry.radius * m_scale, half = entry.width * m_scale / 2;
    const float start = entry.sweep < 0 ? entry.start + entry.sweep : entry.start, sweep = std::abs(entry.sweep);
    // The shader wants the arc's middle at the top.
    const float turn = -(start + sweep / 2) * 0.017453292f;
    Frame frame;
    frame.middle = m_toPixels * entry.centre;
    const glm::vec2 right{m_toPixels.xx / m_scale, m_toPixels.xy / m_scale},
        up{m_toPixels.yx / m_scale, m_toPixels.yy / m_scale};
    frame.right = right * std::cos(turn) + up * std::sin(turn);
    frame.up = up * std::cos(turn) - right * std::sin(turn);
    frame.half = {radius, half};
    const float end = sweep / 2 * 0.017453292f;
    Ink paint;
    paint.program = FlatProgram::Arc;
    paint.first = entry.colour.Faded(m_opacity);
    const bool isRing = sweep >= 360;
    // With round ends and no direction nothing is cut off.
    paint.form = isRing ? glm::vec3(0, 0, 1) : glm::vec3(std::sin(end), std::cos(end), entry.roundEnds ? 1 : 0);
    const float reach = radius + half + 1;
    const bool wasUpright = std::exchange(m_isUpright, false);
    AddQuad(frame, {-reach, -reach, 2 * reach, 2 * reach}, paint);
    m_isUpright = wasUpright;
}

}  // namespace engine
