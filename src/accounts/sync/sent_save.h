#pragma once
#include <memory>
#include <string>

#include "savedata/base/cloud_save.h"
#include "savedata/base/concerns.h"

namespace ostrel {

// A request to a shop brings a design, a contact form and notes. Whoever sends it says neither how it is made, nor what
// it costs and who gets the order.
inline constexpr Concerns kLeftToShop = {Concern::Making,     Concern::Codes,       Concern::Order,
                                         Concern::Recipient,  Concern::Attachments, Concern::Round,
                                         Concern::Permission, Concern::Sale,        Concern::FinalPrices};

// Nothing for a team.
std::shared_ptr<ICloudSave> CopyForStore(const std::shared_ptr<ICloudSave>& save, const std::string& shopID);

}  // namespace ostrel
