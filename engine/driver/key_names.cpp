#include "engine/driver/key_names.h"

#include <utility>

#include "engine/core/text/text.h"

namespace engine {

namespace {
constexpr std::pair<std::string_view, Key> kNames[] = {
    {"enter", Key::Enter},     {"escape", Key::Escape},       {"tab", Key::Tab},
    {"space", Key::Space},     {"left", Key::Left},           {"right", Key::Right},
    {"up", Key::Up},           {"down", Key::Down},           {"home", Key::Home},
    {"end", Key::End},         {"pageup", Key::PageUp},       {"pagedown", Key::PageDown},
    {"delete", Key::Delete},   {"backspace", Key::Backspace}, {"ctrl", Key::LeftControl},
    {"shift", Key::LeftShift}, {"alt", Key::LeftAlt},         {"backslash", Key::Backslash},
    {"minus", Key::Minus},     {"plus", Key::Plus},           {"comma", Key::Comma},
    {"period", Key::Period},
};
}

std::optional<Key> FindKey(std::string_view name) {
    const std::string lower = ToLower(name);
    for (const auto& [known, key] : kNames)
        if (known == lower) return key;
    const auto offset = [](Key first, int by) { return static_cast<Key>(static_cast<int>(first) + by); };
    for (int number = 1; number <= 12; ++number)
        if (lower == "f" + std::to_string(number)) return offset(Key::F1, number - 1);
    if (lower.size() != 1) return std::nullopt;
    const char c = lower[0];
    if (c >= 'a' && c <= 'z') return offset(Key::A, c - 'a');
    if (c >= '0' && c <= '9') return offset(Key::Digit0, c - '0');
    return std::nullopt;
}

}  // namespace engine
