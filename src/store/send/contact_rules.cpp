#include "store/send/contact_rules.h"

#include <algorithm>

#include "engine/core/text/pattern.h"
#include "engine/core/text/text.h"

namespace ostrel {

bool IsEmailValid(std::string_view text) {
    static const engine::Pattern email(R"(^[a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9.-]+\z)");
    return email.Matches(text);
}

bool IsPhoneNumberValid(std::string_view text) {
    return !text.empty() && std::ranges::all_of(engine::ToCodePoints(text), engine::IsDecimalDigit);
}

bool IsContactFormComplete(const SendToStoreInfo& form) {
    return !form.user_Name.empty() && !form.user_Surname.empty() && !form.clubName.empty() &&
           IsEmailValid(form.user_Email) && IsPhoneNumberValid(form.user_Phone) && !form.sport.empty() &&
           !form.numberOfMembers.empty();
}

}  // namespace ostrel
