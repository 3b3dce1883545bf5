#pragma once
#include <cstdint>
#include <random>

namespace engine {

// The one source of chance, so that a run can be repeated from a seed.
class Random {
public:
    static Random& Shared();  // unpredictable until it is seeded

    Random();
    explicit Random(uint64_t seed) : m_engine(seed) {}
    void Seed(uint64_t seed) { m_engine.seed(seed); }

    uint64_t Bits() { return m_engine(); }
    int Between(int low, int high);  // both included
    float Unit();                    // 0 to below 1

private:
    std::mt19937_64 m_engine;
};

}  // namespace engine
