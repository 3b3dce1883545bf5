#pragma once
#include <functional>
#include <iosfwd>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/driver/program.h"
#include "engine/ui/input.h"

namespace engine {

// Uses a program as a person would, one command a line (docs/driver.md lists them), on stepped time.
class Driver {
public:
    Driver(DrivenProgram& program, std::ostream& output);
    ~Driver();

    // Runs all lines; false at the first one that fails, after saying which and why.
    bool Run(std::istream& commands);
    // One line; the reason when it failed, else empty.
    std::string Do(std::string_view line);

private:
    struct Failure {
        std::string reason;
    };
    using Words = std::vector<std::string>;  // quoted ones keep their quotes
    using Command = void (Driver::*)(const Words&);

    void Settle(const Words&);
    void Wait(const Words& words);
    void Tap(const Words& words);
    void Hold(const Words& words);
    void Drag(const Words& words);
    void Type(const Words& words);
    void PressKey(const Words& words);
    void Expect(const Words& words);
    void Refuse(const Words& words);
    void PrintTree(const Words& words);
    void Shot(const Words& words);
    void Compare(const Words& words);
    void Show(const Words& words);
    void Pick(const Words& words);
    void Restart(const Words&);
    void GoOffline(const Words&);
    void GoOnline(const Words&);
    void Allow(const Words& words);
    void Set(const Words& words);
    void TellServer(const Words& words);

    void Step();
    void StepSeconds(double seconds);
    glm::vec2 PressPoint(const std::string& target);
    void Send(InputEvent::Kind kind, glm::vec2 canvasPoint);
    void SendKey(Key key);
    bool IsShown(const std::string& text);
    void CheckScreenAndLog();

    static const std::map<std::string_view, Command> kCommands;
    DrivenProgram& m_program;
    std::ostream& m_output;
    std::vector<std::string> m_allowed;
    std::vector<std::string> m_errors;
    int m_listener;
};

// The quoted part of "text" without its quotes; other words as they are.
std::string Unquote(const std::string& word);

}  // namespace engine
