#pragma once
#include "demo/server/router.h"

namespace ostrel::server {

/// Turns drawings into pictures and names their colours. It keeps nothing, so that several requests can be answered at
/// once.
void AddConversion(Router& router);

}  // namespace ostrel::server
