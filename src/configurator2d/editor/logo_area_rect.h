#pragma once
#include "engine/ui/controls/button.h"

namespace ostrel {

// The rectangle that marks an area on the product. A press goes to all that lie under it, at once.
class LogoAreaRect : public engine::Button {
public:
    LogoAreaRect(int id, bool isFree) : Button("none"), ID(id), m_isFree(isFree) {}
    const int ID;

    void SetSelected(bool isSelected);  // one of those under the last press
    void SetGlow(bool glows);           // the one that is edited
    void SetEmpty(bool isEmpty);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnSubmit() override;

protected:
    void DrawControl(engine::DrawList& list, const engine::Box& box, const engine::BoxStyle& style) override;

private:
    const bool m_isFree;
    bool m_isSelected = false, m_glows = false, m_isEmpty = true;
};

}  // namespace ostrel
