#include "engine/core/files/files.h"
#include "engine/core/text/text.h"

namespace engine {

std::string JoinPath(std::string_view folder, std::string_view rest) {
    while (!folder.empty() && rest.starts_with('/')) rest.remove_prefix(1);
    std::string path(folder);
    if (!folder.empty() && !rest.empty() && !folder.ends_with('/')) path += '/';
    path += rest;
    return path;
}

std::string FileName(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

std::string FileStem(std::string_view path) {
    std::string name = FileName(path);
    return name.substr(0, name.rfind('.'));
}

std::string FileExtension(std::string_view path) {
    std::string name = FileName(path);
    size_t dot = name.rfind('.');
    return dot == std::string::npos || dot + 1 == name.size() ? "" : name.substr(dot);
}

std::string FileFolder(std::string_view path) {
    size_t slash = path.rfind('/');
    if (slash == std::string_view::npos) return "";
    return std::string(path.substr(0, std::max<size_t>(slash, 1)));
}

bool IsPlainName(std::string_view name) {
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos;
}

std::string ToPlainName(std::string_view name) {
    std::string plain;
    for (char c : name)
        if (c != '/' && c != '\\' && c != '\0') plain += c;
    return IsPlainName(plain) ? plain : "";
}

std::optional<std::string> SafeJoin(std::string_view folder, std::string_view name) {
    if (!IsPlainName(name)) return std::nullopt;
    return JoinPath(folder, name);
}

}  // namespace engine
