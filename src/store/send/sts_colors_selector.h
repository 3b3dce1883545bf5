#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/focus.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "refdata/tables/catalogue_tables.h"

namespace ostrel {

// The brand's colours, over the contact form.
class STSColorsSelector : public engine::Component, public engine::TakesCancel {
public:
    using ColorAction = std::function<void(const OstrelColorDescriptor&)>;

    void Ask(ColorAction onChosen);
    void Hide() { Close(0); }

    void OnWake() override;
    bool OnCancel() override { return Close(), true; }

private:
    void Close(float seconds = -1) {
        Tab().SetOpen(false, seconds);
        Get<engine::FocusScope>()->GiveBack();
    }
    engine::Group& Tab() const { return *GetObject().Get<engine::Group>(); }

    UI_PARTS(engine::Button, closeColors);
    UI_PARTS(engine::ScrollView, colorButtonContainer);
    UI_PARTS(engine::Template, colorButton);
    ColorAction m_onChosen;
};

}  // namespace ostrel
