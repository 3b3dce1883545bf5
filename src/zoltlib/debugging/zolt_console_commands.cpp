/*
 * Carries out the console's built-in commands. OnCommandGiven_Base gets the words of a typed line
 * and picks the action by the first; what it does not know goes to ChangeSetting, which shows or
 * changes one of four settings and returns false for other names. Answers go back through Log into
 * the same console.
 */
#include "engine/core/files/files.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "zoltlib/debugging/zolt_console.h"
#include "zoltlib/utilities/delayer.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {

void ZoltConsole::OnCommandGiven_Base(const Words& words) {
    const std::string command = words.empty() ? "" : words[0];
    engine::Application& application = engine::Application::Current();
    if (command == "help") {
        LogHelp();
    } else if (command == "clear" || command == "cls") {
        // Lines that arrive during the two frames are cleared too.
        Delayer::Frames(this, 2, [this] { Trim(0); });
    } else if (command == "close") {
        ToggleConsole();
    } else if (command == "savelog") {
        SaveLog();
    } else if (command == "restart" || command == "reset") {
        // The text that restart returns is the answer shown to the user.
        Log(application.restart(), engine::LogLevel::Exception, true);
    } else if (command == "quit" || command == "exit") {
        application.Quit();
    } else if (!ChangeSetting(command, words.size() > 1 ? words[1] : "")) {
        // Reached only when ChangeSetting has returned false; a known setting with a bad argument
        // gives its own message there.
        Log("Unknown command: \"" + engine::EscapeTags(command) + "\"", engine::LogLevel::Error);
    }
}

// Without an argument it tells the present value. False: no setting has that name.
bool ZoltConsole::ChangeSetting(const std::string& command, const std::string& argument) {
    using engine::Format;
    engine::Clock& clock = GetWorld().GetClock();
    // Serves both as the list of known names and as the answers for a command without an argument.
    const std::map<std::string, std::string> present{
        {"fontsize", Format("Current console font size: {0}", fontSize)},
        {"height", Format("Current console height%: {0}", heightScreenPercent)},
        {"stacktrace", Format("Current stacktrace printing flag: {0}", printStackTrace)},
        {"timescale", Format("Current timescale: {0}", clock.TimeScale())}};
    if (!present.contains(command)) return false;
    const auto whole = engine::ParseInt(argument);
    const auto decimal = engine::ParseFloat(argument);
    // Comes before the number check, since an empty argument is a question and not a bad number.
    if (argument.empty()) {
        Log(present.at(command), engine::LogLevel::Info);
    } else if (command == "timescale" ? !decimal : !whole) {
        Log(Format("Command \"{0}\" needs NUMERIC arg1 (provided: \"{1}\")", command, engine::EscapeTags(argument)),
            engine::LogLevel::Exception);
    } else if (command == "timescale") {
        // Zero and negative values become 0.01, so a command cannot stop the clock or turn it
        // back.
        clock.SetTimeScale(*decimal > 0 ? *decimal : 0.01f);
        Log(Format("TimeScale set to: {0}", clock.TimeScale()));
    } else if (command == "stacktrace") {
        // The assignment happens inside the call, so the answer gives the value as stored: 7 is
        // reported as true, and below a font size of 99 as 70.
        Log(Format("Console print stacktrace: {0}", printStackTrace = *whole > 0));
    } else if (command == "fontsize") {
        Log(Format("Console font size: {0}", fontSize = std::clamp(*whole, 10, 70)));
        UpdateSizeData();
    } else {
        Log(Format("Console height% : {0}", heightScreenPercent = std::clamp(*whole, 10, 80)));
        UpdateSizeData();
        // Show ignores a call for the present state, so the open console is closed first. The
        // second call then starts a new slide from the present position to the open one at the new
        // height.
        Show(false);
        Show(true);
    }
    return true;
}

void ZoltConsole::SaveLog() {
    std::string text;
    // Only lines still in the buffer are saved, without their tags.
    for (const Entry& line : m_entries) text += "\n" + ZoltUtils::StripHTML(line.text);
    const std::string path = engine::JoinPath(engine::Application::Current().FilesFolder(),
                                              "Logs/log_" + ZoltUtils::GetIsoDate(false, true, true) + ".txt");
    // Success is told in the console alone, while a failure goes to the engine's log.
    const engine::FileResult written = engine::WriteFileAtomically(path, text);
    written ? Log("Log saved as: \n" + engine::EscapeTags(path)) : engine::LogError(written.message);
}

void ZoltConsole::LogHelp() {
    Log("<b> Available commands:</b>\n\n"
        "---- CONSOLE RELATED ----\n"
        "• <b>clear/cls</b>\n"
        "• <b>close</b>\n"
        "• <b>fontsize</b> [10-70]\n"
        "• <b>height</b> [10-80]\n"
        "• <b>savelog</b>\n"
        "• <b>stacktrace</b> [0,1]\n\n"
        "---- APPLICATION RELATED ----\n"
        "• <b>timescale</b> [N]\n"
        "• <b>restart/reset</b> (BUILD ONLY)\n"
        "• <b>quit/exit</b>");
}

}  // namespace ostrel
