#include "engine/core/colour.h"

#include <charconv>
#include <cmath>

namespace engine {
namespace {

int ToByte(float value) {
    return value > 0 ? static_cast<int>(std::lround(std::min(value, 1.0f) * 255)) : 0;
}

}  // namespace

std::optional<Colour> Colour::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    if (text.size() == 3)
        bits = ((bits >> 8) * 0x11u << 24) | ((bits >> 4 & 15) * 0x11u << 16) | ((bits & 15) * 0x11u << 8) | 255;
    else if (text.size() == 6)
        bits = bits << 8 | 255;
    else if (text.size() != 8)
        return std::nullopt;
    return Colour{(bits >> 24) / 255.0f, (bits >> 16 & 255) / 255.0f, (bits >> 8 & 255) / 255.0f,
                  (bits & 255) / 255.0f};
}

std::string Colour::ToHex(bool withOpacity) const {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text;
    for (const float value : {r, g, b, a}) {
        if (text.size() == 6 && !withOpacity) break;
        const int byte = ToByte(value);
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

}  // namespace engine
