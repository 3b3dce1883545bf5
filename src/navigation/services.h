#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/service.h"

// The screens that start from here and stand above this folder. Whoever derives from one is found as long as it lives.
// A control that opens an absent one says so: ShowNotAvailableYet().
namespace ostrel {

// "This is not available yet": the one dialog for all of them.
void ShowNotAvailableYet();

}  // namespace ostrel
