#include "engine/platform/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "engine/core/files/files.h"

namespace engine {
namespace {

// Customers' names and addresses lie in it. And whoever can open a folder can lock it.
void MakePrivateFolder(const std::string& folder) {
    const std::string path = folder.substr(0, folder.find_last_not_of('/') + 1);
    (void)MakeFolder(FileFolder(path));
    (void)mkdir(path.c_str(), S_IRWXU);
}

}  // namespace

void CloseToOthers(const std::string& folder) {
    MakePrivateFolder(folder);
    (void)chmod(folder.c_str(), S_IRWXU);
}

// The folder itself is locked, which also works on a full or read-only disk. Child processes do not inherit it.
FolderLock::FolderLock(const std::string& folder) {
    MakePrivateFolder(folder);
    m_folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    m_isHeldByAnother = m_folder >= 0 && flock(m_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (m_folder >= 0) close(m_folder);
}

}  // namespace engine
