// Handing a kit of the side menu to the club shop.
#include "central/manager/kit_builder.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/stored_kits.h"
#include "engine/core/log.h"
#include "foundation/dialogs/dialogs.h"
#include "logos/library/logo_library_manager.h"
#include "navigation/side_menu/side_menu_manager.h"

namespace ostrel {

void SideMenuManager::OnClubShopButtonPressed() {
    const Kit kit = Selected<SavedataKit>();
    if (!kit || RefuseIfVersionTooOld()) return;
    if (!LogoLibraryManager::Self()->IsLogoCheckServiceAvailable())
        return Tell("OSTREL_CUSTOM", "SERVICE_UNAVAILABLE_LOGO_CHECK");
    AskForMissingTeamName(CurrentSelectedTeam, [kit] {
        if (auto* builder = IKitBuilder::Find(); builder && builder->currentKit())
            builder->QuitKitBuilder([kit] { OpenClubShopOnKit(kit); });
        else if (!RefuseIfCatalogueIsMissing())
            OpenClubShopOnKit(kit);
    });
}

void SideMenuManager::OnNewReviewButtonPressed() {
    const Kit kit = Selected<SavedataKit>();
    if (!kit) return engine::LogError("NOT A KIT, can't duplicate");
    if (ISynchronisation::Find()->GetSaveSyncStatus(*kit) == SaveUISyncStatus::Syncing)
        return Tell("NEW_REVISION_CONFIRM_MODAL_TITLE", "WAIT_FOR_SYNC_ON_THIS_SAVE_TO_FINISH");
    Ask(this, {"NEW_REVISION_CONFIRM_MODAL_TITLE", "NEW_REVISION_CONFIRM_MODAL_MESSAGE", "CONTINUE", "CANCEL"}, [kit] {
        kit->UpdateUniformsSKU();
        ClubShopManager::Self()->RequestNewRevision(kit);
    });
}

}  // namespace ostrel
