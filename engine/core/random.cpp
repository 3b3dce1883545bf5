#include "engine/core/random.h"

#include <algorithm>
#include <array>

namespace engine {

Random& Random::Shared() {
    static Random random;
    return random;
}

Random::Random() {
    std::random_device device;
    std::array<uint32_t, 16> bits;
    std::generate(bits.begin(), bits.end(), std::ref(device));
    std::seed_seq sequence(bits.begin(), bits.end());
    m_engine.seed(sequence);
}

// Not the distributions of the standard library: their results differ between libraries.
int Random::Between(int low, int high) {
    auto range = static_cast<uint64_t>(int64_t{high} - low + 1);
    return static_cast<int>(low + static_cast<int64_t>(Bits() % range));
}

float Random::Unit() {
    return static_cast<float>(Bits() >> 40) * 0x1p-24f;
}

}  // namespace engine
