#pragma once
#include "engine/core/object.h"

namespace ostrel {

// The library's client, the conversion and the import. They stay for the whole run.
void AddLogoManagers(engine::Object& scene);

}  // namespace ostrel
