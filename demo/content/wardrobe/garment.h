// One garment of the list, and the picture of it.
#pragma once
#include <map>
#include <string>

#include "demo/content/wardrobe/picture.h"

namespace ostrel::wardrobe {

struct Garment {
    std::string shape = "crew";
    std::string design = "plain";
    std::map<std::string, Colour> colours;    // main, second, third, ink, or the name of an area
    std::map<std::string, std::string> like;  // areas that follow main, second or third
    bool mark = true;                         // the maker's own mark
    std::string crest, sponsor, tagline, name, number;
};

Picture Dress(const Garment& garment, int size);

}  // namespace ostrel::wardrobe
