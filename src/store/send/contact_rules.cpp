#include "store/send/contact_rules.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "foundation/utilities/email.h"

namespace ostrel {

bool IsPhoneNumberValid(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    return !text.empty() && std::ranges::all_of(engine::ToCodePoints(text), engine::IsDecimalDigit);
}

bool IsContactFormComplete(const SendToStoreInfo& form) {
    return !form.user_Name.empty() && !form.user_Surname.empty() && !form.clubName.empty() &&
           IsEmailValid(form.user_Email) && IsPhoneNumberValid(form.user_Phone) && !form.sport.empty() &&
           !form.numberOfMembers.empty();
}

}  // namespace ostrel
