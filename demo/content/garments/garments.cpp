#include "demo/content/garments/garments.h"

#include <stdexcept>

#include "demo/content/garments/workshop.h"
#include "demo/content/work.h"

namespace ostrel::content {

void BuildGarments(const GarmentOptions& options) {
    using namespace garments;
    Workshop workshop(options);
    std::vector<std::pair<std::string, std::function<void()>>> tasks;
    for (const Product& product : Range()) {
        tasks.push_back({product.id, [&workshop, &product] { workshop.MakeProduct(product); }});
    }
    tasks.push_back({"male mannequin", [&] { workshop.MakeMannequin(Figure::Male); }});
    tasks.push_back({"female mannequin", [&] { workshop.MakeMannequin(Figure::Female); }});
    tasks.push_back({"textiles", [&] { workshop.MakeTextiles(); }});
    tasks.push_back({"hero", [&] { workshop.MakeHero(); }});
    InParallel(tasks.size(), options.threads, [&](size_t i) {
        try {
            tasks[i].second();
        } catch (const std::exception& error) {
            throw std::runtime_error(tasks[i].first + ": " + error.what());
        }
    });
}

}  // namespace ostrel::content
