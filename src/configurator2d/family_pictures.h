#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/gfx/texture.h"

// The catalogue's pictures of a product, by the file names of its variant. Both answer once, always: with one entry for
// each name, empty where there is no such picture, or with nothing when the family's bundle cannot be had. The bundle
// is released before the answer.
namespace ostrel {

template <class Asset>
using FamilyAnswer = std::function<void(std::optional<std::vector<Asset>>)>;

void LoadFamilyTextures(const std::string& familyID, std::vector<std::string> fileNames,
                        FamilyAnswer<engine::Shared<engine::Texture>> onLoaded);
// For composing: a texture that was drawn no longer has its exact pixels.
void LoadFamilyFiles(const std::string& familyID, std::vector<std::string> fileNames,
                     FamilyAnswer<std::optional<std::string>> onLoaded);

}  // namespace ostrel
