#include "clubshop/rules/kit_update.h"

#include "central/manager/whose_turn.h"
#include "clubshop/rules/rights.h"
#include "patches/rules/patch_articles.h"
#include "patches/rules/patch_grouping.h"
#include "savedata/kit/outdated_kit.h"
#include "startup/content/connection.h"

namespace ostrel {

std::vector<std::string> DescribeUpdates(const OstrelUserData& user, SavedataKit& kit) {
    CheckOutdatedKit(kit);
    if (!ClubShopRights::IsOfferedKitBuilder(user, kit) || Connection::Self().HasNewer2DProducts()) return {};
    return SizesToChooseAgain(kit);
}

bool TakeUpdates(const OstrelUserData& user, const std::shared_ptr<SavedataKit>& kit) {
    CheckOutdatedKit(*kit);  // also for those who only look
    if (WhoActsNext(*kit) != user.Type) return false;
    bool hasChanged = !Connection::Self().HasNewer2DProducts() && TakeSuccessors(*kit);
    if (!DescribeUpdates(user, *kit).empty()) {
        EditPatches(kit, [&] { ResetSingleFrontLogos(*kit); });
        hasChanged = true;
    }
    if (kit->WFStatus == WorkflowStatus::DEFAULT) hasChanged |= TakeArticlesOfToday(kit);
    if (hasChanged) CheckOutdatedKit(*kit);
    return hasChanged;
}

}  // namespace ostrel
