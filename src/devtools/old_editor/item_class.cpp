#include "devtools/old_editor/item_class.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "foundation/log_manager.h"

namespace ostrel {

void ProjectedArea::SetRect(const engine::Box& box) {
    rect = box;
    place.areaSize = {box.width, box.height};
}

void ProjectedArea::DropContent() {
    logoTexOriginal = logoTexModified = nullptr;
    hasLogoGenerated = hasTextGenerated = isLogoPositioned = isLogoModified = false;
    snapshot = {};
}

std::string ItemClass::ProductID() const {
    return productDescriptor ? productDescriptor->ProductID : itemObject ? itemObject->Name() : std::string();
}

void ItemClass::SetAreas(std::vector<ProjectedArea> newAreas) {
    areas = std::move(newAreas);
    if (LogManager::Self().LogLogoManager3D)
        engine::Log(engine::Format("Item: {0} Set Areas: ({1})", ProductID(), areas.size()));
}

ProjectedArea* ItemClass::FindAreaByName(const std::string& name) {
    const auto found = std::ranges::find(areas, name, &AreaClass::tag);
    return found == areas.end() ? nullptr : &*found;
}

ItemClass::Names ItemClass::GetFontIds() const {
    return Collect([](const AreaClass& area) { return std::to_string(area.currentFontId); });
}

std::vector<glm::vec3> ItemClass::GetLogoPositions() const {
    return Collect([](const AreaClass& area) { return area.pose.position; });
}

std::vector<glm::vec3> ItemClass::GetLogoScales() const {
    return Collect([](const AreaClass& area) { return area.pose.scale; });
}

template <class Value, class Set>
void ItemClass::Restore(const Names& names, const std::vector<Value>& values, Set set) {
    for (size_t i = 0; i < std::min(names.size(), values.size()); ++i)
        if (ProjectedArea* area = FindAreaByName(names[i])) set(*area, values[i]);
}

void ItemClass::SetLogoPositions(const Names& names, const std::vector<glm::vec3>& values) {
    Restore(names, values, [](ProjectedArea& area, glm::vec3 position) {
        area.pose.position = position;
        area.isLogoPositioned = true;
    });
}

void ItemClass::SetLogoScales(const Names& names, const std::vector<glm::vec3>& values) {
    Restore(names, values, [](ProjectedArea& area, glm::vec3 scale) {
        area.pose.scale = scale;
        area.isLogoPositioned = true;
    });
}

void ItemClass::SetHasTexts(const Names& names, const std::vector<bool>& values) {
    Restore(names, values, [](ProjectedArea& area, bool hasText) { area.hasTextGenerated = hasText; });
}

void ItemClass::SetTextOutlineEnabled(const Names& names, const std::vector<bool>& values) {
    Restore(names, values, [](ProjectedArea& area, bool hasOutline) { area.textOutlineEnabled = hasOutline; });
}

void ItemClass::SetFontsIds(const Names& names, const Names& values) {
    Restore(names, values,
            [](AreaClass& area, const auto& id) { area.currentFontId = engine::ParseInt(id).value_or(-1); });
}

void ItemClass::SetFontsTextColorsIds(const Names& names, const Names& values) {
    Restore(names, values, [](AreaClass& area, const auto& id) { area.currentFontTextColorId = id; });
}

void ItemClass::SetFontsOutlineColorsIds(const Names& names, const Names& values) {
    Restore(names, values, [](AreaClass& area, const auto& id) { area.currentFontOutlineColorId = id; });
}

void ItemClass::SetLastEditedTypes(const Names& names, const std::vector<AreaClass::Kind>& values) {
    Restore(names, values, [](AreaClass& area, AreaClass::Kind kind) {
        area.lastEditedLogoType = kind == AreaClass::Kind::NONE ? kind : area.AllowedKind(kind);
    });
}

}  // namespace ostrel
