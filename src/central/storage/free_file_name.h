#pragma once
#include <algorithm>
#include <vector>

#include "central/storage/save_folder.h"

namespace ostrel {

// Where these bytes can lie beside all others in the folder: "Copy_" is put before the name until that is free, or
// holds them already. Files that the save lists may be missing on this device, and still be somebody's.
inline std::string FreeFileName(const SaveFolder& folder, std::string name, const std::string& bytes,
                                const std::vector<std::string>& listed) {
    while (folder.Has(name) ? folder.Read(name) != bytes : std::ranges::count(listed, name) > 0) name = "Copy_" + name;
    return name;
}

}  // namespace ostrel
