#include "central/storage/whole_folders.h"

#include <algorithm>

#include "central/storage/own_names.h"

namespace ostrel {

using own_names::replacedEnding, own_names::surplusEnding;

namespace {

// The new content, complete, takes the place of the old.
engine::FileResult PutInPlace(const std::string& owner, const std::string& source, const std::string& target) {
    const std::string old = target + std::string(replacedEnding);
    const bool replaces = engine::FolderExists(target);
    if (replaces) {
        if (engine::FileResult gone = DeleteWholeFolder(owner, old); !gone) return gone;
        if (engine::FileResult aside = engine::MoveFolder(owner, target, old); !aside) return aside;
    }
    engine::FileResult moved = engine::MoveFolder(owner, source, target);
    if (!moved && replaces) (void)engine::MoveFolder(owner, old, target);
    if (moved && replaces) (void)DeleteWholeFolder(owner, old);
    return moved;
}

}  // namespace

engine::FileResult ReplaceFolderByMoving(const std::string& owner, const std::string& source,
                                         const std::string& target) {
    return PutInPlace(owner, source, target);
}

engine::FileResult ReplaceFolderByCopying(const std::string& owner, const std::string& source,
                                          const std::string& target) {
    const std::string copy = target + std::string(surplusEnding);
    if (engine::FileResult gone = engine::DeleteFolder(owner, copy); !gone) return gone;
    engine::FileResult result = engine::CopyFolder(source, copy);
    if (result) result = PutInPlace(owner, copy, target);
    if (!result) (void)engine::DeleteFolder(owner, copy);
    return result;
}

engine::FileResult DeleteWholeFolder(const std::string& owner, const std::string& path) {
    if (!engine::FolderExists(path)) return engine::DeleteFolder(owner, path);
    const std::string surplus = path + std::string(surplusEnding);
    if (engine::FileResult gone = engine::DeleteFolder(owner, surplus); !gone) return gone;
    if (engine::FileResult moved = engine::MoveFolder(owner, path, surplus); !moved) return moved;
    // It is out of the way: what cannot be deleted now goes with the next load.
    (void)engine::DeleteFolder(owner, surplus);
    return {};
}

bool RemoveIfEmpty(const std::string& folder) {
    engine::FileSystem& disk = engine::FileSystem::Current();
    std::vector<std::string> names;
    (void)disk.List(folder, names);
    for (const std::string& name : names) {
        const std::string path = engine::JoinPath(folder, name);
        if (engine::FolderExists(path))
            RemoveIfEmpty(path);
        else if (engine::IsUnfinishedFile(name))
            (void)disk.Remove(path);
    }
    return bool(disk.Remove(folder));
}

std::vector<std::string> TidyNames(const std::string& folder) {
    std::vector<std::string> names, tidy;
    (void)engine::FileSystem::Current().List(folder, names);
    std::ranges::sort(names);
    for (const std::string& name : names) {
        const std::string path = engine::JoinPath(folder, name);
        if (engine::IsUnfinishedFile(name)) {
            (void)engine::DeleteFile(path);
        } else if (name.ends_with(surplusEnding)) {
            (void)engine::DeleteFolder(folder, path);
        } else if (name.ends_with(replacedEnding)) {
            const std::string original = name.substr(0, name.size() - replacedEnding.size());
            if (std::ranges::binary_search(names, original))
                (void)DeleteWholeFolder(folder, path);
            else if (engine::MoveFolder(folder, path, engine::JoinPath(folder, original)))
                tidy.push_back(original);
        } else {
            tidy.push_back(name);
        }
    }
    return tidy;
}

}  // namespace ostrel
