#include "engine/core/bands.h"

#include <thread>
#include <vector>

namespace engine {

void InBands(int count, const std::function<void(int begin, int end)>& work) {
    const int bands = std::clamp(int(std::thread::hardware_concurrency()), 1, std::max(count, 1));
    const auto run = [&](int band) {
        work(int(int64_t(band) * count / bands), int(int64_t(band + 1) * count / bands));
    };
    std::vector<std::jthread> others;
    for (int band = 1; band < bands; ++band) others.emplace_back(run, band);
    run(0);
}

}  // namespace engine
