// What is printed on the cloth, in garment units over the whole picture.
#pragma once
#include <string>
#include <vector>

#include "demo/content/wardrobe/path.h"

namespace ostrel::wardrobe {

// An ink is a mixture: 0 the main colour … 1 the second colour; or the third colour.
constexpr float kSecond = 1, kThird = 2;

struct Motif {
    Path area;
    float ink = kSecond;
    float opacity = 1;
};

struct Design {
    std::string name;
    bool sleeves = false;  // runs over the sleeves too
    std::vector<Motif> motifs;
};

// The back may have one of its own, "NAME-back". Throws when unknown.
const Design& FindDesign(const std::string& name, bool isBack = false);

}  // namespace ostrel::wardrobe
