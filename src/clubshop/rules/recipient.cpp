#include "clubshop/rules/recipient.h"

#include "accounts/users/store_info.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

void SetRecipient(SavedataKit& kit, const StoreRecipientInfo& recipient) {
    kit.RecipientBPID = recipient.business_partner_id;
    kit.RecipientCompanyName = recipient.company_name;
}

}  // namespace ostrel
