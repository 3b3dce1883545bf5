#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/focus.h"
#include "engine/ui/group.h"

namespace ostrel {

// A sheet over a review screen, with a button that closes it, as Escape does. Its panel starts inactive.
class ReviewOverlay : public engine::Component, public engine::TakesCancel {
public:
    void OnCloseButtonPressed() {
        GetObject().GetOrAdd<engine::Group>()->Close();
        Get<engine::FocusScope>()->GiveBack();
    }

    void OnWake() override { closeButton->onClick.Add(this, &ReviewOverlay::OnCloseButtonPressed); }
    bool OnCancel() override { return OnCloseButtonPressed(), true; }

protected:
    // Enter presses `first`.
    void Show(engine::Button& first) {
        GetObject().GetOrAdd<engine::Group>()->Open();
        Get<engine::FocusScope>()->Take(&first.GetObject());
    }

    UI_PARTS(engine::Button, closeButton);
};

}  // namespace ostrel
