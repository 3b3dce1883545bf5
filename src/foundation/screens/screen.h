#pragma once
#include <functional>
#include <string>

#include "engine/core/fields.h"
#include "engine/core/findable.h"
#include "engine/core/guard.h"
#include "foundation/screens/layers.h"

namespace ostrel {

struct Question;

// The component at the root of a large panel. It is there from the start, for Self() and for the interfaces that it
// implements; its parts are built, and OnWake runs, when it is first opened. Until then they read empty.
class ScreenBase : public engine::Component {
public:
    // With a fade, as Group::Open and Group::Close. However a screen closes, it stores and lets go of its work within
    // the call (OnClose); a conflict, a sign-out and the end of the program follow right after it.
    void Open(std::function<void()> done = {}) { SetOpen(true, false, std::move(done)); }
    void Close(std::function<void()> done = {}) { SetOpen(false, false, std::move(done)); }
    void SetOpen(bool open, bool immediate, std::function<void()> done = {});
    bool IsOpen() const;  // from the beginning of Open to the beginning of Close

    // For whatever the user does that closes the screen, or turns it to other work. They are asked first when something
    // would be lost. A step that has a question of its own adds the warning to that.
    void AskToLeave(std::function<void()> leave);
    Question BeforeLeaving(Question question);

    // Owns questions and requests about its work: they end when it closes, or turns to other work.
    engine::Owner WhileOpen() const { return m_whileOpen.Current(); }
    void TurnToOtherWork() { m_whileOpen.Drop(); }

    // For a screen that is filled before it is opened: builds and wakes it, once, and leaves it hidden.
    void Build();
    bool IsBuilt() const { return m_unbuiltPanel.empty(); }

protected:
    void EndTyping();          // fields hand over what they hold
    float m_fadeSeconds = -1;  // negative: the theme's

    // What was being typed has been handed over, and nobody waits for answers any more.
    virtual void OnClose() {}
    // What closing would lose, in words for the user.
    virtual std::string UnsavedWork() const { return {}; }

private:
    template <class T>
    friend T* AddScreen(engine::Object& scene, const std::string& panel, int layer);
    static engine::Object& AddRoot(engine::Object& scene, const std::string& panel, int layer);
    bool BuildParts();
    void LetGo();

    std::string m_unbuiltPanel;
    bool m_isLettingGo = false;
    engine::LatestRequest m_whileOpen{this};
};

template <class T>
class Screen : public ScreenBase, public engine::Findable<T> {};

// On a canvas of its own. `panel` is the file whose root has T as its component.
template <class T>
T* AddScreen(engine::Object& scene, const std::string& panel, int layer) {
    T* screen = ScreenBase::AddRoot(scene, panel, layer).Add<T>();
    screen->m_unbuiltPanel = panel;
    return screen;
}

}  // namespace ostrel
