// What the panel offers for each kind of save.
#include "devtools/mode/editor_tools_panel.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/gameplay_manager.h"
#include "devtools/mode/dev_mode_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "navigation/side_menu/side_menu_extention_manager.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "savedata/base/status_label.h"

namespace ostrel {
namespace {

using SaveDataType = EditorToolsPanel::SaveDataType;

struct WFStatusEntries {
    WorkflowStatus wfStatus;
    SaveDataType sdType;  // Generic: of kits and bundles
};

// The order here is the order of the entries in the panel. Generic rows are offered to both kinds
// and the others to one: a kit gets 7 + 6 = 13 entries and a bundle 7 + 2 = 9.
constexpr WFStatusEntries wfStatusEntries[] = {
    {WorkflowStatus::DEFAULT, SaveDataType::Generic},         {WorkflowStatus::NEED_INFO, SaveDataType::Generic},
    {WorkflowStatus::WAITING_REVIEW, SaveDataType::Generic},  {WorkflowStatus::REVIEW, SaveDataType::Generic},
    {WorkflowStatus::REJECTED, SaveDataType::Generic},        {WorkflowStatus::LAB_APPROVED, SaveDataType::Kit},
    {WorkflowStatus::COMMERCIAL_APPROVED, SaveDataType::Kit}, {WorkflowStatus::WAITING_PATCHES, SaveDataType::Kit},
    {WorkflowStatus::PATCHES_AVAILABLE, SaveDataType::Kit},   {WorkflowStatus::PUBLISHED, SaveDataType::Kit},
    {WorkflowStatus::VISIBLE_IN_CLUBSHOP, SaveDataType::Kit}, {WorkflowStatus::CUSTOM_APPROVED, SaveDataType::Bundle},
    {WorkflowStatus::IN_PRODUCTION, SaveDataType::Bundle},    {WorkflowStatus::COMPLETED, SaveDataType::Generic},
    {WorkflowStatus::ARCHIVED, SaveDataType::Generic}};

// Whatever is neither a team nor a kit counts as a bundle. Custom is never returned, because
// `OpenToolsPanel` sets it when it is given a design.
SaveDataType TypeOfSave(const ICloudSave& save) {
    if (save.GetCloudSaveType() == Enums::CloudSaveType::TEAM) return SaveDataType::Team;
    return save.GetCloudSaveType() == Enums::CloudSaveType::KIT ? SaveDataType::Kit : SaveDataType::Bundle;
}

// The list that it shows.
std::string PlaceInSideMenu() {
    const SideMenuManager& menu = *SideMenuManager::Self();
    const auto& team = menu.GetCurrentSelectedTeam();
    // Tab and team together form the key that `OnFrame` compares, so switching either one closes a
    // panel opened for a save.
    return engine::MemberName(menu.GetCurrentTab()) + (team ? team->ID : std::string());
}

}  // namespace

void EditorToolsPanel::OnWake() {
    closeButton->onClick.Add(this, &EditorToolsPanel::ClosePanel);
    refreshPresetsButton->onClick.Add(this, &EditorToolsPanel::RefreshPresets);
}

// It belongs to the side menu, which also hides at a sign-out.
void EditorToolsPanel::OnFrame() {
    const auto* menu = SideMenuManager::Self();
    if (!menu || !IsOpen()) return;
    // An empty ID means that the presets are showing. They belong to no save, so they stay open
    // while the user moves between lists to choose a target.
    const bool hasLostSave = !m_saveID.empty() && (!Save() || m_openedAt != PlaceInSideMenu());
    if (hasLostSave || !menu->IsShowing() || !IsAvailable()) ClosePanel();
}

bool EditorToolsPanel::IsAvailable() const {
    // The manager can be absent, which counts as switched off. Turning the mode off thus also
    // closes an open panel in the next frame.
    return DevModeManager::Self() && DevModeManager::Self()->IsDevModeEnabled();
}

void EditorToolsPanel::ClosePanel() {
    // Dropped even if the panel is already closed, so that no question left over from it can still
    // act.
    m_opening.Drop();
    if (IsOpen()) Close();
}

AnySave EditorToolsPanel::Save() const {
    // The save is looked up by ID on each call instead of being held, so callers notice when it
    // has been deleted or replaced. For a single design the result is its bundle, and null if the
    // design is no longer in it.
    const auto save =
        std::dynamic_pointer_cast<SavedataBase>(GameplayManager::Self()->CurrentSavedata().GetSaveByID(m_saveID));
    if (!save || save->WFStatus == WorkflowStatus::DELETED) return nullptr;
    const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save);
    const bool lacksDesign =
        currentSaveDataType == SaveDataType::Custom &&
        (!bundle || std::ranges::count(bundle->Customs, m_customID, &SavedataCustom::customID) == 0);
    return lacksDesign ? nullptr : save;
}

