#include "demo/content/garments/garments.h"

namespace ostrel::content {

void BuildGarments(const GarmentOptions& options) {
    for (const char* folder : {"products3d", "descriptions", "shipped"}) {
        std::filesystem::create_directories(options.output / folder);
    }
}

}  // namespace ostrel::content
