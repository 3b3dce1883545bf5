#pragma once
#include <string>

namespace ostrel {

// Keeps the folder of the web view out of a build, which passes over names that end in "~". False when nothing moved.
struct WebViewFolderManagement {
    static bool ExcludeDirectory(const std::string& folder);
    static bool IncludeDirectory(const std::string& folder);
    static bool IsDirectoryEmpty(const std::string& folder);
};

}  // namespace ostrel
