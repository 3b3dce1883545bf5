#include "foundation/utilities/email.h"

#include "engine/core/text/pattern.h"

namespace ostrel {

bool IsEmailValid(std::string_view text) {
    static const engine::Pattern email(R"(^[a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9.-]+\z)");
    return email.Matches(text);
}

}  // namespace ostrel
