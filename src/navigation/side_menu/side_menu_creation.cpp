// New teams, custom bundles, designs and kits.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"

#include "central/manager/kit_builder.h"
#include "central/manager/store_edit.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/open_editors.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "savedata/ostrel_savedata.h"

namespace ostrel {

bool SideMenuManager::IsPlusInCooldown() const {
    const bool waits = GetWorld().GetClock().Time() < m_cooldownEnd;
    if (waits) engine::Log("Plus Button in cooldown");
    return waits;
}

void SideMenuManager::StartPlusButtonCooldown() {
    m_cooldownEnd = GetWorld().GetClock().Time() + plusButtonCooldown;
}

// --- teams

void SideMenuManager::OnPlusTeamButtonPressed() {
    if (IsPlusInCooldown()) return;
    const auto create = [this](const std::string& name) {
        m_parts->TeamTab_NameFilter->SetTextWithoutNotify({});
        ApplyTeamNameFilter();
        const Team team = std::make_shared<SavedataTeam>(engine::NewGuid());
        team->SetName(name);
        const auto* users = OstrelUserManager::Self();
        const auto user = users ? users->GetCurrentUserData() : nullptr;
        team->OwnerID = user && !user->IsGuest() ? user->StoreID : std::string();
        GameplayManager::Self()->CurrentSavedata().GetAllTeams().push_back(team);
        StoreEdit(team);
        OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::FileManager,
                                           OstrelAnalytics::OstrelAnalyticAction::TeamCreated);
        StartPlusButtonCooldown();
        SelectTeam(team);
    };
    AskForName("TEAM_NAME_TITLE", "TEAM_NAME_MESSAGE", "TEAM_NAME_PLACEHOLDER", 40, create);
}

// --- custom bundles, and designs in them

void SideMenuManager::OnPlusSetupButtonPressed() {
    if (IsPlusInCooldown()) return;
    if (m_copies.bundle) return CopyBundleToShownTeam(m_copies.bundle);
    if (CurrentTab == Tab::CUSTOMBUNDLE_CONTENT) return AddCustomToBundle();
    const auto create = [this](const std::string& name) { CreateCustomBundle(name); };
    AskForName("CUSTOM_NAME_TITLE", "CUSTOM_NAME_MESSAGE", "CUSTOM_NAME_PLACEHOLDER", 40, create);
}

void SideMenuManager::AddCustomToBundle() {
    const CustomBundle bundle = currentSelectedBundle;
    if (bundle->WFStatus != WorkflowStatus::DEFAULT)
        return Tell("CANT_ADD_CUSTOM_IN_BUNDLE_WF", "CANT_ADD_CUSTOM_IN_BUNDLE_WF_MESSAGE");
    if (bundle->ContainsOldVersionCustom()) {
        Tell("CANT_ADD_CUSTOM_IN_BUNDLE_OlDVERSION", "CANT_ADD_CUSTOM_IN_BUNDLE_OLDVERSION_MESSAGE");
        return OnBackSetupButtonPressed();
    }
    Unselect({}, {});  // the question would offer the category of the chosen design
    AskForCategory([this, bundle](const Category& category) {
        SaveCustomFromConfigurator(bundle, category.second, category.first);
        OpenCustomBundle(bundle, false);
    });
}

void SideMenuManager::CreateCustomBundle(const std::string& name) {
    const auto make = [this, name] {
        const auto bundle = std::make_shared<SavedataCustomBundle>();
        bundle->SetName(name);
        CurrentSelectedTeam->AddCustomBundle(bundle);
        currentSelectedBundle = bundle;
        return bundle;
    };
    if (m_copies.custom) {
        const Custom source = m_copies.custom;
        OfferCopy({});
        const CustomBundle bundle = make();
        if (IsStored(source) && GameplayManager::Self()->DuplicateCustomToBundle(source, bundle, true))
            return OpenCustomBundle(bundle, false);
        CurrentSelectedTeam->RemoveCustomBundle(bundle);
        CompileSelectedTeamContentPanel(true);
        return Tell("CUSTOMBUNDLE_DUPLICATION_ERROR", "CUSTOMBUNDLE_DUPLICATION_ERROR_MESSAGE");
    }
    AskForCategory([this, make](const Category& category) {
        const CustomBundle bundle = make();
        StartPlusButtonCooldown();
        SaveCustomFromConfigurator(bundle, category.second, category.first);
        OpenCustomBundle(bundle, false);
    });
}

// --- kits

void SideMenuManager::OnPlusKitButtonPressed() {
    if (IsPlusInCooldown()) return;
    const auto create = [this](const std::string& name) {
        if (!name.empty()) CreateKit(name);
    };
    AskForName("BROCHURE_NAME_TITLE", "BROCHURE_NAME_MESSAGE", "BROCHURE_NAME_TITLE", 40, create);
}

// A copy that waits for its place goes on waiting.
void SideMenuManager::CreateKit(const std::string& name) {
    SetLoading(true);
    const Kit kit = std::make_shared<SavedataKit>();
    kit->SetID(engine::NewGuid());
    CurrentSelectedSaveData = {};
    kit->SetName(name);
    CurrentSelectedTeam->AddKit(kit);  // its files go into the team's folder
    IKitBuilder& builder = *IKitBuilder::Find();
    if (!builder.CompileNewKit(kit)) {  // the temporary one stays on the screen
        GameplayManager::Self()->DeleteLocalKitData(kit);
        CurrentSelectedTeam->RemoveKit(kit);
        return SetLoading(false);
    }
    builder.CompileKitBuilderWithSavedata(kit);
    builder.GenerateUniformsScreenshots(kit, kit->GetAllUniforms(), false, false,
                                        engine::Guard(this, [this, kit] { FinishKit(kit); }));
}

void SideMenuManager::FinishKit(const Kit& kit) {
    SetLoading(false);
    if (!IsStored(kit)) return;  // its pictures took their time
    kit->UpdateUniformsSKU();
    StoreEdit(kit);
    IKitBuilder::Find()->UpdateAllThumbs();
    CurrentSelectedSaveData = kit;
    CompileSelectedTeamContentPanel();
}

}  // namespace ostrel
