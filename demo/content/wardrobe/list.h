// The list of garments to draw; ../README.md describes the format.
#pragma once
#include <string>
#include <vector>

#include "demo/content/wardrobe/garment.h"

namespace ostrel::wardrobe {

struct Piece {  // a garment in a picture
    Garment garment;
    float left = 0, top = 0, width = 1000;
    bool shadow = false;
};

struct Order {  // one file
    std::string file;
    int size = 1024;
    std::vector<Piece> pieces;
};

// `name` is what errors call the list; they name the line too.
std::vector<Order> ReadList(const std::string& name, const std::string& text);

Picture Draw(const Order& order);

}  // namespace ostrel::wardrobe
