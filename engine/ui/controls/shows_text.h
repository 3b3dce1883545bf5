#pragma once
#include <string>

namespace engine {

// What a reader sees of it: for tests, the driver and screen readers.
class ShowsText {
public:
    virtual ~ShowsText() = default;
    virtual std::string ShownText() const = 0;
};

}  // namespace engine
