#pragma once
#include "demo/content/pack.h"

namespace ostrel::content {

// The saves that the demo world begins with, written by the program's own records and folders: seed/SHOP/TEAM/… for the
// back end, seed/guest/TEAM/… for a device on which nobody has signed in. saves.csv lists them.
// Runs after BuildPack.
void BuildSeedSaves(const PackOptions& options);

}  // namespace ostrel::content
