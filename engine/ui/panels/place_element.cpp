#include <glm/vec4.hpp>

#include "engine/ui/controls/shape.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "engine/ui/panels/panel_builder.h"
#include "engine/ui/panels/shown_by_width.h"

namespace engine {
namespace {

// Left, top, right, bottom from one number, two (sides, ends) or four.
glm::vec4 Edges(Element& element, std::string_view attribute) {
    const auto n = element.Numbers(attribute, {1, 2, 4});
    if (n.size() == 4) return {n[0], n[1], n[2], n[3]};
    if (n.size() == 2) return {n[0], n[1], n[0], n[1]};
    return glm::vec4(n.empty() ? 0 : n[0]);
}

struct Anchors {
    glm::vec2 min{0}, max{1};
};

Anchors ReadAnchors(Element& element, bool isSized) {
    static const std::initializer_list<std::string_view> words = {
        "stretch",     "top",          "bottom", "left",       "right",         "top-left",    "top-right",
        "bottom-left", "bottom-right", "centre", "top-centre", "bottom-centre", "left-centre", "right-centre"};
    static const Anchors places[] = {{{0, 0}, {1, 1}},       {{0, 1}, {1, 1}},
                                     {{0, 0}, {1, 0}},       {{0, 0}, {0, 1}},
                                     {{1, 0}, {1, 1}},       {{0, 1}, {0, 1}},
                                     {{1, 1}, {1, 1}},       {{0, 0}, {0, 0}},
                                     {{1, 0}, {1, 0}},       {{0.5f, 0.5f}, {0.5f, 0.5f}},
                                     {{0.5f, 1}, {0.5f, 1}}, {{0.5f, 0}, {0.5f, 0}},
                                     {{0, 0.5f}, {0, 0.5f}}, {{1, 0.5f}, {1, 0.5f}}};
    const std::string text = element.Text("anchors");
    if (!text.empty() && std::isdigit(static_cast<unsigned char>(text[0]))) {
        const auto n = element.Numbers("anchors", {4});  // left, bottom, right, top as parts of the parent
        return n.empty() ? Anchors{} : Anchors{{n[0], n[1]}, {n[2], n[3]}};
    }
    return places[element.Choice("anchors", words, isSized ? 5 : 0)];
}

// Where an object without a layout around it goes. One that is not told its size is as large as its content.
void PlaceByAnchors(Element& element, glm::vec2 size) {
    const Anchors anchors = ReadAnchors(element, size.x >= 0 || size.y >= 0);
    const glm::vec4 margins = Edges(element, "margins");
    Rect& rect = element.GetObject().GetRect();
    rect.SetAnchors(anchors.min, anchors.max);
    glm::vec2 pivot = (anchors.min + anchors.max) * 0.5f;
    if (const auto own = element.Numbers("pivot", {2}); !own.empty()) pivot = {own[0], own[1]};
    rect.SetPivot(pivot);
    const glm::vec2 lower{margins.x, margins.w}, upper{margins.z, margins.y};
    glm::vec2 delta, position;
    bool fits[2] = {false, false};
    for (int axis = 0; axis < 2; ++axis) {
        const float anchor = anchors.min[axis];
        if (anchor != anchors.max[axis]) {
            delta[axis] = -lower[axis] - upper[axis];
            position[axis] = lower[axis] + delta[axis] * pivot[axis];
            continue;
        }
        fits[axis] = size[axis] < 0;
        delta[axis] = std::max(size[axis], 0.0f);
        // Margins push it away from the edge that it hangs on.
        position[axis] = lower[axis] * (1 - anchor) - upper[axis] * anchor + (pivot[axis] - anchor) * delta[axis];
        if (anchor == 0.5f) position[axis] = lower[axis] - upper[axis] + (pivot[axis] - anchor) * delta[axis];
    }
    if (const auto move = element.Numbers("position", {2}); !move.empty()) position += glm::vec2(move[0], move[1]);
    rect.SetSizeDelta(delta);
    rect.SetPosition(position);
    if (!fits[0] && !fits[1]) return;
    auto* fit = element.GetObject().GetOrAdd<ContentFit>();
    fit->width = fits[0];
    fit->height = fits[1];
}

void PlaceInLayout(Element& element, glm::vec2 size, const Layout& layout) {
    const float share = element.Number("flex", -1);
    const bool isIgnored = element.Flag("ignoreLayout");
    if (isIgnored) PlaceByAnchors(element, size);
    const auto least = element.Numbers("leastSize", {2});  // the size below which it does not shrink
    if (!isIgnored && size.x < 0 && size.y < 0 && share < 0 && least.empty()) return;
    Wish wishes[2];
    for (int axis = 0; axis < 2; ++axis) {
        if (size[axis] >= 0) wishes[axis] = {size[axis], size[axis], 0};
        if (!least.empty()) wishes[axis].minimum = least[static_cast<size_t>(axis)];
    }
    if (share >= 0) {
        Wish& along = wishes[dynamic_cast<const VerticalLayout*>(&layout) ? 1 : 0];
        along.flexible = share;
        if (along.minimum < 0) along.minimum = 0;
        if (along.preferred < 0) along.preferred = 0;
    }
    auto* item = element.GetObject().GetOrAdd<LayoutItem>();
    item->isIgnored = isIgnored;
    item->Set(wishes[0], wishes[1]);
}

void AddLayout(Element& element) {
    const int kind = element.Choice("layout", {"vertical", "horizontal", "grid"}, -1);
    if (kind < 0) return;
    Object& inner = element.Inner();
    const float spacing = element.Number("spacing");
    const glm::vec4 padding = Edges(element, "padding");
    Layout* layout = nullptr;
    if (kind == 2) {
        auto* grid = inner.Add<GridLayout>();
        if (const auto cell = element.Numbers("cell", {2}); !cell.empty()) grid->SetCell({cell[0], cell[1]});
        grid->SetColumns(element.Whole("columns"));
        grid->SetRowSpacing(element.Number("rowSpacing", -1));
        grid->stretchesCells = element.Flag("stretchCells");
        layout = grid;
    } else {
        StackLayout* stack = nullptr;
        if (kind == 0)
            stack = inner.Add<VerticalLayout>();
        else
            stack = inner.Add<HorizontalLayout>();
        stack->align = static_cast<Align>(element.Choice("align", {"start", "middle", "end"}, 0));
        stack->crossAlign =
            static_cast<Align>(element.Choice("cross", {"start", "middle", "end", "stretch"}, kind == 0 ? 3 : 1));
        layout = stack;
    }
    layout->SetSpacing(spacing);
    layout->SetPadding(padding);
}

void AddGroup(Element& element) {
    if (!element.Has("opacity") && !element.Has("interactive") && !element.Has("hits") && !element.Flag("group"))
        return;
    auto* group = element.GetObject().GetOrAdd<Group>();
    group->SetOpacity(element.Number("opacity", 1));
    group->SetInteractive(element.Flag("interactive", true));
    group->SetTakesHits(element.Flag("hits", true));
}

}  // namespace

void PlaceElement(Element& element) {
    Object& object = element.GetObject();
    glm::vec2 size{element.Number("width", -1), element.Number("height", -1)};
    if (const auto both = element.Numbers("size", {2}); !both.empty()) size = {both[0], both[1]};
    const Object* parent = object.Parent();
    const auto* layout = parent ? parent->Get<Layout>() : nullptr;
    if (layout)
        PlaceInLayout(element, size, *layout);
    else
        PlaceByAnchors(element, size);
    object.GetRect().SetRotation(element.Number("rotation"));
    AddLayout(element);
    AddGroup(element);
    const int shown = element.Choice("shown", {"wide", "narrow"}, -1);
    if (shown >= 0 && object.Parent()) object.Parent()->GetOrAdd<ShownByWidth>()->Add(object, shown == 1);
    if (element.Flag("clip")) {
        auto* clip = object.GetOrAdd<ClipChildren>();
        if (const auto* ground = object.Get<Shape>()) clip->cornerRadius = ground->Style().corner;
    }
    const int fit = element.Choice("fit", {"width", "height", "both"}, -1);
    if (fit >= 0) {
        auto* content = object.GetOrAdd<ContentFit>();
        content->width = content->width || fit != 1;
        content->height = content->height || fit != 0;
    }
}

}  // namespace engine
