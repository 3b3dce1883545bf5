#include "zoltlib/easing/easing_type.h"

namespace ostrel {

float EasingPolynomial(EasingType type, float t) {
    // Factors of t⁵ down to t.
    static constexpr float kFactors[][5] = {
        {0, 0, 0, 0, 1},            // Linear
        {0, 0, -2, 3, 0},           // InOutCubic
        {6, -15, 10, 0, 0},         // InOutQuintic
        {1, 0, 0, 0, 0},            // InQuintic
        {0, 1, 0, 0, 0},            // InQuartic
        {0, 0, 1, 0, 0},            // InCubic
        {0, 0, 0, 1, 0},            // InQuadratic
        {1, -5, 10, -10, 5},        // OutQuintic
        {0, -1, 4, -6, 4},          // OutQuartic
        {0, 0, 1, -3, 3},           // OutCubic
        {0, 0, 4, -6, 3},           // OutInCubic
        {0, 0, 6, -9, 4},           // OutInQuartic, a cubic all the same
        {0, 0, 4, -3, 0},           // BackInCubic
        {0, 2, 2, -3, 0},           // BackInQuartic
        {0, 0, 4, -9, 6},           // OutBackCubic
        {0, -2, 10, -15, 8},        // OutBackQuartic
        {33, -106, 126, -67, 15},   // OutElasticSmall
        {56, -175, 200, -100, 20},  // OutElasticBig
        {33, -59, 32, -5, 0},       // InElasticSmall
        {56, -105, 60, -10, 0},     // InElasticBig
    };
    float value = 0;
    for (const float factor : kFactors[static_cast<int>(type) - static_cast<int>(EasingType::Linear)])
        value = (value + factor) * t;
    return value;
}

}  // namespace ostrel
