#pragma once
#include "central/manager/open_work.h"
#include "engine/ui/pointer.h"
#include "foundation/screens/screen.h"
#include "patches/editor/colors/cf_color_scroller_controller.h"
#include "patches/editor/patch_configurator_logo_library_panel.h"

namespace ostrel {

class CFPatchData;

// The frame of the patch editor: the patch and its products on the left, the library's profiles on the right, and
// between them the form of the flow that has opened it. Leaving without "confirm" drops what was entered, after a
// question; so do signing out and quitting.
class PatchConfigurator : public Screen<PatchConfigurator>, public IOpenWork, public engine::TakesCancel {
public:
    void Compile(std::shared_ptr<CSPatchData> patch, std::optional<PatchPlace> singleArea);
    void Compile(std::shared_ptr<CFPatchData> patch);
    void ClosePanel();  // without a question, back to the screen below, which is refreshed first
    void ForceQuit();
    void StoreAndClose() override { ForceQuit(); }
    bool WouldLoseWork() override { return m_form && m_form->HasChanges(); }

    // --- for the forms
    void OnPatchEdited();  // badge, products and profiles follow
    void ShowColorPickerModal();
    const PatchConfiguratorLogoLibraryPanel& Library() const { return *logoLibraryPanel; }

    void OnWake() override;
    void OnClose() override { ResetTabs(); }
    std::string UnsavedWork() const override;
    bool OnCancel() override;

private:
    void Prepare();
    void ShowForm(PatchSubForm& form);
    void ResetTabs();
    void SetExpanded(bool expanded);
    void CompilePatchStatusIcon();

    UI_PARTS(UI_Text, pageTitle);
    UI_PARTS(UI_ButtonBase, backButton, expandButton);
    UI_PARTS(engine::Object, productColumn, formColumn, PatchConfiguratorClubShop, PatchConfiguratorCustom);
    UI_PARTS(PatchPicture, picture);
    UI_PARTS(PatchStatusIcon, statusIcon);
    UI_PARTS(PatchConfiguratorProductsPanel, productsPanel);
    UI_PARTS(PatchConfiguratorLogoLibraryPanel, logoLibraryPanel);
    UI_PARTS(CFColorScrollerController, colorpickerController);
    // Parts of the width. Expanded, the products also get the room of the profiles.
    float productsWidth = 0.275f, formWidth = 0.5f;
    UI_FIELDS(productsWidth, formWidth)

    engine::Ref<PatchSubForm> m_form;  // none while it is closed
    bool isExpanded = false;
};

}  // namespace ostrel
