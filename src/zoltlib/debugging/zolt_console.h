#pragma once
#include <deque>

#include "engine/core/findable.h"
#include "engine/core/log.h"
#include "engine/scene/scene_fields.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/scroll_view.h"

namespace ostrel {

// The log and a command line, sliding down from the top of the screen. The panel "ZoltConsole".
class ZoltConsole : public engine::Component, public engine::Findable<ZoltConsole> {
public:
    using Level = std::optional<engine::LogLevel>;
    using Words = std::vector<std::string>;

    int buffer = 100;  // lines that it keeps
    int heightScreenPercent = 25;
    int fontSize = 35;
    bool printTimeStamp = true, printStackTrace = true;
    engine::Key toggleKey = engine::Key::Backslash;
    bool showLevelInfo = true, showLevelWarning = false, showLevelError = true;
    bool worksInBuild = false;  // else it removes itself
    SCENE_FIELDS(buffer, heightScreenPercent, fontSize, printTimeStamp, printStackTrace, toggleKey, showLevelInfo,
                 showLevelWarning, showLevelError, worksInBuild)
    engine::Event<const Words&> onCommandGiven;  // the built-in commands listen first

    // With tags. What also goes to the engine's log comes back from there, and shows twice.
    void Log(const std::string& text, Level level = {}, bool printToEngineLog = false);
    static void Log(Level level, const std::string& text, bool printToEngineLog = false);
    void ExecuteCommand(const std::string& text);
    void OnCommandGiven_Base(const Words& words);
    void Show(bool show);
    void ToggleConsole() { Show(!m_isOpen); }
    bool isShown() const { return m_isOpen && m_slide >= 1; }

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct Entry {
        std::string text;
        std::optional<engine::Colour> colour;
        int number = 0;
        engine::Ref<engine::Label> label;  // made at the end of the frame: lines come at any moment
    };
    void OnApplicationLog(const engine::LogLine& line);
    void UpdateSizeData();
    void UpdateShowingStatus();
    void CheckInputFieldCommands();
    void Recall(int index);
    void Trim(size_t lines);
    bool ChangeSetting(const std::string& command, const std::string& argument);
    void SaveLog();
    void LogHelp();
    float HiddenY() const { return console->GetRect().Size().y + 10; }

    UI_PARTS(engine::Group, console);
    UI_PARTS(engine::ScrollView, scroll);
    UI_PARTS(engine::InputField, inputField);
    UI_PARTS(engine::Template, entry);
    std::deque<Entry> m_entries;
    int m_entriesCounterTotal = 0;
    bool m_needsLayout = false;
    Words m_commandBuffer;
    int m_commandIndex = 0;
    int m_listener = 0;
    bool m_isOpen = false;
    float m_slide = 1, m_startY = 0, m_startOpacity = 0;
};

}  // namespace ostrel
