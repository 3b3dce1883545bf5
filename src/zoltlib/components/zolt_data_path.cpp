/*
 * Translates between full paths and pairs of a root and a leaf. FolderOfRoot() gives the folder of
 * a root on this machine, and both directions rely on it.
 */
#include "zoltlib/components/zolt_data_path.h"

#include <filesystem>

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"

namespace ostrel {
namespace {

std::string FolderOfRoot(ZoltDataPath::Root root) {
    using enum ZoltDataPath::Root;
    const engine::Application& application = engine::Application::Current();
    if (root == PersistentData) return application.FilesFolder();
    if (root == StreamingAssets) return engine::ShippedPath("builtin");
    if (root == TemporaryCache) return engine::JoinPath(application.DataFolder(), "cache");
    if (root == DataPath) return engine::ShippedFolder();
    // Absolute has no folder and yields an empty text.
    return root == Current ? std::filesystem::current_path().string() : "";
}

}  // namespace

ZoltDataPath ZoltDataPath::FromFullPath(const std::string& path) {
    // The first lies inside the second.
    for (const Root root :
         {Root::StreamingAssets, Root::DataPath, Root::PersistentData, Root::TemporaryCache, Root::Current})
        if (const std::string folder = FolderOfRoot(root); folder.size() > 1 && engine::Contains(path, folder))
            return {root, engine::TrimStart(engine::Replace(path, folder, ""), "/")};
    return {Root::Absolute, path};
}

std::string ZoltDataPath::GetFullPath() const {
    if (m_root == Root::Absolute) return m_leaf;
    if (m_root == Root::Current) return m_leaf.empty() ? "." : "./" + m_leaf;
    return FolderOfRoot(m_root) + (m_leaf.starts_with('/') ? "" : "/") + m_leaf;
}

void ZoltDataPath::CreateDirectory() const {
    // The path is empty only for an absolute root with an empty leaf.
    if (const std::string path = GetFullPath(); !path.empty()) (void)engine::MakeFolder(path);
}

}  // namespace ostrel
