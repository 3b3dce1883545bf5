#pragma once
#include <iosfwd>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/driver/program.h"
#include "engine/driver/words.h"
#include "engine/ui/fingers.h"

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
    using Command = void (Driver::*)(Words&);

    // Time, the screen and the world around the program.
    void Settle(Words&);
    void Wait(Words& words);
    void Expect(Words& words);
    void Refuse(Words& words);
    void ExpectDisabled(Words& words);
    void PrintTree(Words& words);
    void PrintMemory(Words&);
    void TimePress(Words& words);
    void Shot(Words& words);
    void Compare(Words& words);
    void Show(Words& words);
    void Pick(Words& words);
    void Restart(Words&);
    void CloseWindow(Words&);
    void GoOffline(Words&);
    void GoOnline(Words&);
    void Allow(Words& words);
    void Set(Words& words);
    void TellServer(Words& words);
    void Step();
    void StepSeconds(double seconds);
    bool IsMoving();
    struct Watched {
        double first = 0, longest = 0,
               all = 0;  // milliseconds: the first frame, the longest one, until all was at rest
    };
    Watched WatchUntilRest();
    bool IsShown(const std::string& text);
    void CheckScreenAndLog();

    // Mouse, fingers and keys (gestures.cpp). Points are in canvas units.
    void Press(Words& words);
    void Move(Words& words);
    void Release(Words&);
    void Tap(Words& words);
    void Hold(Words& words);
    void Drag(Words& words);
    void RightClick(Words& words);
    void Wheel(Words& words);
    void Reach(Words& words);
    void TouchDown(Words& words);
    void Slide(Words& words);
    void Lift(Words& words);
    void PressKey(Words& words);
    void KeyDown(Words& words);
    void KeyUp(Words& words);
    void Type(Words& words);
    glm::vec2 TakePressPoint(Words& words);
    glm::vec2 TakePlace(Words& words, glm::vec2 from);
    int TakeFinger(Words& words, bool mustBeDown);
    void PressAt(glm::vec2 point, PointerButton button = PointerButton::Left);
    void Send(InputEvent::Kind kind, PointerButton button = PointerButton::Left);
    void SendTouch(int finger, TouchPhase phase, glm::vec2 point);
    void SendKey(InputEvent::Kind kind, std::string_view name);
    void Strike(std::string_view keys);

    static const std::map<std::string_view, Command> kCommands;
    DrivenProgram& m_program;
    std::ostream& m_output;
    std::vector<std::string> m_allowed;
    std::vector<std::string> m_errors;
    int m_listener;
    glm::vec2 m_mouse{0};
    Fingers m_fingers;
    std::map<int, glm::vec2> m_fingerPoints;  // of those that are down
};

}  // namespace engine