std::shared_ptr<SavedataCustom> EditorToolsPanel::Custom() const {
    const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(Save());
    if (!bundle || currentSaveDataType != SaveDataType::Custom) return nullptr;
    // The search cannot end without a match, because `Save()` has already counted the design in
    // this bundle.
    return *std::ranges::find(bundle->Customs, m_customID, &SavedataCustom::customID);
}

// Opens the panel and empties it for new contents. The old ID is cleared so that `OnFrame` does
// not take a preset list for a save that was lost.
void EditorToolsPanel::Reset() {
    Open();
    m_opening.Drop();
    layout->DestroyChildren();
    m_saveID.clear();
    saveDataTitle->GetObject().SetActive(false);
    saveDataDescription->GetObject().SetActive(false);
    refreshPresetsButton->GetObject().SetActive(false);
}

void EditorToolsPanel::OpenToolsPanel(const ICloudSave& save, const SavedataCustom* custom) {
    if (!IsAvailable()) return;
    Reset();
    // These fields must be set after `Reset`, which clears the ID, and before the first `Save()`,
    // which reads the ID, the design and the type.
    m_openedAt = PlaceInSideMenu();
    m_saveID = save.GetID();
    m_customID = custom ? custom->customID : std::string();
    currentSaveDataType = custom ? SaveDataType::Custom : TypeOfSave(save);
    // `Reset` has already opened the panel, so it must be closed again if the save cannot be
    // found.
    if (!Save()) return ClosePanel();
    ShowDescription();
    AddSyncSection();
    if (SaveDataOptionsEnabled) AddSaveDataSection();
    AddWorkflowSections();
    if (CustomOutdatedChecksOptionsEnabled) AddOutdatedSection();
    engine::Object& debug = AddSection("Debug Tools");
    if (Kit()) AddEntry(debug, "Check Is Published", [this] { CheckIsPublished(); });
}

// Needs a save that exists. It is also called after a change of patch workflow, to show the new
// value.
void EditorToolsPanel::ShowDescription() {
    const std::string name = Save()->GetName(true);
    // The design is tested first, since its save is a bundle and would otherwise be titled as one.
    saveDataTitle->SetText(Custom()                                    ? "Custom - " + m_customID
                           : Kit()                                     ? "Kit - " + name
                           : currentSaveDataType == SaveDataType::Team ? "Team - " + name
                                                                       : "Bundle - " + name);
    const std::string shop =
        "Store User Type: " + engine::MemberName(OstrelUserManager::Self()->GetCurrentUserData()->StoreUserType);
    saveDataDescription->SetText(Kit() ? "Current patch WF: " + engine::MemberName(Kit()->CSPatchWorkflow) + "\n" + shop
                                       : shop);
    saveDataTitle->GetObject().SetActive(true);
    saveDataDescription->GetObject().SetActive(true);
}

// Copies the section template into the layout and returns the object that entries go into. The
// next `Reset` destroys it, so the reference must not be kept.
engine::Object& EditorToolsPanel::AddSection(const std::string& title) {
    auto& added = *engine::Instantiate(*section, *layout)->Get<ToolEditorSection>();
    added.Compile(title);
    return added.Entries();
}

void EditorToolsPanel::AddEntry(engine::Object& entries, const std::string& title, Action action,
                                std::optional<engine::Colour> swatch) {
    // The save is checked at the click and not only when the entry is made, so an action can rely
    // on `Save()` at its start.
    engine::Instantiate(*entry, entries)->Get<ToolEditorSectionEntry>()->Compile(title, swatch, [this, action] {
        if (Save()) action();
    });
}

void EditorToolsPanel::AddSyncSection() {
    engine::Object& entries = AddSection("Cloud Sync");
    const auto add = [&](const char* title, Action action) {
        AddEntry(entries, title, [this, action] {
            // For a single design `Save()` is the whole bundle, so the action would also affect
            // the other designs in it; a line in the log is all that happens.
            Custom() ? engine::Log("<color=orange> AZIONE NON DISPONIBILE PER IL SINGOLO CUSTOM </color>") : action();
        });
    };
    add("Force Cloud Sync", [this] { ForceCloudSync(Save(), false); });
    add("Force Cloud Sync High Priority", [this] { ForceCloudSync(Save(), true); });
    add("Enable Cloud Sync", [this] { m_syncSwitch.Enable(Save()); });
    add("Disable Cloud Sync", [this] { m_syncSwitch.Disable(Save()); });
}

