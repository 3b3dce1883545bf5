#pragma once
#include "accounts/users/ostrel_user_data.h"

namespace ostrel {

// Whom the patch rules judge: the shop while an agent works for one, a guest where nobody keeps accounts.
OstrelUserData PatchUser();

}  // namespace ostrel
