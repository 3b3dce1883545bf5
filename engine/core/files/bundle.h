#pragma once
// Content bundles: what the content server hands out, several assets in one file.
//
// A bundle is a ZIP archive. Its first entry, "bundle.json", is the index:
//     {"name":"products2d/fam01.bundle","assets":[{"name":"AR-01_front.png","kind":"texture","type":"","file":"AR-01_front.png"}]}
// `name` is what the program asks for, `file` the entry of the archive that holds the bytes. `kind` is "texture" (a
// PNG), "model" (glTF, binary), "data" (JSON of a record, named by `type`) or "bytes".
// Look-up ignores case and takes a name with or without its extension. Equal content gives equal bytes.
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct BundleAsset {
    std::string name, kind, type, file;
};

// Bundles come from the network: whatever is wrong with one ends in an error text, in `error` when that is given.
// Reading is safe from several threads at once.
class Bundle {
public:
    // The file stays readable when it is replaced or removed afterwards.
    static std::optional<Bundle> OpenFile(const std::string& path, std::string* error = nullptr);
    static std::optional<Bundle> OpenBytes(std::string bytes, std::string* error = nullptr);

    const std::string& Name() const { return m_name; }
    const std::vector<BundleAsset>& Assets() const { return m_assets; }
    const BundleAsset* Find(std::string_view name) const;
    std::optional<std::string> Read(std::string_view name, std::string* error = nullptr) const;

private:
    struct Source;
    static std::optional<Bundle> Open(std::shared_ptr<const Source> source, std::string* error);

    std::shared_ptr<const Source> m_source;
    std::string m_name;
    std::vector<BundleAsset> m_assets;
};

struct BundlePart {
    BundleAsset asset;
    std::string bytes;
};

// The archive's bytes. Throws std::invalid_argument when a name would be refused or found twice by the reader.
std::string WriteBundle(const std::string& name, const std::vector<BundlePart>& parts);

}  // namespace engine
