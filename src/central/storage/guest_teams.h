#pragma once
#include "central/storage/save_data_adapter.h"

// What was made on this device before a shop signed in. It goes to the first one; an agent who chooses a shop is asked.
namespace ostrel {

bool HasTeamsForFirstShop(const ISaveDataAdapter& guest);
// A team whose folder cannot be moved stays with the guest. Later shops get nothing.
void GiveTeamsToFirstShop(ISaveDataAdapter& guest, const ISaveDataAdapter& shop);

}  // namespace ostrel
