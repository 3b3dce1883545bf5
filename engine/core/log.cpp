#include "engine/core/log.h"

#include <cstdio>

// For now lines go to the terminal only; the log book takes over when it lands.
namespace engine {
void LogError(std::string_view text) {
    std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
}
void LogException(std::string_view text) {
    LogError(text);
}
}  // namespace engine
