#pragma once
#include "engine/core/fields.h"
#include "engine/core/findable.h"
#include "engine/platform/pickers.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/pointer.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The panel in which the user chooses a file or a folder. One request at a time: a new one ends the one before.
class FilePicker : public engine::Component, public engine::Findable<FilePicker>, public engine::TakesCancel {
public:
    static FilePicker* Create(engine::Object& scene);  // on a canvas above the dialogs

    // Without endings any file will do; a folder request shows no files.
    void Show(bool isFolder, std::vector<std::string> endings, engine::Pickers::Answer answer);
    void OpenFolder(const std::string& path);
    const std::string& Folder() const { return m_folder; }

    void OnWake() override;
    bool OnCancel() override;  // Escape

private:
    struct Entry {
        std::string path;
        bool isFolder = false;
    };
    void FillPlaces();
    void ShowEntry(int index, engine::ListCell& cell);
    void Press(int index);
    void Answer(std::optional<std::string> path);
    void UpdateChoice();

    UI_PARTS(engine::Object, window, places, nothing);
    UI_PARTS(UI_Text, title, folderName);
    UI_PARTS(UI_ButtonBase, up, cancel, choose);
    UI_PARTS(engine::RecyclingList, files);
    UI_PARTS(engine::Template, placeRow);

    bool m_isFolder = false;
    std::vector<std::string> m_endings;
    engine::Pickers::Answer m_answer;
    std::string m_folder, m_chosen;
    std::vector<Entry> m_entries;
    double m_lastPress = 0;
    double m_lastOpening = -1;  // of a folder, by a press on its row
};

// The desktop's own dialogs, in the look of the program.
class PanelPickers : public engine::Pickers {
public:
    void PickFile(std::vector<std::string> endings, Answer answer) override;
    void PickFolder(Answer answer) override;
};

// "Saved at …": open it, or show it in its folder.
class PanelShareSheet : public engine::ShareSheet {
public:
    void Share(const std::string& path, const std::string& subject, const std::string& title) override;
};

}  // namespace ostrel
