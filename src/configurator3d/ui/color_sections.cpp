#include "configurator3d/ui/color_sections.h"

#include <algorithm>

#include "configurator3d/ui/section_arrow.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

// --- the base

void CustomConfiguratorUI_ProductTab_ColorSectionBase::OnWake() {
    stateSwitchButton->onClick.Add(this, [this] { OnStateSwitchButton(); });
}

void CustomConfiguratorUI_ProductTab_ColorSectionBase::OnStateSwitchButton() {
    SetState(currentState == STATE::EXPANDED ? STATE::COLLAPSED : STATE::EXPANDED);
}

void CustomConfiguratorUI_ProductTab_ColorSectionBase::SetState(STATE state) {
    currentState = state;
    const bool isExpanded = state == STATE::EXPANDED;
    ExpandedPanel->SetActive(isExpanded);
    CompressedPanel->SetActive(!isExpanded);
    ExpandedPanel->DestroyChildren();
    CompressedPanel->DestroyChildren();
    isExpanded ? CompileExpanded() : CompileCompressed();
    TurnArrow(*expandCollapseIcon, isExpanded);
}

// --- swatches and rows

void CollapsedColorEntry::CompileColorGroupType(const std::string& colorID, bool differentColors, Action onClick) {
    defaultColorImage->GetObject().SetActive(false);
    separator->SetActive(differentColors);
    colorGroup->Compile(colorID, differentColors, std::move(onClick));
}

void CollapsedColorEntry::CompileDefaultColorType(const std::string& colorID, Action onClick) {
    colorGroup->GetObject().SetActive(false);
    separator->SetActive(false);
    defaultColorImage->Compile(ColorManager::Self()->GetCustomColorByID(colorID), ColorButtonBehaviour::kSameID,
                               [onClick = std::move(onClick)](ColorButtonBehaviour&) { onClick(); });
}

void CustomConfiguratorUI_ProductTab_AreaColoreEntry::Compile(const std::shared_ptr<AreaColore>& area,
                                                              std::function<void()> onClick) {
    areaName->SetText(area->GetCataloguedName());
    areaColor->Compile(ColorManager::Self()->GetCustomColorByID(area->GetColorID()), ColorButtonBehaviour::kSameID, {});
    areaButton->onClick.RemoveAll();
    areaButton->onClick.Add(this, std::move(onClick));
}

// --- colour areas

void CustomConfiguratorUI_ProductTab_AreaColorSection::Compile(const AreaColoreMetaCollection& collection) {
    areaColoreCollection = collection;
    sectionTitleText->SetText(
        TextOf(engine::Format("AREACOLORESECTION_{0}", static_cast<int>(areaColoreCollection.category))));
    SetState(STATE::COLLAPSED);
}

std::vector<std::shared_ptr<AreaColore>> CustomConfiguratorUI_ProductTab_AreaColorSection::ConfigurableAreas() const {
    const auto& configurator = *CustomConfiguratorManager::Self();
    std::vector<std::shared_ptr<AreaColore>> areas;
    for (const auto& meta : areaColoreCollection.areeColore)
        if (meta->IsConfigurable)
            if (auto area = configurator.CurrentEditingCustom()->GetAreaColore(
                    configurator.GetCurrentVisualizedProductType(), meta->Name))
                areas.push_back(std::move(area));
    return areas;
}

void CustomConfiguratorUI_ProductTab_AreaColorSection::RequestColorsOf(const std::shared_ptr<AreaColore>& area) const {
    CustomConfiguratorUIManager::Self()->OnAreaColoreEditColorButtonPressed.Raise(areaColoreCollection, area);
}

void CustomConfiguratorUI_ProductTab_AreaColorSection::CompileCompressed() {
    const auto areas = ConfigurableAreas();
    if (areas.empty()) return;
    const std::string common = areas.front()->GetColorID();
    const bool differentColors =
        std::ranges::any_of(areas, [&](const auto& area) { return area->GetColorID() != common; });
    AddEntry<CollapsedColorEntry>().CompileColorGroupType(common, differentColors, [this] { RequestColorsOf({}); });
    if (!differentColors) return;
    for (const auto& area : areas)
        AddEntry<CollapsedColorEntry>().CompileDefaultColorType(area->GetColorID(),
                                                                [this, area] { RequestColorsOf(area); });
}

void CustomConfiguratorUI_ProductTab_AreaColorSection::CompileExpanded() {
    for (const auto& area : ConfigurableAreas())
        AddEntry<CustomConfiguratorUI_ProductTab_AreaColoreEntry>().Compile(area,
                                                                            [this, area] { RequestColorsOf(area); });
}

}  // namespace ostrel
