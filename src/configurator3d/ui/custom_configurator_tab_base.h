#pragma once
#include <functional>

#include "engine/core/fields.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

NAMED_ENUM(ConfiguratorSideTab, NONE = 0, PRODUCT = 1, ASSIGNCOLOR = 10, ASSIGNTEMPLATE = 11, ADDPRODUCT = 20,
           PATCHAREASELECTION = 30, PATCHEDIT = 31, LOGOLIBRARY = 32)

// A page of the side panel. They lie over one another: a hidden one stays as it is.
class CustomConfigurator_TabBase : public engine::Component, public engine::TakesCancel {
public:
    using SideTab = ConfiguratorSideTab;
    std::function<void()> onBackCallback;

    virtual void Init();
    virtual void Show(bool show);
    bool IsActive() const;
    void OnBackButtonPressed();
    SideTab GetSideTabType() const { return sideTabType; }

    void OnWake() override { Init(); }
    bool OnCancel() override;  // as its back button

protected:
    UI_PARTS(UI_Text, tabTitleText);
    UI_PARTS(UI_Button, backButton);  // the main tab has none
    SideTab sideTabType = SideTab::NONE;
    engine::Ref<engine::Group> canvasGroup;
    UI_FIELDS(sideTabType)
};

}  // namespace ostrel
