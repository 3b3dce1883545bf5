/*
 * Turns a bundle name and hash into a path below the cache folder, and tests or deletes the file
 * there. Has and Forget both take their path from PathOf and do nothing with the disk when it is
 * empty, which is how a failed SafeJoin arrives here.
 */
#include "startup/content/bundle_cache.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"

namespace ostrel {

std::string BundleCache::ShortName(const std::string& bundleName) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name stays.
    const std::string file = bundleName.substr(bundleName.rfind('/') + 1);
    return file.substr(0, file.find('.'));
}

std::string BundleCache::FolderOf(const std::string& bundleName) const {
    return engine::SafeJoin(m_folder, ShortName(bundleName)).value_or("");
}

std::string BundleCache::PathOf(const std::string& bundleName, const std::string& hash) const {
    const std::string folder = FolderOf(bundleName);
    return folder.empty() ? folder : engine::SafeJoin(folder, hash).value_or("");
}

bool BundleCache::Has(const std::string& bundleName, const std::string& hash) const {
    const std::string path = PathOf(bundleName, hash);
    return !path.empty() && engine::FileExists(path);
}

void BundleCache::Forget(const std::string& bundleName, const std::string& hash) {
    const std::string path = PathOf(bundleName, hash);
    if (path.empty()) return;
    if (const auto deleted = engine::DeleteFile(path); !deleted) engine::LogWarning(deleted.message);
}

}  // namespace ostrel
