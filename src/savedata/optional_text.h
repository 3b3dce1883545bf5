#pragma once
#include <optional>
#include <string>

namespace ostrel {

inline std::string OrEmpty(const std::optional<std::string>& text) {
    return text.value_or(std::string());
}
// A text that was never set counts as empty.
inline bool SameText(const std::optional<std::string>& a, const std::optional<std::string>& b) {
    return OrEmpty(a) == OrEmpty(b);
}

}  // namespace ostrel
