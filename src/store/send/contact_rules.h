#pragma once
#include <string_view>

#include "savedata/base/send_to_store_info.h"

namespace ostrel {

bool IsPhoneNumberValid(std::string_view text);  // digits of any script, perhaps after a plus
// VAT number, brand and colours may be missing.
bool IsContactFormComplete(const SendToStoreInfo& form);

}  // namespace ostrel
