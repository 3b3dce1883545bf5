#pragma once
// Inside of this folder: what the side menu is made of, as data/ui/SideMenu.xml names it.
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/tabs.h"
#include "engine/ui/group.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_text.h"
#include "navigation/side_menu/kit_template_button_behaviour.h"
#include "navigation/side_menu/side_menu_custom_or_custom_bundle_button_behaviour.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/side_menu/team_list.h"
#include "review/cloud_sync_status_icon_behaviour.h"

namespace ostrel {

// Forms are filled again whenever any save of the team has been synchronised.
inline void ShowUnlessTyping(UI_InputField& field, const std::string& text) {
    if (!field.IsEditing()) field.SetTextWithoutNotify(text);
}

struct SideMenuManager::Parts : engine::HasParts {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = engine::Object;
    using Button = UI_ButtonBase;

    UI_PARTS(engine::Group, MainFadeGroup);
    UI_PARTS(Button, BackGround);
    UI_PARTS(Object, MainPanel, content);
    UI_PARTS(Button, SideMenuButton);
    UI_PARTS(engine::Group, SideMenuButtonGroup);
    UI_PARTS(engine::Icon, SideMenuButton_Image);

    // The teams.
    UI_PARTS(engine::Group, TeamTab_FadeGroup);
    UI_PARTS(UI_InputField, TeamTab_NameFilter);
    UI_PARTS(engine::Tabs, teamOrder);
    UI_PARTS(TeamList, teamList);

    // The content of a team or of a bundle: header, tiles and the form of the chosen one.
    UI_PARTS(engine::Group, SetupTab_FadeGroup);
    UI_PARTS(Button, backSetup);
    UI_PARTS(FadingPicture, teamLogo);
    UI_PARTS(Object, baseTeamLogo, incompatibleSavedataIcon);
    UI_PARTS(CloudSyncStatusIconBehaviour, teamSyncIcon);
    UI_PARTS(UI_InputField, SetupTab_TeamNameInput, SetupTab_TeamInfoInput);
    UI_PARTS(Button, SetupTab_EditTeamLogoButton, PDFButton, altroTeam);
    UI_PARTS(engine::ScrollView, SetupTab_ScrollView);
    UI_PARTS(Object, entries);  // the grid
    UI_PARTS(Button, PlusSetupButton, PlusKitButton);
    UI_PARTS(UI_Text, PlusSetupLabel);
    UI_PARTS(Object, noSaves, noDesigns, saveHint);
    UI_PARTS(engine::Group, SetupTab_CurrentSetupFadeGroup);  // the form area

    // The bar at the foot while saves are picked for a brochure, and the one while a copy waits for its place.
    UI_PARTS(Object, SetupTab_MultiSelectionPanel, pendingCopy);
    UI_PARTS(UI_Text, SetupTab_SelectedSetupsLabel, pendingCopyText);
    UI_PARTS(Button, confirmSelection, cancelSelection);

    // The form of the bundle that is shown.
    UI_PARTS(Object, buttonCustomBundle);
    UI_PARTS(UI_InputField, BundleNameInputField, BundleDetailsInputField);
    UI_PARTS(UI_Text, SaveCodeText_Setup, RealSaveCodeText_Setup, OriginalSaveCodeText_Setup, SetupPanel_LastEditText);
    UI_PARTS(CloudSyncStatusIconBehaviour, SetupPanel_CloudSyncIcon);
    UI_PARTS(engine::Badge, CFStatusContainer, customBundleRevisionLabel);
    UI_PARTS(Button, CustomFlowButton, SendToStoreButton_Setup, ExportZipBundleButton, OpenInTessalyButton_Custom,
             altroCustomBundle);

    // The form of a design.
    UI_PARTS(Object, SetupTab_SetupPanel);
    UI_PARTS(FadingPicture, SetupTab_CurrentSetupScreenshot);
    UI_PARTS(UI_Text, ProductNameText, customLastEdit);
    UI_PARTS(UI_Text, FittingLabel, MaterialLabel, FabricLabel, SizesLabel, FittingText, MaterialText, FabricText,
             SizesText);
    UI_PARTS(Button, category);
    UI_PARTS(UI_InputField, SetupTab_SetupDetailsInput);
    UI_PARTS(engine::Badge, OutdatedLabel);
    UI_PARTS(Button, EditSetupButton, altroCustom);

    // The form of a kit.
    UI_PARTS(Object, SetupTab_KitPanel);
    UI_PARTS(engine::Group, KitInputFieldsFadeGroup);
    UI_PARTS(UI_InputField, SetupTab_KitNameInput, SetupTab_KitInfoInput, SetupTab_KitDetailsInput);
    UI_PARTS(UI_Text, SubkitsLabel, ProductsLabel, CustomsLabel, SubkitsText, ProductsText, CustomsText);
    UI_PARTS(UI_Text, SaveCodeText_Kit, saveCodeLabel, KitPanel_LastEditText);
    UI_PARTS(CloudSyncStatusIconBehaviour, KitPanel_CloudSyncIcon);
    UI_PARTS(engine::Badge, clubShopStatusContainer, revisionLabel, OutdatedKitLabel);
    UI_PARTS(Button, EditKitButton, ClubShopButton, ExportZipKitButton, SendToStoreButton_Kit,
             OpenInTessalyButton_Catalog, altroCatalog);

    UI_PARTS(engine::Template, saveTile, kitTile);

    // Made for what is shown.
    using BundleButton = SideMenuCustomOrCustomBundleButtonBehaviour;
    using KitButton = KitTemplateButtonBehaviour;
    std::vector<Ref<BundleButton>> InstantiatedCustomBundleButtons, InstantiatedPreviewCustomBundleButtons,
        InstantiatedCustomProductButtons;
    std::vector<Ref<KitButton>> InstantiatedKitButtons, InstantiatedPreviewKitButtons;

    bool IsTyping(std::initializer_list<const UI_InputField*> fields) const;
    template <class Button, class Record, class RecordOf>
    static Button* TileOf(const std::vector<Ref<Button>>& buttons, const Record& record, RecordOf recordOf) {
        for (const auto& button : buttons)
            if (button && std::invoke(recordOf, *button) == record) return button.Get();
        return nullptr;
    }
};

}  // namespace ostrel
