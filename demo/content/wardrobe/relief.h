// What light does to one shape at one size: computed once, used for every colourway.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "demo/content/wardrobe/field.h"
#include "demo/content/wardrobe/shapes.h"

namespace ostrel::wardrobe {

struct Relief {
    const Shape* shape = nullptr;
    int size = 0;
    std::vector<Mask> regions;     // one for each region of the shape
    std::vector<uint8_t> outline;  // opacity of the whole garment
    Field light;                   // multiplies the colour; 1 on flat cloth
    Field gloss;                   // is added to it
    Field pushX, pushY;            // how folds shift what lies on the cloth, in garment units; coarse
    Point Push(Point at) const;
};

std::shared_ptr<const Relief> MakeRelief(const Shape& shape, int size);
std::shared_ptr<const Relief> SharedRelief(const std::string& shape, int size);  // kept until the program ends

}  // namespace ostrel::wardrobe
