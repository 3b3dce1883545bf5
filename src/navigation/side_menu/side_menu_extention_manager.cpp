#include "navigation/side_menu/side_menu_extention_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/workflow_kinds.h"
#include "customflow/screen/bundle_revisions.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"
#include "navigation/side_menu/developer_tools.h"
#include "navigation/side_menu/side_menu_manager.h"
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

void LogPanel(const std::string& event) {
    if (LogManager::Self().LogSideMenuExtention) engine::Log("Side Menu Extention: " + event);
}

SideMenuManager& Menu() {
    return *SideMenuManager::Self();
}

}  // namespace

void SideMenuExtentionManager::OnDisable() {
    LogPanel("Close");
}

void SideMenuExtentionManager::OnWake() {
    closeButton->onClick.Add(this, [this] { Close(); });
}

void SideMenuExtentionManager::OpenEmpty(const char* titleKey, std::string info) {
    Open();
    if (auto* tools = IDeveloperTools::Find()) tools->ClosePanel();
    for (const auto& button : Buttons) button->GetObject().SetActive(false);
    mainSectionTitle_Label->SetText(TextOf(titleKey));
    infoLabel->SetText(std::move(info));
}

void SideMenuExtentionManager::PlaceLevelWith(const engine::Rect& button) {
    if (!IsOpen()) return;
    constexpr float kRightOfMenu = 816, kMargin = 24;
    engine::RebuildLayoutNow(*mainPanel);
    const engine::Interface& screen = engine::Interface::Of(GetWorld());
    const float height = mainPanel->GetRect().Size().y, top = button.ToCanvas().Around(button.Local()).Top() + kMargin;
    const float bottom = std::max(kMargin, std::min(top, screen.CanvasSize().y - kMargin) - height);
    mainPanel->GetRect().SetPosition({kRightOfMenu - screen.Bleed().x, bottom});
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
    button.onClick.Add(this, [this, onClick = std::move(onClick)] {
        Close();
        onClick();
    });
    button.Interactable(isEnabled);
}

void SideMenuExtentionManager::AddDeveloperButton(std::shared_ptr<ICloudSave> save,
                                                  std::shared_ptr<SavedataCustom> custom) {
    if (const auto* tools = IDeveloperTools::Find(); save && tools && tools->IsAvailable())
        AddButton("SIDE_MENU_EXTENTION_DEV_MODE", true,
                  [save, custom] { IDeveloperTools::Find()->OpenToolsPanel(*save, custom.get()); });
}

void SideMenuExtentionManager::OpenCatalog(const std::shared_ptr<SavedataKit>& kit) {
    if (!kit) return Close();
    LogPanel("Open Catalog");
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CATALOG",
              TextOf("SIDE_MENU_EXTENTION_INFO_LABEL_CATALOG", NameOfWorkflow(kit->CSPatchWorkflow), GetShopType()));
    AddButton("NEW_REVISION",
              ClubShopRights::CanCreateNewRevision(*OstrelUserManager::Self()->GetCurrentUserData(), *kit),
              [kit] { Menu().OnNewReviewButtonPressed(kit); });
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", CanDelete(kit), [kit] { Menu().OnDeleteKitButtonPressed(kit); });
    AddButton("DUPLICATE", true, [kit] { Menu().OnDuplicateBrochureButtonPressed(kit); });
    AddDeveloperButton(kit);
}

void SideMenuExtentionManager::OpenCustomBundle(const std::shared_ptr<SavedataCustomBundle>& bundle) {
    if (!bundle) return Close();
    LogPanel("Open Bundle");
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CUSTOM_BUNDLE", GetInfo());
    AddButton("NEW_REVISION", CanCreateNewCustomBundleRevision(*bundle) && !bundle->Customs.empty(),
              [bundle] { Menu().OnNewCustomBundleReviewButtonPressed(bundle); });
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", CanDelete(bundle),
              [bundle] { Menu().OnDeleteBundleButtonPressed(bundle); });
    AddButton("DUPLICATE", CanDuplicate(bundle), [bundle] { Menu().OnDuplicateCustomBundleButtonPressed(bundle); });
    if (bundle->ContainsOldVersionCustom())
        AddButton("SIDE_MENU_EXTENTION_UPDATE_TO_QVD_6", true, [bundle] { Menu().UpdateCustomBundleVersion5(bundle); });
    AddDeveloperButton(bundle);
}

void SideMenuExtentionManager::OpenCustom(const std::shared_ptr<SavedataCustom>& custom) {
    if (!custom) return Close();
    LogPanel("Open Custom");
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_CUSTOM", GetInfo());
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", CanDelete(custom),
              [custom] { Menu().OnDeleteSetupButtonPressed(custom); });
    AddButton("DUPLICATE", CanDuplicate(custom), [custom] { Menu().OnDuplicateCustomButtonPressed(custom); });
    AddDeveloperButton(custom->GetBundle(), custom);
}

void SideMenuExtentionManager::OpenTeam(const std::shared_ptr<SavedataTeam>& team) {
    if (!team) return Close();
    LogPanel("Open Team");
    OpenEmpty("SIDE_MENU_EXTENTION_TITLE_TEAM", GetInfo());
    AddButton("SIDE_MENU_EXTENTION_DELETE_BUTTON", CanDelete(team), [team] { Menu().OnDeleteTeamButtonPressed(team); });
    AddDeveloperButton(team);
}

}  // namespace ostrel
