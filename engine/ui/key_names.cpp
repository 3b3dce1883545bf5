#include "engine/ui/key_names.h"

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
    {"period", Key::Period},   {"multiply", Key::Multiply},   {"divide", Key::Divide},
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

std::string KeyName(Key key) {
    for (const auto& [name, known] : kNames)
        if (known == key) return std::string(name);
    const auto after = [key](Key first) { return static_cast<int>(key) - static_cast<int>(first); };
    if (key >= Key::F1 && key <= Key::F12) return "f" + std::to_string(after(Key::F1) + 1);
    if (key >= Key::A && key <= Key::Z) return {static_cast<char>('a' + after(Key::A))};
    if (key >= Key::Digit0 && key <= Key::Digit9) return std::to_string(after(Key::Digit0));
    return "key " + std::to_string(after(Key::None));
}

}  // namespace engine
