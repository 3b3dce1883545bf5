#include "accounts/users/notification_counts.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/services.h"
#include "engine/core/text/numbers.h"

namespace ostrel {

NotificationCounts NotificationCounts::Count() {
    NotificationCounts counts;
    if (auto* inbox = IStoreInbox::Find()) counts.storeInbox = inbox->GetPendingSubmissions();
    if (auto* inbox = IClubShopInbox::Find()) {
        counts.clubShop = inbox->GetClubShopNotifications();
        counts.supply = inbox->GetSupplyNotifications();
    }
    if (auto* inbox = ICustomFlowInbox::Find()) counts.customFlow = inbox->GetNotifications();
    const auto* accounts = OstrelUserManager::Self();
    if (accounts && accounts->GetOwnUserType() == OstrelUserData::UserType::Commercial) {
        counts.storeInbox = counts.supply = 0;
        counts.total = counts.clubShop;
    } else {
        counts.total = counts.storeInbox + counts.clubShop + counts.supply + counts.customFlow;
    }
    return counts;
}

void ShowCount(engine::Badge& badge, int count) {
    badge.GetObject().SetActive(count >= 1);
    badge.SetText(engine::ToText(std::min(count, 999)));
}

}  // namespace ostrel
