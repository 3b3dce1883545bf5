#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/records/record.h"

namespace engine {

// A colour as stored and shown: four values from 0 to 1, no gamma conversion anywhere, straight alpha.
struct Colour {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 0;

    Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // Multiplies opacity, for groups that fade.
    Colour Faded(float opacity) const { return {r, g, b, a * opacity}; }
    Colour operator*(const Colour& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    friend bool operator==(const Colour&, const Colour&) = default;

    // "#RGB", "#RRGGBB" or "#RRGGBBAA", with or without "#"; anything else gives nothing.
    static std::optional<Colour> FromHex(std::string_view text);
    // "RRGGBB" in capitals, "RRGGBBAA" with opacity.
    std::string ToHex(bool withOpacity = false) const;
    JSON_FIELDS(r, g, b, a)
};

inline constexpr Colour kWhite{1, 1, 1, 1};
inline constexpr Colour kBlack{0, 0, 0, 1};
inline constexpr Colour kTransparent{0, 0, 0, 0};

inline Colour Mix(const Colour& from, const Colour& to, float amount) {
    return {from.r + (to.r - from.r) * amount, from.g + (to.g - from.g) * amount, from.b + (to.b - from.b) * amount,
            from.a + (to.a - from.a) * amount};
}

}  // namespace engine
