#pragma once
#include <string>

#include "demo/content/catalogue.h"

namespace ostrel::content {

// The SQLite file that the kit builder searches, as bytes. Its indexes are laid out for tens of thousands of variants.
std::string WriteDatabase2D(const Catalogue& catalogue);

}  // namespace ostrel::content
