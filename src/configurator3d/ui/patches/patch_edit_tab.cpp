#include "configurator3d/ui/patches/patch_edit_tab.h"

#include "configurator3d/core/logo_manager.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/patches/flat_pattern.h"
#include "engine/core/log.h"
#include "foundation/text_catalog.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {
namespace {

// Null for the kinds that cannot be edited here.
const char* SlotLabelOf(Enums::PatchTypeEnum type) {
    if (type == Enums::PatchTypeEnum::logo) return "Logo ";
    if (type == Enums::PatchTypeEnum::text) return "Name ";
    return type == Enums::PatchTypeEnum::numbers ? "Numb " : nullptr;
}

}  // namespace

void CustomConfiguratorUI_PatchEditTab::Init() {
    using Tab = CustomConfiguratorUI_PatchEditTab;
    CustomConfigurator_TabBase::Init();
    auto* root = CustomConfiguratorUIManager::Self();
    if (!root || !LogoManager::Self()) return;
    onBackCallback = [this] { ClosePatchEditor(); };
    root->OnPatchAreaButtonConfirmPressed.Add(this, &Tab::Compile);
    designInfoButton->onClick.Add(this, [root] { root->OnDesignButtonInfoDisclaimerPressed(false); });
    patchContainer->onChanged.Add(this, &Tab::ChangePatchArea);
    addPatchButton->onClick.Add(this, [this] { ShowPatchToggles(patchContainer->Count() + 1); });
    deleteButton->takesFirstClickOnly = true;
    deleteButton->onClick.Add(this, &Tab::OnDeleteButtonPressedCallback);
    logoPanel->onUploaded.Add(this, &Tab::ShowNewPatch);
    textPanel->onGenerated.Add(this, &Tab::ShowNewPatch);
}

void CustomConfiguratorUI_PatchEditTab::Show(bool show) {
    const bool wasShown = IsActive();
    CustomConfigurator_TabBase::Show(show);
    if (show == wasShown) return;
    LogoManager::Self()->ShowAreasOn3D(show);
    if (!show) logoPanel->Clear();
}

void CustomConfiguratorUI_PatchEditTab::Compile() {
    auto& configurator = *CustomConfiguratorManager::Self();
    const LogManArea* area = LogoManager::Self()->GetSelectedArea();
    if (!area || !configurator.GetCurrentCustomMetadata()->GetAreaPatchMeta(area->tag)) {
        engine::LogError("AreaPatch Meta \"" + (area ? area->tag : std::string()) + "\" not found");
        return ClosePatchEditor();
    }
    if (!SlotLabelOf(area->patchType)) {
        engine::Log("Error - selected area " + area->tag + " has no valid patch type");
        return ClosePatchEditor();
    }
    m_slot.areaName = area->tag;
    m_patchType = area->patchType;
    m_supportedPatches = area->numberOfSupportedPatches;

    CustomConfiguratorUIManager::Self()->ShowSideTab(sideTabType, true);
    LogoManager::Self()->ShowAreasOn3D(true);
    tabTitleText->SetText(NameOfPatchArea(area->tag));
    designInfoButton->GetObject().SetActive(!configurator.HasALimitedDesignType());
    deleteButton->SetText(TextOf(IsForLogos() ? "PATCH_DELETE_LOGO" : "PATCH_DELETE_TEXT"));
    logoPanel->GetObject().SetActive(IsForLogos());
    textPanel->GetObject().SetActive(!IsForLogos());
    logoPanel->ShowSizeMode();
    CompilePatchToggles();
}

void CustomConfiguratorUI_PatchEditTab::ClosePatchEditor() {
    auto& root = *CustomConfiguratorUIManager::Self();
    root.ShowSideTab(sideTabType, false);
    root.OnProductPatchAreaSelectionButtonPressed.Raise();
}

// --- slots

int CustomConfiguratorUI_PatchEditTab::PatchCount() const {
    LogoManager& logos = *LogoManager::Self();
    return static_cast<int>(IsForLogos() ? logos.GetAllPatchLogosbyAreaName(m_slot.areaName).size()
                                         : logos.GetAllPatchTextbyAreaName(m_slot.areaName).size());
}

void CustomConfiguratorUI_PatchEditTab::CompilePatchToggles() {
    layerContainer->SetActive(m_supportedPatches > 1);
    ShowPatchToggles(std::max(PatchCount(), 1));
    ChangePatchArea(0);
}

void CustomConfiguratorUI_PatchEditTab::ShowPatchToggles(int count) {
    std::vector<std::string> labels;
    for (int number = 1; number <= count; ++number) labels.push_back(SlotLabelOf(m_patchType) + std::to_string(number));
    patchContainer->SetTexts(labels);
    addPatchButton->GetObject().SetActive(count < m_supportedPatches);
    addPatchButton->Interactable(!IsForLogos() || PatchCount() >= count);
}

void CustomConfiguratorUI_PatchEditTab::ChangePatchArea(int index) {
    m_slot.index = index;
    patchContainer->SetIndexWithoutNotify(index);
    deleteButton->Interactable(index < PatchCount());
    IsForLogos() ? logoPanel->Compile(m_slot) : textPanel->Compile(m_slot);
}

// Slots have no gaps: one made behind an empty slot has moved up into it.
void CustomConfiguratorUI_PatchEditTab::ShowNewPatch() {
    ShowPatchToggles(patchContainer->Count());
    ChangePatchArea(std::min(m_slot.index, PatchCount() - 1));
}

void CustomConfiguratorUI_PatchEditTab::OnDeleteButtonPressedCallback() {
    if (IsForLogos()) {
        LogoManager::Self()->DeletePatchLogo(m_slot.areaName, m_slot.index);
        return CompilePatchToggles();
    }
    LogoManager::Self()->DeletePatchText(m_slot.areaName, m_slot.index);
    ChangePatchArea(m_slot.index);
}

}  // namespace ostrel
