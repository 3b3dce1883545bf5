#include "central/storage/service_overrides.h"

namespace ostrel {

ServiceOverrides& ServiceOverrides::Self() {
    static ServiceOverrides overrides;
    return overrides;
}

}  // namespace ostrel
