#pragma once
#include "engine/net/http.h"

namespace ostrel {

// Says who asks, and for which shop an agent works. A guest is nobody.
engine::HttpRequest RequestToPDFService(std::string address);

}  // namespace ostrel
