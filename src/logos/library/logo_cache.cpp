#include "logos/library/logo_cache.h"

#include "engine/core/log.h"

namespace ostrel {
namespace {

int64_t BytesBelow(const std::string& folder) {
    int64_t bytes = 0;
    for (const std::string& path : engine::ListFilesBelow(folder)) bytes += engine::FileSize(path);
    return bytes;
}

}  // namespace

engine::FileResult LogoCache::Store(const std::string& path, std::string_view bytes) {
    const std::lock_guard lock(m_mutex);
    if (m_isDeleted || m_folder.empty()) return {engine::FileError::Refused, "There is no cache for " + path};
    return engine::WriteFileAtomically(path, bytes);
}

void LogoCache::Prune(Limit limit) {
    const std::lock_guard lock(m_mutex);
    if (m_folder.empty()) return;
    int64_t excess = BytesBelow(m_folder) - static_cast<int64_t>(double{limit.megabytes} * (1 << 20));
    if (excess <= 0) return;

    std::vector<std::string> paths = engine::ListFiles(m_folder);
    auto files = std::ssize(paths);
    std::ranges::copy(engine::ListFolders(m_folder), std::back_inserter(paths));
    std::multimap<engine::Instant, std::string> byAge;
    for (const std::string& path : paths) byAge.emplace(engine::FileBirthTime(path), path);

    for (const auto& [born, path] : byAge) {
        if (excess <= 0 || files <= limit.filesToPreserve) return;
        const bool isFolder = engine::FolderExists(path);
        excess -= isFolder ? BytesBelow(path) : engine::FileSize(path);
        files -= isFolder ? 0 : 1;
        const engine::FileResult deleted = isFolder ? engine::DeleteFolder(m_folder, path) : engine::DeleteFile(path);
        if (!deleted) return engine::LogWarning(deleted.message);
    }
}

void LogoCache::Delete(const std::string& owner, const std::string& aside) {
    const std::lock_guard lock(m_mutex);
    m_isDeleted = true;
    if (m_folder.empty()) return;
    engine::Log("Clear cache at: " + m_folder);
    if (engine::MoveFolder(owner, m_folder, aside)) return;
    if (const auto deleted = engine::DeleteFolder(engine::FileFolder(m_folder), m_folder); !deleted)
        engine::LogWarning(deleted.message);
}

}  // namespace ostrel
