#pragma once
#include <stdexcept>

namespace ostrel {

// For operations of an interface that make no sense for one kind of object. Nothing calls them.
struct NotImplemented : std::logic_error {
    using logic_error::logic_error;
};

}  // namespace ostrel
