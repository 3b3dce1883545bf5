#include "engine/core/files/shipped.h"

#include <filesystem>

#include "engine/core/files/files.h"

namespace engine {

const std::string& ProgramPath() {
    static const std::string path = [] {
        std::error_code error;
        return std::filesystem::read_symlink("/proc/self/exe", error).string();
    }();
    return path;
}

const std::string& ShippedFolder() {
    static const std::string folder = [] {
        const std::string beside = JoinPath(FileFolder(ProgramPath()), "data");
        const std::string above = JoinPath(FileFolder(FileFolder(ProgramPath())), "data");
        std::error_code error;  // in a build it is a link, which our own file functions would not follow
        const bool isAbove =
            !std::filesystem::is_directory(beside, error) && std::filesystem::is_directory(above, error);
        return isAbove ? above : beside;
    }();
    return folder;
}

std::string ShippedPath(std::string_view name) {
    return JoinPath(ShippedFolder(), name);
}

}  // namespace engine
