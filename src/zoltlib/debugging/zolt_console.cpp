/*
 * Shows log lines and takes typed commands in a panel that slides in and out. Lines from the
 * engine's log and from direct calls meet in Log, which filters them and queues an entry;
 * OnLateFrame then trims the queue, makes the missing labels and lays them out once for the frame.
 * Typed text goes through ExecuteCommand, which remembers it, echoes it and raises onCommandGiven
 * with its words. OnWake has to run first, since it connects the events and sets the sizes.
 */
#include "zoltlib/debugging/zolt_console.h"

#include <execinfo.h>

#include "engine/core/text/dates.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "zoltlib/game/zolt_game_settings.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {
namespace {

// How a line of one level looks. Without a colour the label keeps the one of its template.
struct LevelLook {
    const char* prefix;
    std::optional<engine::Colour> colour;
};

// In the order of LogLevel.
const LevelLook kLevelLooks[] = {
    {"<color=gray><b>INFO: </b></color>"},
    {"<color=yellow><b>WARNING: </b></color>", engine::Colour{1, 0.92156863f, 0.015686275f, 1}},
    {"<color=red><b>ERROR: </b></color>", engine::Colour{1, 0, 0, 1}},
    {"<color=magenta><b>ASSERT: </b></color>"},
    {"<color=red><b>EXCEPTION: </b></color>", engine::Colour{1, 0, 0, 1}},
};

// Places in the program's file, for addr2line.
std::string StackTrace() {
    std::array<void*, 10> frames;
    const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
    // backtrace_symbols returns one block from malloc that holds both the pointers and the
    // strings, so a single free releases it. It is null on failure, which gives an empty trace.
    const std::unique_ptr<char*, decltype(&free)> names(backtrace_symbols(frames.data(), count), free);
    return names ? engine::Join({names.get(), names.get() + count}, "\n") : "";
}

}  // namespace

void ZoltConsole::OnWake() {
    if (!worksInBuild) return GetObject().Destroy();
    s_self = this;
    GetObject().GetOrAdd<engine::Canvas>()->order = 32767;
    onCommandGiven.Add(this, &ZoltConsole::OnCommandGiven_Base);
    inputField->onEndEdit.Add(this, &ZoltConsole::ExecuteCommand);
    engine::Interface::Of(GetWorld()).onScreenChanged.Add(this, [this] {
        UpdateSizeData();
        Log("SCREEN RESOLUTION CHANGED -> resizing console.");
    });
    // Must come before the position is set, because HiddenY is taken from the panel's height.
    UpdateSizeData();
    console->GetRect().SetPosition({0, HiddenY()});
    console->SetAll(0, false, false);

    std::string product = engine::Application::Current().name;
    if (const auto* settings = ZoltGameSettings::Self()) product += " " + settings->GetVersionNumber();
    Log("<color=cyan><b>" + product + " console enabled. Type \"help\" for available commands.</b></color>");
}

void ZoltConsole::OnEnable() {
    // The listener captures this, so OnDisable has to remove it before the console goes away.
    m_listener = engine::LogBook::Shared().AddListener([this](const engine::LogLine& line) { OnApplicationLog(line); });
}

void ZoltConsole::OnDisable() {
    engine::LogBook::Shared().RemoveListener(m_listener);
}

void ZoltConsole::OnApplicationLog(const engine::LogLine& line) {
    const bool hasTrace = printStackTrace && line.level >= engine::LogLevel::Error;
    Log(hasTrace ? line.text + "\n" + StackTrace() : line.text, line.level);
}

void ZoltConsole::Log(Level level, const std::string& text, bool printToEngineLog) {
    if (Self()) Self()->Log(text, level, printToEngineLog);
}

void ZoltConsole::Log(const std::string& text, Level level, bool printToEngineLog) {
    using enum engine::LogLevel;
    if (text.empty()) return;
    const std::string trimmed = engine::Trim(text);
    // Assert and Exception are written to the engine's log as Error, and a line without a level as
    // Info. This comes before the filter, so hidden levels are still written.
    if (printToEngineLog) engine::LogBook::Shared().Write(std::min(level.value_or(Info), Error), trimmed);
    // Assert and Exception follow showLevelError; a line without a level always passes.
    if (level && !(level == Info ? showLevelInfo : level == Warning ? showLevelWarning : showLevelError)) return;

    const LevelLook look = level ? kLevelLooks[static_cast<size_t>(*level)] : LevelLook{""};
    const std::string time =
        engine::FormatDate(engine::ToInstant(GetWorld().GetClock().UtcNow()), "HH:mm:ss.fff", engine::Zone::Local);
    const std::string stamp = printTimeStamp ? "<color=orange>[" + time + "]</color> " : "";
    m_entries.push_back({stamp + look.prefix + trimmed, look.colour, ++m_entriesCounterTotal});
    m_needsLayout = true;
}

void ZoltConsole::Trim(size_t lines) {
    // A line that is dropped before its first layout has no label yet.
    for (; m_entries.size() > lines; m_entries.pop_front())
        if (m_entries.front().label) m_entries.front().label->GetObject().Destroy();
}

