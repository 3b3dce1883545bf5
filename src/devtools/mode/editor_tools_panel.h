#pragma once
#include "devtools/mode/presets.h"
#include "devtools/mode/save_tools.h"
#include "devtools/mode/tool_editor_section.h"
#include "engine/core/guard.h"
#include "foundation/screens/screen.h"
#include "navigation/side_menu/developer_tools.h"

namespace ostrel {

// Beside the side menu, in developer mode: forced operations on one save, or the list of presets. Its own words are not
// translated. It keeps only IDs, as the cloud may replace or take away a record at any time.
class EditorToolsPanel : public Screen<EditorToolsPanel>, public IDeveloperTools, public engine::TakesCancel {
public:
    enum class SaveDataType { Kit = 0, Custom = 1, Bundle = 2, Generic = 3, Team = 4 };

    bool IsAvailable() const override;
    void OpenToolsPanel(const ICloudSave& save, const SavedataCustom* custom) override;
    void OpenPresetsPanelOnRightClick() override { RefreshPresets(); }
    void ClosePanel() override;

    void SetPatchWorkflow(Enums::CSPatchWorkflow target);
    void SetWorkflowStatus(WorkflowStatus status);
    void SaveAsPreset();
    void RefreshPresets();

    void OnWake() override;
    void OnFrame() override;
    bool OnCancel() override { return ClosePanel(), true; }  // Escape

private:
    using Action = std::function<void()>;

    void Reset();
    void ShowDescription();
    engine::Object& AddSection(const std::string& title);
    void AddEntry(engine::Object& section, const std::string& title, Action action,
                  std::optional<engine::Colour> swatch = {});
    void AddSyncSection();
    void AddSaveDataSection();
    void AddWorkflowSections();
    void AddOutdatedSection();
    void AddPresetSection(const std::string& title, const std::vector<PresetDataEntry>& presets);

    AnySave Save() const;  // of a design, its bundle; nothing when it is gone
    std::shared_ptr<SavedataKit> Kit() const { return std::dynamic_pointer_cast<SavedataKit>(Save()); }
    std::shared_ptr<SavedataCustom> Custom() const;
    void Confirm(const char* title, const char* message, Action action, bool deletes = true);
    bool RefuseToDelete() const;
    void Delete();
    void LocalDelete();
    void DownloadTeamContent();
    void CheckOutdated();
    void FixOutdated();
    void CheckIsPublished();
    void CopyPreset(PresetDataEntry preset);

    UI_PARTS(engine::Object, layout);
    UI_PARTS(engine::Label, saveDataTitle, saveDataDescription);
    UI_PARTS(engine::Button, refreshPresetsButton, closeButton);
    UI_PARTS(engine::Template, section, entry, presetRow);
    bool SaveDataOptionsEnabled = true, PatchWorkflowOptionsEnabled = true, StatusWorkflowOptionsEnabled = true,
         CustomOutdatedChecksOptionsEnabled = true;
    UI_FIELDS(SaveDataOptionsEnabled, PatchWorkflowOptionsEnabled, StatusWorkflowOptionsEnabled,
              CustomOutdatedChecksOptionsEnabled)

    SaveDataType currentSaveDataType = SaveDataType::Generic;
    std::string m_saveID, m_customID;
    std::string m_openedAt;                 // it closes when the side menu goes elsewhere
    engine::LatestRequest m_opening{this};  // a question about one save does not act on the next
    CloudSyncSwitch m_syncSwitch;
};

}  // namespace ostrel
