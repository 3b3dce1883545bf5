#pragma once
#include <optional>
#include <string_view>

#include "engine/ui/input.h"

namespace engine {

// "Enter", "Escape", "Tab", "Left", "a", "5" …; case does not matter.
std::optional<Key> FindKey(std::string_view name);
std::string KeyName(Key key);

}  // namespace engine
