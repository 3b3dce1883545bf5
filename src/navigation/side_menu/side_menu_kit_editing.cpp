// Opening a kit of the side menu in the kit builder: only a draft, and only when it fits the catalogue of today.
#include "accounts/users/user_menu_behaviour.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/kit_builder.h"
#include "central/manager/kit_repair.h"
#include "central/manager/opening.h"
#include "configurator2d/configurator_2d.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "savedata/kit/outdated_kit.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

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
    co_await RepairKit(kit, &isInOrder);
    if (!isInOrder) co_return;
    if (!AssetBundleManager::Self()->ABManifestManager().All2DProductsBundlesDownloaded())
        co_return Tell(nullptr, "OSTREL_CUSTOM", "NEED_DOWNLOAD_BUNDLES", {}, "CONFIRM");

    IKitBuilder& builder = *IKitBuilder::Find();
    if (builder.currentKit()) {
        const engine::Awaited<bool> hasQuit;
        builder.QuitKitBuilder([receive = hasQuit.Receiver()] { receive(true); });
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

engine::Routine SideMenuManager::RepairKit(Kit kit, bool* isInOrder) {
    // A kit does not bring the findings from its file.
    const bool isOutdated = CheckOutdatedKit(*kit);
    *isInOrder = !isOutdated && !kit->IsOutdatedButIgnorable;
    if (*isInOrder) co_return;
    if (isOutdated) {
        const engine::Awaited<bool> isWanted;
        ModalManager::Self()->ShowModalOutdated(
            TextOf("OSTREL_CUSTOM"), TextOf("EDIT_OBSOLETE_KIT_REQUEST"), TextOf("YES"),
            [receive = isWanted.Receiver()] { receive(true); }, TextOf("NO"), {}, OutdatedInfo(*kit));
        co_await isWanted.Arrival();
        if (!*isWanted || !IsStored(kit)) co_return;
    }
    const engine::Awaited<bool> isRepaired;
    const auto answer = [receive = isRepaired.Receiver()](bool isDone) {
        return [receive, isDone] { receive(isDone); };
    };
    FixOutdatedKit(kit, answer(true), answer(false));
    co_await isRepaired.Arrival();
    *isInOrder = *isRepaired && IsStored(kit);
    if (!*isInOrder) co_return Tell("OSTREL_CUSTOM", "EDIT_OBSOLETE_KIT_NOT_POSSIBLE");
    engine::Log("<color=orange> Load Kit in Kit Builder after FIXING </color>");
    Store(kit);
    UpdateSaveDataButtonsTemplate();
}

}  // namespace ostrel
