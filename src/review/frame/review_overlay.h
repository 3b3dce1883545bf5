#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "engine/ui/interface.h"

namespace ostrel {

// A sheet over a review screen, with a button that closes it, as Escape does. Its panel starts inactive.
class ReviewOverlay : public engine::Component, public engine::TakesCancel {
public:
    void OnCloseButtonPressed() {
        GetObject().GetOrAdd<engine::Group>()->Close();
        const engine::Object* selected = Keyboard().Selected();
        if (selected && selected->IsBelow(GetObject())) Keyboard().Select(m_focusBefore.Get());
    }

    void OnWake() override { closeButton->onClick.Add(this, &ReviewOverlay::OnCloseButtonPressed); }
    bool OnCancel() override { return OnCloseButtonPressed(), true; }

protected:
    // Enter presses `first`.
    void Show(engine::Button& first) {
        GetObject().GetOrAdd<engine::Group>()->Open();
        m_focusBefore = Keyboard().Selected();
        Keyboard().Select(&first.GetObject());
    }

    UI_PARTS(engine::Button, closeButton);

private:
    engine::Focus& Keyboard() const { return engine::Interface::Of(GetWorld()).GetFocus(); }
    engine::Ref<engine::Object> m_focusBefore;
};

}  // namespace ostrel
