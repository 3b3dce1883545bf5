// Handing a kit of the side menu to the club shop.
#include "accounts/users/ostrel_user_manager.h"
#include "clubshop/rules/rights.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/stored_kits.h"
#include "foundation/dialogs/dialogs.h"
#include "logos/library/logo_library_manager.h"
#include "navigation/open_editors.h"
#include "navigation/side_menu/side_menu_manager.h"

namespace ostrel {

void SideMenuManager::OnClubShopButtonPressed() {
    const Kit kit = Selected<SavedataKit>();
    if (!kit || RefuseIfVersionTooOld()) return;
    if (!LogoLibraryManager::Self()->IsLogoCheckServiceAvailable())
        return Tell("OSTREL_CUSTOM", "SERVICE_UNAVAILABLE_LOGO_CHECK");
    AskForMissingTeamName(CurrentSelectedTeam, [kit] {
        if (KitInBuilder() || !RefuseIfCatalogueIsMissing()) OpenClubShopOnKit(kit);
    });
}

void SideMenuManager::OnNewReviewButtonPressed(const Kit& kit) {
    const auto isAllowed = [kit] {
        return ClubShopRights::CanCreateNewRevision(*OstrelUserManager::Self()->GetCurrentUserData(), *kit);
    };
    AskForNewRevision(kit, isAllowed, [kit] { ClubShopManager::Self()->RequestNewRevision(kit); });
}

}  // namespace ostrel
