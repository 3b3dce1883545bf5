// Opening a design in the 3D configurator, and a kit in the kit builder: only a draft, and only when it fits the
// catalogue of today.
#include "accounts/users/user_menu_behaviour.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/kit_builder.h"
#include "central/manager/kit_repair.h"
#include "central/manager/opening.h"
#include "clubshop/screen/stored_kits.h"
#include "configurator2d/configurator_2d.h"
#include "configurator3d/core/design_openings.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "navigation/side_menu/side_menu_parts.h"

namespace ostrel {

void SideMenuManager::OnEditSetupButtonPressed() {
    if (const Custom custom = Selected<SavedataCustom>()) OpenDesign(custom, [this] { ShowHide(false); });
}

void SideMenuManager::OnEditKitButtonPressed() {
    if (const Kit kit = Selected<SavedataKit>()) WantToLoadKitInKitBuilder(kit);
}

void SideMenuManager::WantToLoadKitInKitBuilder(const Kit& kit) {
    if (kit->WFStatus != WorkflowStatus::DEFAULT && kit->WFStatus != WorkflowStatus::REJECTED)
        return Tell("OSTREL_CUSTOM", "CANT_EDIT_BECAUSE_IN_CSFLOW");
    Opening::Begin(kit->ID, LoadKitInKitBuilder(kit));
}

engine::Routine SideMenuManager::LoadKitInKitBuilder(Kit kit) {
    const bool isRejected = kit->WFStatus == WorkflowStatus::REJECTED;
    Question question{"OSTREL_CUSTOM", "EDIT_KIT"};
    if (isRejected) {
        const std::string message = TextOf("CS_OPEN_KIT_TRIGGER_WFS_CHANGE", "\"" + TextOf("WFSTATUS_DEFAULT") + "\"");
        question = {"OSTREL_CUSTOM", message, "CONFIRM", "CANCEL"};
    }
    const auto isSure = Asked(question);
    co_await isSure.Arrival();
    if (!*isSure || !IsStored(kit)) co_return;
    if (isRejected) WorkflowManager::Self()->ChangeWorkflowStatus(kit, WorkflowStatus::DEFAULT);
    if (kit->WFStatus != WorkflowStatus::DEFAULT)
        co_return engine::LogError("The kit " + kit->ID + " could not become a draft again");

    bool isInOrder = false;
    co_await FixOutdatedKit(kit, &isInOrder);
    if (!isInOrder) co_return;
    UpdateSaveDataButtonsTemplate();
    if (RefuseIfCatalogueIsMissing()) co_return;

    IKitBuilder& builder = *IKitBuilder::Find();
    if (builder.currentKit()) {
        const engine::Awaited<bool> hasQuit;
        builder.QuitKitBuilder(hasQuit.Receiver(true));
        co_await hasQuit.Arrival();
        if (!*hasQuit || !IsStored(kit)) co_return;
    }
    if (auto* configurator = IConfigurator2D::Find()) configurator->ClosePanelWithoutSaving();
    const engine::Awaited<bool> isLoaded;
    builder.CompileKitBuilderWithSavedata(kit, isLoaded.Receiver());
    co_await isLoaded.Arrival();
    if (!*isLoaded) {
        engine::LogError("ERRORE CARICAMENTO KIT");
        co_return Tell("LOADING", "LOADING_ERROR");
    }
    ShowHide(false);
    m_parts->EditKitButton->GetObject().SetActive(false);
    builder.ShowKitBuilder(false, {});
    if (auto* user = UserMenuBehaviour::Self()) user->CloseUserPanel();
}

}  // namespace ostrel
