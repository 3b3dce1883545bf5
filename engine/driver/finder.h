#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/object.h"

namespace engine {

class Interface;

// An object that a user can see.
struct Seen {
    Object* object = nullptr;
    int depth = 0;
    Box box;           // the part of it that is not cut off, in canvas units
    std::string text;  // as read, without tags
};

// All of them, back to front. Hidden, transparent, flattened and clipped ones are left out.
std::vector<Seen> FindVisible(Interface& interface);

// TARGET is an object's name, a path "panel/name", or a shown text in double quotes; "#2" behind it takes the second.
// Gives nothing, and says why, when there is none.
const Seen* FindTarget(const std::vector<Seen>& visible, std::string_view target, std::string& reason);

// Why a press at the middle of it would not reach it; empty when it would.
std::string WhyNotPressable(Interface& interface, const Seen& target);

// "Button save "Save kit" 1400,40 200x64 disabled"
std::string Describe(const Seen& seen);

}  // namespace engine
