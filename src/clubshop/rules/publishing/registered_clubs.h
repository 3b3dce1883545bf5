#pragma once
#include <optional>
#include <vector>

#include "savedata/kit/savedata_kit.h"

// What the list of registered clubs says about a kit.
namespace ostrel {

using RegisteredClubs = std::vector<InfoClubZaruvev>;

bool HasTargetClub(const SavedataKit& kit);
const InfoClubZaruvev* FindTargetClub(const SavedataKit& kit, const RegisteredClubs& clubs);

// Those of the shop that owns the kit, served the way that its workflow goes.
RegisteredClubs GetClubsToPublishFor(const SavedataKit& kit, const RegisteredClubs& clubs);
// A revision stays with its club, and so does a kit whose patches were made for one.
bool IsClubFixed(const SavedataKit& kit);

// Nothing when the list lacks the kit's club.
std::optional<bool> IsTargetClubVisible(const SavedataKit& kit, const RegisteredClubs& clubs);
std::optional<bool> IsListedAsPublished(const SavedataKit& kit, const RegisteredClubs& clubs);

}  // namespace ostrel
