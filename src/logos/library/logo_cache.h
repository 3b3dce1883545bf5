#pragma once
#include <mutex>
#include <string>

#include "engine/core/files/files.h"

namespace ostrel {

// A folder of downloads that keeps to a size: the oldest go first. Any thread may store into it.
class LogoCache {
public:
    struct Limit {
        float megabytes = 0;
        int filesToPreserve = 0;  // so many stay, whatever their size
    };

    explicit LogoCache(std::string folder) : m_folder(std::move(folder)) {}

    const std::string& Folder() const { return m_folder; }
    engine::FileResult Store(const std::string& path, std::string_view bytes);
    void Prune(Limit limit);
    // It stores nothing afterwards. Thousands of files take seconds to go: they are only moved to `aside`.
    void Delete(const std::string& owner, const std::string& aside);

private:
    const std::string m_folder;
    std::mutex m_mutex;
    bool m_isDeleted = false;
};

}  // namespace ostrel
