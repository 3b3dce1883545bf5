#include "demo/content/bundles.h"

#include "demo/content/work.h"
#include "engine/core/records/json.h"

namespace ostrel::content {
namespace {

struct ManifestEntry {
    std::string Name, Hash;
    JSON_FIELDS(Name, Hash)
};

struct Manifest {
    std::string Platform = "ANDROID", Hash;
    std::vector<ManifestEntry> Entries;
    JSON_FIELDS(Platform, Hash, Entries)
};

}  // namespace

engine::BundlePart PartOf(const std::string& file, std::string bytes) {
    std::filesystem::path path(file);
    if (path.extension() == ".glb") return {{path.stem().string() + ".prefab", "model", "", file}, std::move(bytes)};
    return {{file, path.extension() == ".png" ? "texture" : "bytes", "", file}, std::move(bytes)};
}

std::vector<engine::BundlePart> PartsOf(const std::filesystem::path& folder) {
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_regular_file()) files.insert(entry.path());
    std::vector<engine::BundlePart> parts;
    for (const std::filesystem::path& file : files) parts.push_back(PartOf(file.filename().string(), ReadText(file)));
    return parts;
}

void WriteBundles(const Bundles& bundles, const std::filesystem::path& folder, int threads) {
    Manifest manifest;
    std::vector<const Bundles::value_type*> order;
    for (const auto& bundle : bundles) order.push_back(&bundle);
    manifest.Entries.resize(order.size());
    InParallel(order.size(), threads, [&](size_t i) {
        std::string file = order[i]->first + ".bundle";
        std::string bytes = engine::WriteBundle(file, order[i]->second);
        manifest.Entries[i] = {file, Md5Lower(bytes)};
        WriteText(folder / file, bytes);
    });
    std::string lines;
    for (const ManifestEntry& entry : manifest.Entries) lines += entry.Name + " " + entry.Hash + "\n";
    manifest.Hash = Md5Lower(lines);
    WriteText(folder / "AssetBundles_PlatformManifest_AB_ANDROID.json", engine::json::Write(manifest));
}

}  // namespace ostrel::content
