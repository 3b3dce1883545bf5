#include "patches/rules/patch_user.h"

#include "accounts/users/ostrel_user_manager.h"

namespace ostrel {

OstrelUserData PatchUser() {
    const auto* accounts = OstrelUserManager::Self();
    return accounts ? *accounts->GetCurrentUserData() : OstrelUserData();
}

}  // namespace ostrel
