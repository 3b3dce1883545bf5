#include "devtools/aids/web_view_folder_management.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"

namespace ostrel {
namespace {

// Only an empty folder gives way.
bool RenameFolder(const std::string& from, const std::string& to) {
    if (!engine::FolderExists(from)) return false;
    const std::string parent = engine::FileFolder(from);
    if (engine::FolderExists(to) &&
        !(WebViewFolderManagement::IsDirectoryEmpty(to) && engine::DeleteFolder(parent, to))) {
        engine::LogError(to + " is in the way");
        return false;
    }
    const auto moved = engine::MoveFolder(parent, from, to);
    if (!moved) engine::LogError(moved.message);
    return bool(moved);
}

}  // namespace

bool WebViewFolderManagement::ExcludeDirectory(const std::string& folder) {
    return RenameFolder(folder, folder + "~");
}

bool WebViewFolderManagement::IncludeDirectory(const std::string& folder) {
    return RenameFolder(folder + "~", folder);
}

bool WebViewFolderManagement::IsDirectoryEmpty(const std::string& folder) {
    return engine::ListFiles(folder).empty() && engine::ListFolders(folder).empty();
}

}  // namespace ostrel