void EditorToolsPanel::AddSaveDataSection() {
    engine::Object& entries = AddSection("SaveData");
    AddEntry(entries, "Save as Preset", [this] { SaveAsPreset(); });
    // Both deletions ask first and check the save again when the answer comes.
    AddEntry(entries, "Delete", [this] {
        Confirm("Eliminazione Brochure",
                "Confermando questa operazione il salvataggio verrà definitivamente eliminato, vuoi procedere?",
                [this] { Delete(); });
    });
    AddEntry(entries, "Local Delete", [this] {
        Confirm("Eliminazione Locale",
                "Confermando questa operazione il salvataggio verra' eleminito localmente, vuoi procedere?",
                [this] { LocalDelete(); });
    });
    AddEntry(entries, "Open in Explorer", [this] { ShowInExplorer(Save()); });
    // Nothing is removed here, so this question passes false for `deletes`, which the two
    // deletions leave at its default.
    AddEntry(entries, "Download Team Content", [this] {
        Confirm(
            "Download Team Content",
            "Confermando questa operazione tutti i salvataggi non presenti relativi al team selezionato saranno "
            "scaricati, vuoi procedere?",
            [this] { DownloadTeamContent(); }, false);
    });
}

void EditorToolsPanel::AddWorkflowSections() {
    if (PatchWorkflowOptionsEnabled && Kit()) {
        engine::Object& entries = AddSection("Set Patch Workflow");
        for (const auto workflow : engine::AllMembers<Enums::CSPatchWorkflow>())
            AddEntry(entries, engine::MemberName(workflow), [this, workflow] { SetPatchWorkflow(workflow); });
    }
    // Teams and single designs get no status section, matching the check in `SetWorkflowStatus`.
    if (!StatusWorkflowOptionsEnabled || (!Kit() && currentSaveDataType != SaveDataType::Bundle)) return;
    engine::Object& entries = AddSection("Set Workflow Status");
    // Each callback copies its row, and the swatch shows the colour that the workflow manager
    // gives that status.
    for (const WFStatusEntries& offer : wfStatusEntries)
        if (offer.sdType == SaveDataType::Generic || offer.sdType == currentSaveDataType)
            AddEntry(
                entries, TextOfStatus(offer.wfStatus), [this, offer] { SetWorkflowStatus(offer.wfStatus); },
                WorkflowManager::Self()->GetColor(offer.wfStatus));
}

void EditorToolsPanel::AddOutdatedSection() {
    // Teams and kits have no designs to check. A bundle can be checked as a whole, but fixing is
    // offered for one design only, because `FixOutdated` needs it.
    if (!Custom() && currentSaveDataType != SaveDataType::Bundle) return;
    engine::Object& entries = AddSection("Outdated Handling");
    AddEntry(entries, "Check Outdated", [this] { CheckOutdated(); });
    if (Custom()) AddEntry(entries, "Fix Outdated", [this] { FixOutdated(); });
}

// --- presets

void EditorToolsPanel::RefreshPresets() {
    if (!IsAvailable()) return;
    // The extension menu is closed before the preset list takes over.
    if (auto* more = SideMenuExtentionManager::Self(); more && more->IsOpen()) more->Close();
    Reset();
    // Must follow `Reset`, which hides this button.
    refreshPresetsButton->GetObject().SetActive(true);
    AddPresetSection("Custom Shared Presets", ListCustomBundlePresets(PresetPlace::Shared));
    AddPresetSection("Kit Shared Presets", ListKitPresets(PresetPlace::Shared));
    AddPresetSection("Custom Local Presets", ListCustomBundlePresets(PresetPlace::Local));
    AddPresetSection("Kit Local Presets", ListKitPresets(PresetPlace::Local));
}

void EditorToolsPanel::AddPresetSection(const std::string& title, const std::vector<PresetDataEntry>& presets) {
    // A place without presets gets no empty heading.
    if (presets.empty()) return;
    engine::Object& entries = AddSection(title);
    for (const PresetDataEntry& preset : presets) {
        const auto* kit = dynamic_cast<const SavedataKit*>(preset.savedata.get());
        // The lists hold either kits or bundles, so whatever is not a kit can be cast to a bundle.
        const std::string quantity =
            kit ? engine::Format("{0} Kits", kit->KitProductsCount())
                : engine::Format("{0} Customs", static_cast<SavedataCustomBundle&>(*preset.savedata).Customs.size());
        // The callbacks copy the preset, since the list passed in is a temporary that ends with
        // the call in `RefreshPresets`. The rows do not go through `AddEntry`, whose check for an
        // open save would block them here.
        engine::Instantiate(*presetRow, entries)
            ->Get<PresetSaveDataEntryUI>()
            ->Compile(
                *preset.savedata, [this, preset] { CopyPreset(preset); }, [preset] { ViewPreset(*preset.savedata); },
                quantity);
    }
}

}  // namespace ostrel
