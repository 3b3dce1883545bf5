#pragma once
#include <string>

namespace ostrel {

// Bundles that were downloaded before, by name and version: FOLDER/fam01/HASH. Names and versions come from a server.
class BundleCache {
public:
    explicit BundleCache(std::string folder) : m_folder(std::move(folder)) {}

    static std::string ShortName(const std::string& bundleName);  // "products2d/fam01.bundle": "fam01"
    std::string FolderOf(const std::string& bundleName) const;
    // Empty: this bundle cannot be kept.
    std::string PathOf(const std::string& bundleName, const std::string& hash) const;
    bool Has(const std::string& bundleName, const std::string& hash) const;
    void Forget(const std::string& bundleName, const std::string& hash);

private:
    std::string m_folder;
};

}  // namespace ostrel
