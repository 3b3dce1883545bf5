#include "engine/core/service.h"

namespace engine {

std::multiset<std::type_index>& OfferedServices() {
    static auto* offered = new std::multiset<std::type_index>;  // a static implementer may outlive any other static
    return *offered;
}

}  // namespace engine
