#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/core/files/bundle.h"

namespace ostrel::content {

// An asset that is named like its file; models are asked for as "….prefab".
engine::BundlePart PartOf(const std::string& file, std::string bytes);
std::vector<engine::BundlePart> PartsOf(const std::filesystem::path& folder);

// Bundles by name, without extension.
using Bundles = std::map<std::string, std::vector<engine::BundlePart>>;

// Writes them below `folder`, and the manifest that lists their digests.
void WriteBundles(const Bundles& bundles, const std::filesystem::path& folder, int threads);

}  // namespace ostrel::content
