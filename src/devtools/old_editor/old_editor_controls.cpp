#include "devtools/old_editor/old_editor_controls.h"

#include "engine/core/guard.h"
#include "engine/gfx/draw_list.h"
#include "engine/ui/motion.h"
#include "engine/ui/theme.h"

namespace ostrel {
namespace {

constexpr float kHiddenY = -117.49f, kShownY = -272.5f;

}  // namespace

void AreaWindow::Show(const AreaSnapshot& snapshot, bool isSelected) {
    m_snapshot = snapshot;
    m_isSelected = isSelected;
    MarkDrawing();
}

void AreaWindow::Draw(engine::DrawList& list, const engine::Box& box) {
    const engine::Theme& theme = engine::Theme::Self();
    list.FillBox(box.Grown(m_isSelected ? 3 : 1), theme.GetColour(m_isSelected ? "accent" : "edge"));
    list.FillBox(box, theme.GetColour("fog"));
    if (!m_snapshot.texture) return;
    const engine::Box& part = m_snapshot.box;
    list.Save();
    list.Clip(box);
    list.DrawPicture(m_snapshot.texture, {box.Centre().x + part.x * box.width, box.Centre().y + part.y * box.height,
                                          part.width * box.width, part.height * box.height});
    list.Restore();
}

void LayerTypeBar::OnWake() {
    GetRect().SetPosition({0, kHiddenY});
    for (int i = 0; i < std::ssize(layerType); ++i)
        layerType[i]->onChanged.Add(this, [this, i](bool) { onChosen.Raise(Enums::PatchTypeEnum(i)); });
}

void LayerTypeBar::Slide(float y, float seconds, Action then) {
    engine::Play(engine::MoveTo(GetObject(), {0, y}, seconds).OnDone(engine::Guard(this, std::move(then))));
}

void LayerTypeBar::ShowHideLayerTypes(bool show, Action whenHidden, Action onComplete) {
    const auto goOn = [this, show, whenHidden, onComplete] {
        layerTypeIsOpened = show;
        if (whenHidden) whenHidden();
        if (show)
            Slide(kShownY, 0.25f, onComplete);
        else if (onComplete)
            onComplete();
    };
    layerTypeIsOpened ? Slide(kHiddenY, 0.15f, goOn) : goOn();
}

void LayerTypeBar::CompileLayerTypeUI(const AreaClass& area) {
    for (int i = 0; i < std::ssize(layerType); ++i)
        layerType[i]->GetObject().SetActive(area.Allows(Enums::PatchTypeEnum(i)));
}

void LayerTypeBar::ShowCurrent(Enums::PatchTypeEnum kind) {
    for (int i = 0; i < std::ssize(layerType); ++i) layerType[i]->SetOnWithoutNotify(i == int(kind));
}

}  // namespace ostrel