void ZoltConsole::OnLateFrame() {
    // The flag is cleared before the work, so a line logged meanwhile asks for another layout in
    // the next frame.
    if (!std::exchange(m_needsLayout, false)) return;
    // Trimming first saves making labels for lines that are dropped at once. A negative buffer
    // counts as 0.
    Trim(static_cast<size_t>(std::max(buffer, 0)));
    for (Entry& line : m_entries) {
        if (!line.label) {
            line.label = engine::Instantiate(*entry, scroll->Content())->Get<engine::Label>();
            line.label->GetObject().SetName("_entry_" + std::to_string(line.number));
            line.label->SetText(line.text);
            if (line.colour) line.label->SetColour(*line.colour);
        }
        // Done for old lines as well, so that a new font size reaches all of them.
        line.label->ChangeStyle([this](engine::TextStyle& style) {
            style.size = static_cast<float>(fontSize);
            style.lineHeight = 0;
        });
    }
    engine::RebuildLayoutNow(console->GetObject());
    scroll->SetVerticalPosition(0);
}

void ZoltConsole::UpdateSizeData() {
    const auto screen = static_cast<int>(engine::Interface::Of(GetWorld()).CanvasSize().y);
    // Whole numbers, multiplied before the division: 480 * 25 / 100 is 120, while 25 / 100 alone
    // would be 0.
    console->GetRect().SetHeight(static_cast<float>(screen * heightScreenPercent / 100));
    constexpr float kGap = 8;
    const auto size = static_cast<float>(fontSize);
    const float field = std::ceil(engine::LayOutText("text", {.size = size})->Size().y) * 1.5f;
    inputField->SetTextSize(size);
    inputField->SetFrameHeight(field);
    inputField->GetRect().SetHeight(field);
    scroll->GetRect().SetMargins(0, 0, 0, field + 2 * kGap);
    m_needsLayout = true;
}

void ZoltConsole::Show(bool show) {
    // Asking for the present state does nothing. Otherwise the slide starts from the current
    // position and opacity, so turning round halfway makes no jump.
    if (std::exchange(m_isOpen, show) == show) return;
    m_slide = 0;
    m_startY = console->GetRect().Position().y;
    m_startOpacity = console->Opacity();
    console->SetAll(m_startOpacity, show, show);
    // The text is emptied before editing stops, so the end of editing has no command left to run.
    inputField->SetTextWithoutNotify("");
    show ? inputField->StartEditing() : inputField->StopEditing();
    m_commandIndex = static_cast<int>(m_commandBuffer.size()) - 1;
}

void ZoltConsole::OnFrame() {
    if (m_slide < 1) UpdateShowingStatus();
    if (engine::Interface::Of(GetWorld()).GetInput().WasPressed(toggleKey)) ToggleConsole();
    if (m_isOpen) CheckInputFieldCommands();
}

void ZoltConsole::UpdateShowingStatus() {
    constexpr float kSlideSeconds = 0.5f;
    // Half a second for the whole way: a frame of 0.1 s adds 0.2. The cap at 1 ends the slide
    // exactly at its goal, and isShown waits for it.
    m_slide = std::min(m_slide + GetWorld().GetClock().RealDelta() / kSlideSeconds, 1.0f);
    const float eased = Delayer::CurveEaseInOut(m_slide);
    console->GetRect().SetPosition({0, glm::mix(m_startY, m_isOpen ? 0 : HiddenY(), eased)});
    console->SetOpacity(glm::mix(m_startOpacity, m_isOpen ? 1.0f : 0.0f, eased));
}

void ZoltConsole::CheckInputFieldCommands() {
    const engine::Input& input = engine::Interface::Of(GetWorld()).GetInput();
    if (input.WasPressed(engine::Key::Up)) Recall(m_commandIndex - 1);
    if (input.WasPressed(engine::Key::Down)) Recall(m_commandIndex + 1);
    if (input.IsDown(engine::Key::LeftControl) && input.WasPressed(engine::Key::C)) inputField->SetText("");
}

void ZoltConsole::Recall(int index) {
    const auto count = static_cast<int>(m_commandBuffer.size());
    // The index may stand one step outside the history at either end, where the field is empty.
    // With 10 commands it runs from -1 to 10, and one press the other way is back at a real entry.
    m_commandIndex = std::clamp(index, -1, count);
    inputField->SetText(index >= 0 && index < count ? m_commandBuffer[static_cast<size_t>(index)] : "");
    inputField->MoveCaret(inputField->Text().size());
}

void ZoltConsole::ExecuteCommand(const std::string& text) {
    if (!m_isOpen || text.empty()) return;
    m_commandBuffer.push_back(text);
    m_commandIndex = static_cast<int>(m_commandBuffer.size());
    // Typed tags are escaped, so "<b>" appears as typed instead of changing the style.
    Log("<color=cyan><b># " + engine::EscapeTags(text) + "</b></color>");
    const Words words = engine::Split(text, " ");
    inputField->SetTextWithoutNotify("");
    // Editing starts again before the command runs. The other way round, "close" would leave the
    // field of a closed console in editing.
    inputField->StartEditing();
    onCommandGiven.Raise(words);
}

}  // namespace ostrel
