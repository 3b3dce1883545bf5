#pragma once
#include <vector>

// Which area a tap means where several lie on one another.
namespace ostrel {

struct AreaHit {
    int id = 0;
    float size = 0;  // width times height
};

// Of the hits, front to back, the smallest and those of nearly its size; in the order in which taps go through them.
std::vector<int> AreasOnOffer(const std::vector<AreaHit>& hits);

// The first of a new offer; of the same offer as before, the one after the selected. The offer is not empty.
int ChooseArea(const std::vector<int>& offer, const std::vector<int>& lastOffer, int selected);

}  // namespace ostrel
