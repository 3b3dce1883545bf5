#include "configurator2d/artwork/area_choice.h"

#include <algorithm>

namespace ostrel {

std::vector<int> AreasOnOffer(const std::vector<AreaHit>& hits) {
    if (hits.empty()) return {};
    const AreaHit& smallest = *std::ranges::min_element(hits, {}, &AreaHit::size);
    std::vector<int> offer{smallest.id};
    for (const AreaHit& hit : hits)
        if (&hit != &smallest && hit.size <= 1.1f * smallest.size) offer.push_back(hit.id);
    std::ranges::reverse(offer);
    return offer;
}

int ChooseArea(const std::vector<int>& offer, const std::vector<int>& lastOffer, int selected) {
    const auto place = std::ranges::find(offer, selected);
    if (offer != lastOffer || place == offer.end() || place + 1 == offer.end()) return offer.front();
    return place[1];
}

}  // namespace ostrel
