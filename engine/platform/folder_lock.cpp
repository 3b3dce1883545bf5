#include "engine/platform/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/core/files/files.h"

namespace engine {

// The folder itself is locked, which also works on a full or read-only disk. Child processes do not inherit it.
FolderLock::FolderLock(const std::string& folder) {
    (void)MakeFolder(folder);
    m_folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    m_isHeldByAnother = m_folder >= 0 && flock(m_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (m_folder >= 0) close(m_folder);
}

}  // namespace engine
