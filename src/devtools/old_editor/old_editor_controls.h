#pragma once
#include "devtools/old_editor/item_class.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/toggle.h"

namespace ostrel {

// An area's window with what it shows: its rectangle on the flat picture, and the editing square.
class AreaWindow : public engine::Graphic {
public:
    int areaID = -1;  // none for the editing square
    void Show(const AreaSnapshot& snapshot, bool isSelected);
    void Draw(engine::DrawList& list, const engine::Box& box) override;

private:
    AreaSnapshot m_snapshot;
    bool m_isSelected = false;
};

// Logo, text or numbers: a bar that slides out for each area.
class LayerTypeBar : public engine::Component {
public:
    using Action = std::function<void()>;
    engine::Event<Enums::PatchTypeEnum> onChosen;

    // An open bar closes first. `whenHidden` runs while it is closed.
    void ShowHideLayerTypes(bool show, Action whenHidden = {}, Action onComplete = {});
    void CompileLayerTypeUI(const AreaClass& area);
    void ShowCurrent(Enums::PatchTypeEnum kind);
    void OnWake() override;

private:
    void Slide(float y, float seconds, Action then);
    UI_PARTS(engine::Numbered<engine::Toggle>, layerType);
    bool layerTypeIsOpened = false;
};

}  // namespace ostrel
