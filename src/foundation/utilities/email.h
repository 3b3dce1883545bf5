#pragma once
#include <string_view>

namespace ostrel {

bool IsEmailValid(std::string_view text);

}  // namespace ostrel
