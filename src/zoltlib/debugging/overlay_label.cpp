/*
 * Builds a small overlay in code: a canvas below the owner, a dark box at the anchor and a label
 * that fills the box. The caller gets references to the canvas and the label, to show, hide or
 * write to them.
 */
#include "zoltlib/debugging/overlay_label.h"

#include "engine/ui/controls/shape.h"
#include "engine/ui/interface.h"

namespace ostrel {
namespace {

void FillParent(engine::Object& object) {
    object.AddRect().SetAnchors({0, 0}, {1, 1});
    object.GetRect().SetMargins(0, 0, 0, 0);
}

}  // namespace

OverlayLabel OverlayLabel::Build(engine::Object& owner, int order, glm::vec2 anchor, glm::vec2 size, float darkness) {
    engine::Object& canvas =
        engine::Interface::Of(owner.GetWorld()).AddCanvas(owner, "_zoltTimeScaleManagerCanvas", order);
    if (owner.HasRect()) FillParent(canvas);

    engine::Object& ground = *canvas.AddChild("bkg");
    // Both anchors and the pivot are the same point, so the size delta is the box's full size, and
    // an anchor of {1, 1} puts the box's own {1, 1} corner on the canvas's.
    ground.AddRect().SetAnchors(anchor, anchor);
    ground.GetRect().SetPivot(anchor);
    ground.GetRect().SetSizeDelta(size);
    auto& shape = *ground.Add<engine::Shape>();
    shape.SetColour(engine::kBlack.WithAlpha(darkness));

    engine::Object& text = *ground.AddChild("Text_speed");
    FillParent(text);
    auto& label = *text.Add<engine::Label>();
    label.SetStyle({.align = engine::TextAlign::Centre, .hasTags = true, .minimumSize = 1, .maximumSize = 100});
    label.SetColour(engine::kWhite);
    label.SetVerticalAlign(engine::VerticalAlign::Middle);
    shape.takesHits = label.takesHits = false;
    return {&canvas, &label};
}

}  // namespace ostrel
