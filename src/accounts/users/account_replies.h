#pragma once
#include <optional>
#include <string_view>

#include "accounts/users/store_info.h"

// What the account service answers. Each list comes inside a wrapping of its own; a reply that cannot be read, or is
// shorter than its wrapping, counts as missing.
namespace ostrel {

std::optional<InfoRoleData> ReadRole(std::string_view reply);                           // [{…}]
std::optional<StoreListResponse> ReadStoreList(std::string_view reply);                 // [[{…},{…}]]
std::optional<StoreRecipientsListResponse> ReadRecipientsList(std::string_view reply);  // {"partners":[{…},{…}]}

}  // namespace ostrel
