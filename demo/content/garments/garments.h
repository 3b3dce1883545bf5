// Makes the configurable garments of the demo world out of nothing but numbers: models, textures, icons, descriptions.
#pragma once
#include <filesystem>

namespace ostrel::content {

struct GarmentOptions {
    std::filesystem::path output;
    int threads = 4;
    bool quick = false;  // coarse cloth and small textures, for tests
};

// Writes one folder per bundle below `output`, named like the bundle ("products3d/football/aurora"); its files are
// named like the bundle's assets (a model "SH101_PREFAB.glb" is the asset "SH101_PREFAB.prefab"). Beside them:
//   descriptions/SH101.json   one product's description, as the products catalog holds it
//   shipped/…                 what the application itself ships: textiles, mannequins, the hero picture
// The same options give the same bytes. Throws std::runtime_error with the product's name when a garment fails.
void BuildGarments(const GarmentOptions& options);

}  // namespace ostrel::content
