#include "startup/content/version_check.h"

#include <array>
#include <optional>

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel {

namespace {

using Parts = std::array<int, 3>;

std::optional<Parts> ReadVersion(const std::string& text) {
    const auto words = engine::Split(text, ".");
    Parts parts{};
    if (words.size() > parts.size()) {
        engine::LogWarning("Min Version format is not valid: " + text);
        return std::nullopt;
    }
    for (size_t i = 0; i < words.size(); ++i) {
        const auto number = engine::ParseInt(words[i]);
        if (!number) {
            engine::LogWarning(engine::Format("Min Version Parse error at [{0}]: {1}", static_cast<int>(i), text));
            return std::nullopt;
        }
        parts[i] = *number;
    }
    return parts;
}

}  // namespace

MinVersionCheckResult CompareWithMinimum(std::string_view version, std::string_view minimum) {
    const auto least = ReadVersion(std::string(minimum));
    const auto own = least ? ReadVersion(std::string(version)) : std::nullopt;
    if (!own) return MinVersionCheckResult::ERROR;
    return *own < *least ? MinVersionCheckResult::NOT_VALID : MinVersionCheckResult::VALID;
}

}  // namespace ostrel
