#pragma once
#include "demo/server/router.h"

namespace ostrel::server {

/// The few pages that the application opens in the browser.
void AddPages(Router& router);

}  // namespace ostrel::server
