#include "configurator2d/editor/logo_area_rect.h"

#include "configurator2d/editor/logo_manager_2d.h"
#include "engine/ui/interface.h"

namespace ostrel {

void LogoAreaRect::SetSelected(bool isSelected) {
    if (std::exchange(m_isSelected, isSelected) != isSelected) MarkDrawing();
}

void LogoAreaRect::SetGlow(bool glows) {
    if (std::exchange(m_glows, glows) != glows) MarkDrawing();
}

void LogoAreaRect::SetEmpty(bool isEmpty) {
    if (std::exchange(m_isEmpty, isEmpty) != isEmpty) MarkDrawing();
}

void LogoAreaRect::OnPointerDown(engine::PointerEvent& event) {
    Control::OnPointerDown(event);
    if (event.button != engine::PointerButton::Left || !IsUsable()) return;
    LogoManager2D& editor = *LogoManager2D::Self();
    std::vector<AreaHit> hits;
    for (const engine::Object* object : engine::Interface::Of(GetWorld()).GetPointer().HitAll(event.position)) {
        if (const auto* marker = object->Get<LogoAreaRect>()) {
            const glm::vec2 size = editor.Areas()[marker->ID].place.areaSize;
            hits.push_back({marker->ID, size.x * size.y});
        }
    }
    editor.DetectClickedAreas(hits);
}

void LogoAreaRect::OnSubmit() {
    if (IsUsable()) LogoManager2D::Self()->AreaClick(ID, true);
}

// Two lines, so that it shows on cloth of any colour.
void LogoAreaRect::DrawControl(engine::DrawList& list, const engine::Box& box, const engine::BoxStyle&) {
    const engine::Theme& theme = engine::Theme::Self();
    const auto look = [&](const char* name) { return theme.GetBox(name)[size_t(State())]; };
    const bool isChosen = m_glows || m_isSelected;
    engine::DrawBox(list, box, look(isChosen ? "area chosen halo" : "area halo"));
    engine::DrawBox(list, box.Grown(-1.5f), look(m_glows ? "area edited" : m_isSelected ? "area chosen" : "area"));
    if (!m_isEmpty) return;
    constexpr float kDisc = 28;
    // The middle of a free area belongs to the smaller ones that lie there.
    const glm::vec2 mark(box.Centre().x, m_isFree ? box.y + 0.6f * kDisc : box.Centre().y);
    engine::DrawBox(list, engine::Box{mark.x, mark.y}.Grown(kDisc / 2), look("area mark"));
    list.DrawIcon(theme.GetIcon("plus"), mark, theme.GetNumber("size.iconSmall"), look("area mark").text);
}

}  // namespace ostrel
