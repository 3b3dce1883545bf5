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
#include "navigation/side_menu/cloud_sync_status_icon_behaviour.h"
#include "navigation/side_menu/kit_template_button_behaviour.h"
#include "navigation/side_menu/side_menu_custom_or_custom_bundle_button_behaviour.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/side_menu/team_list.h"

namespace ostrel {

struct SideMenuManager::Parts {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = engine::Object;
    using Button = UI_ButtonBase;

    Ref<engine::Group> MainFadeGroup;
    Ref<Button> BackGround;
    Ref<Object> MainPanel, content;
    Ref<Button> SideMenuButton;
    Ref<engine::Group> SideMenuButtonGroup;
    Ref<engine::Icon> SideMenuButton_Image;

    // The teams.
    Ref<engine::Group> TeamTab_FadeGroup;
    Ref<UI_InputField> TeamTab_NameFilter;
    Ref<engine::Tabs> teamOrder;
    Ref<TeamList> teamList;

    // The content of a team or of a bundle: header, tiles and the form of the chosen one.
    Ref<engine::Group> SetupTab_FadeGroup;
    Ref<Button> backSetup;
    Ref<FadingPicture> teamLogo;
    Ref<Object> baseTeamLogo, incompatibleSavedataIcon;
    Ref<CloudSyncStatusIconBehaviour> teamSyncIcon;
    Ref<UI_InputField> SetupTab_TeamNameInput, SetupTab_TeamInfoInput;
    Ref<Button> SetupTab_EditTeamLogoButton, PDFButton, altroTeam;
    Ref<engine::ScrollView> SetupTab_ScrollView;
    Ref<Object> entries;  // the grid
    Ref<Button> PlusSetupButton, PlusKitButton;
    Ref<UI_Text> PlusSetupLabel;
    Ref<Object> noSaves;
    Ref<engine::Group> SetupTab_CurrentSetupFadeGroup;  // the form area

    // The form of the bundle that is shown.
    Ref<Object> buttonCustomBundle;
    Ref<UI_InputField> BundleNameInputField, BundleDetailsInputField;
    Ref<UI_Text> SaveCodeText_Setup, RealSaveCodeText_Setup, OriginalSaveCodeText_Setup, SetupPanel_LastEditText;
    Ref<CloudSyncStatusIconBehaviour> SetupPanel_CloudSyncIcon;
    Ref<engine::Badge> CFStatusContainer, customBundleRevisionLabel;
    Ref<Button> CustomFlowButton, SendToStoreButton_Setup, ExportZipBundleButton, OpenInTessalyButton_Custom,
        altroCustomBundle;

    // The form of a design.
    Ref<Object> SetupTab_SetupPanel;
    Ref<FadingPicture> SetupTab_CurrentSetupScreenshot;
    Ref<UI_Text> ProductNameText, customLastEdit;
    Ref<UI_Text> FittingLabel, MaterialLabel, FabricLabel, SizesLabel, FittingText, MaterialText, FabricText, SizesText;
    Ref<Button> category;
    Ref<UI_InputField> SetupTab_SetupDetailsInput;
    Ref<engine::Badge> OutdatedLabel;
    Ref<Button> EditSetupButton, altroCustom;

    // The form of a kit.
    Ref<Object> SetupTab_KitPanel;
    Ref<engine::Group> KitInputFieldsFadeGroup;
    Ref<UI_InputField> SetupTab_KitNameInput, SetupTab_KitInfoInput, SetupTab_KitDetailsInput;
    Ref<UI_Text> SubkitsLabel, ProductsLabel, CustomsLabel, SubkitsText, ProductsText, CustomsText;
    Ref<UI_Text> SaveCodeText_Kit, saveCodeLabel, KitPanel_LastEditText;
    Ref<CloudSyncStatusIconBehaviour> KitPanel_CloudSyncIcon;
    Ref<engine::Badge> clubShopStatusContainer, revisionLabel, OutdatedKitLabel;
    Ref<Button> EditKitButton, ClubShopButton, ExportZipKitButton, SendToStoreButton_Kit, OpenInTessalyButton_Catalog,
        altroCatalog;

    std::shared_ptr<const engine::Template> saveTile, kitTile;

    // Made for what is shown.
    using BundleButton = SideMenuCustomOrCustomBundleButtonBehaviour;
    using KitButton = KitTemplateButtonBehaviour;
    std::vector<Ref<BundleButton>> InstantiatedCustomBundleButtons, InstantiatedPreviewCustomBundleButtons,
        InstantiatedCustomProductButtons;
    std::vector<Ref<KitButton>> InstantiatedKitButtons, InstantiatedPreviewKitButtons;

    void Bind(engine::FieldBinder& binder);
    bool IsTyping(std::initializer_list<const UI_InputField*> fields) const;
};

}  // namespace ostrel
