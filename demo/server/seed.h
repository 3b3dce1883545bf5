#pragma once
#include <string>

#include "demo/server/accounts.h"

namespace ostrel::server {

/// What the world holds when it is new. All people, shops and clubs are invented.
const std::vector<Account>& SeedAccounts();
const std::vector<Shop>& SeedShops();
std::vector<Recipient> SeedRecipients(std::string_view shop);

/// In seeds and in the content pack this stands for the address of the server.
constexpr std::string_view addressInSeeds = "http://127.0.0.1:8080";
std::string WithAddress(std::string_view text, const std::string& address);

}  // namespace ostrel::server
