// Opening a kit of the side menu in the kit builder: only a draft, and only when it fits the catalogue of today.
#include "accounts/users/user_menu_behaviour.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_builder.h"
#include "central/manager/kit_repair.h"
#include "configurator2d/configurator_2d.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "savedata/kit/outdated_kit.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

// The cloud may move a kit on, or take it away, while a question is open.
bool IsStillDraft(const std::shared_ptr<SavedataKit>& kit) {
    return IsStored(kit) && kit->WFStatus == WorkflowStatus::DEFAULT;
}

}  // namespace

void SideMenuManager::OnEditKitButtonPressed() {
    if (const Kit kit = Selected<SavedataKit>()) WantToLoadKitInKitBuilder(kit);
}

void SideMenuManager::WantToLoadKitInKitBuilder(const Kit& kit) {
    const auto unlessMoved = [this, kit, status = kit->WFStatus](Action goOn) {
        return [this, kit, status, goOn] {
            if (IsStored(kit)) kit->WFStatus == status ? goOn() : WantToLoadKitInKitBuilder(kit);
        };
    };
    const Action open = [this, kit] { RepairAndLoadKit(kit); };
    if (kit->WFStatus == WorkflowStatus::DEFAULT) return Ask(this, {"OSTREL_CUSTOM", "EDIT_KIT"}, unlessMoved(open));
    if (kit->WFStatus != WorkflowStatus::REJECTED) return Tell("OSTREL_CUSTOM", "CANT_EDIT_BECAUSE_IN_CSFLOW");

    const std::string message = TextOf("CS_OPEN_KIT_TRIGGER_WFS_CHANGE", "\"" + TextOf("WFSTATUS_DEFAULT") + "\"");
    Ask(this, {"OSTREL_CUSTOM", message, "CONFIRM", "CANCEL"}, unlessMoved([kit, open] {
            WorkflowManager::Self()->ChangeWorkflowStatus(kit, WorkflowStatus::DEFAULT, open, [kit] {
                engine::LogError("The kit " + kit->ID + " could not become a draft again");
            });
        }));
}

void SideMenuManager::RepairAndLoadKit(const Kit& kit) {
    const auto load = [this, kit](bool isFixedKit) {
        if (!AssetBundleManager::Self()->ABManifestManager().All2DProductsBundlesDownloaded())
            return Tell(this, "OSTREL_CUSTOM", "NEED_DOWNLOAD_BUNDLES", {}, "CONFIRM");
        LoadKitInKitBuilder(kit, isFixedKit);
        if (auto* user = UserMenuBehaviour::Self()) user->CloseUserPanel();
    };
    const auto repair = [this, kit, load] {
        if (!IsStillDraft(kit)) return;
        const auto onRepaired = [this, load] {
            engine::Log("<color=orange> Load Kit in Kit Builder after FIXING </color>");
            UpdateSaveDataButtonsTemplate();
            load(true);
        };
        FixOutdatedKit(kit, engine::Guard(this, onRepaired),
                       [] { Tell("OSTREL_CUSTOM", "EDIT_OBSOLETE_KIT_NOT_POSSIBLE"); });
    };
    // The repair works from the findings, which a kit does not bring from its file.
    if (CheckOutdatedKit(*kit))
        return ModalManager::Self()->ShowModalOutdated(TextOf("OSTREL_CUSTOM"), TextOf("EDIT_OBSOLETE_KIT_REQUEST"),
                                                       TextOf("YES"), engine::Guard(this, repair), TextOf("NO"), {},
                                                       OutdatedInfo(*kit));
    kit->IsOutdatedButIgnorable ? repair() : load(false);
}

void SideMenuManager::LoadKitInKitBuilder(const Kit& kit, bool isFixedKit) {
    IKitBuilder& builder = *IKitBuilder::Find();
    const auto show = [this, &builder, kit, isFixedKit](bool isLoaded) {
        SetLoading(false);
        if (!isLoaded) {
            engine::LogError("ERRORE CARICAMENTO KIT");
            return Tell("LOADING", "LOADING_ERROR");
        }
        ShowHide(false);
        m_parts->EditKitButton->GetObject().SetActive(false);
        builder.ShowKitBuilder(false, {});
        if (isFixedKit) Store(kit);
    };
    const Action load = engine::Guard(this, [this, &builder, kit, show] {
        if (!IsStillDraft(kit)) return;
        if (auto* configurator = IConfigurator2D::Find()) configurator->ClosePanelWithoutSaving();
        SetLoading(true);
        builder.CompileKitBuilderWithSavedata(kit, show);
    });
    builder.currentKit() ? builder.QuitKitBuilder(load) : load();
}

}  // namespace ostrel
