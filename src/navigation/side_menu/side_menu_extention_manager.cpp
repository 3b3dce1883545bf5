#include "navigation/side_menu/side_menu_extention_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/compatibility.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "customflow/screen/bundle_revisions.h"
#include "engine/core/text/text.h"
#include "engine/ui/theme.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/text_catalog.h"
#include "navigation/open_editors.h"
#include "navigation/services.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/side_menu/side_menu_template_button_behaviour.h"
#include "savedata/savedata_team.h"

namespace ostrel {

namespace {

std::string GetShopType() {
    const auto* users = OstrelUserManager::Self();
    const auto type = users ? users->GetCurrentUserData()->StoreUserType : OstrelUserData::StoreType::Null;
    return type == OstrelUserData::StoreType::Null ? "-" : engine::MemberName(type);
}

std::string GetInfo() {
    return TextOf("SIDE_MENU_EXTENTION_INFO_LABEL_CUSTOM_AND_TEAM", GetShopType());
}

bool IsSyncing(const std::shared_ptr<ICloudSave>& save) {
    return GetStatusToShow(save, true) == SaveUISyncStatus::Syncing;
}

}  // namespace

void SideMenuExtentionManager::OnWake() {
    closeButton->onClick.Add(this, [this] { Close(); });
}

void SideMenuExtentionManager::OpenEmpty(const char* titleKey, std::string info) {
    Open();
    for (const auto& button : Buttons) button->GetObject().SetActive(false);
    mainSectionTitle_Label->SetText(TextOf(titleKey));
    infoLabel->SetText(std::move(info));
}

void SideMenuExtentionManager::AddButton(const char* textKey, bool isEnabled, std::function<void()> onClick) {
    const auto isFree = [](const auto& button) { return !button->GetObject().IsActive(); };
    auto found = std::find_if(Buttons.begin(), Buttons.end(), isFree);
    if (found == Buttons.end())
        found = Buttons.insert(found, engine::Instantiate(*buttonTemplate, *mainPanelContainer)->Get<UI_ButtonBase>());
    UI_ButtonBase& button = **found;
    button.GetObject().SetActive(true);
    button.GetObject().SetName(std::string(textKey) + "_BUTTON");
    button.SetText(TextOf(textKey));
    button.onClick.RemoveAll();
    button.onClick.Add(this, std::move(onClick));
    button.Interactable(isEnabled);
}

void SideMenuExtentionManager::OpenCatalog(const std::shared_ptr<SavedataKit>& kit) {
    if (!kit) return;
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CATALOG",
              TextOf("SIDE_MENU_EXTENTION_INFO_LABEL_CATALOG", NameOfWorkflow(kit->CSPatchWorkflow), GetShopType()));
    AddButton("NEW_REVISION",
              ClubShopRights::CanCreateNewRevision(*OstrelUserManager::Self()->GetCurrentUserData(), *kit),
              [] { SideMenuManager::Self()->OnNewReviewButtonPressed(); });
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", !IsSyncing(kit) && KitInBuilder() != kit, ShowNotAvailableYet);
    AddButton("DUPLICATE", true, ShowNotAvailableYet);
}

void SideMenuExtentionManager::OpenCustomBundle(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    if (!bundle) return;
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CUSTOM_BUNDLE", GetInfo());
    const auto open = CustomInConfigurator();
    const bool isBeingEdited = open && !IsCustomInConfiguratorTemporary() && open->GetBundle() == bundle;
    const bool isSyncing = IsSyncing(bundle);
    const bool hasCustoms = !bundle->Customs.empty();
    AddButton("NEW_REVISION", CanCreateNewCustomBundleRevision(*bundle), [this, bundle] {
        if (IsSyncing(bundle)) return Tell("NEW_REVISION_CONFIRM_MODAL_TITLE", "WAIT_FOR_SYNC_ON_THIS_SAVE_TO_FINISH");
        OfferNewRevision(this, bundle);
    });
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON",
              !isBeingEdited && bundle->WFStatus == WorkflowStatus::DEFAULT && !isSyncing, ShowNotAvailableYet);
    AddButton("DUPLICATE", !IsConfiguratorOpen() && !isSyncing && hasCustoms, ShowNotAvailableYet);
    if (bundle->ContainsOldVersionCustom()) AddButton("SIDE_MENU_EXTENTION_UPDATE_TO_QVD_6", true, ShowNotAvailableYet);
}

void SideMenuExtentionManager::OpenCustom(const std::shared_ptr<SavedataCustom>& custom) {
    if (!custom) return;
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CUSTOM", GetInfo());
    const auto bundle = custom->GetBundle();
    const bool isSyncing = IsSyncing(bundle);
    const bool isDraft = bundle && bundle->WFStatus == WorkflowStatus::DEFAULT;
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", isDraft && !isSyncing && CustomInConfigurator() != custom,
              ShowNotAvailableYet);
    AddButton("DUPLICATE", !IsConfiguratorOpen() && !isSyncing && IsFullyCompatible(*custom), ShowNotAvailableYet);
}

void SideMenuExtentionManager::OpenTeam(const std::shared_ptr<SavedataTeam>& team) {
    if (!team) return;
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_TEAM", GetInfo());
    const auto custom = CustomInConfigurator();
    const auto kit = KitInBuilder();
    const auto bundle = custom ? custom->GetBundle() : nullptr;
    const bool isInEditor =
        (bundle && team->ContainsCustomBundleByID(bundle->ID)) || (kit && team->GetKitByID(kit->ID));
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", !isInEditor && !IsSyncing(team), ShowNotAvailableYet);
}

}  // namespace ostrel
