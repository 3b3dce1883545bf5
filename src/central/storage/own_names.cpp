#include "central/storage/own_names.h"

#include <algorithm>
#include <string>

#include "engine/core/files/files.h"

namespace ostrel::own_names {
namespace {

constexpr size_t kLongestName = 255;  // bytes that a disk takes
constexpr size_t kLongestID = 200;    // leaves room for the endings

bool IsOfStorage(std::string_view name) {
    return engine::IsUnfinishedFile(name) || name.ends_with(replacedEnding) || name.ends_with(surplusEnding) ||
           name == kits || name == customBundles || name == setups || name == temporary;
}

}  // namespace

// Folders are copied to other disks, too: some drop a dot or a blank at the end.
bool IsUsableID(std::string_view id) {
    const auto isControl = [](unsigned char c) { return c < ' ' || c == 0x7F; };
    return engine::IsPlainName(id) && id.size() <= kLongestID && !IsOfStorage(id) && id.back() != '.' &&
           id.back() != ' ' && std::ranges::none_of(id, isControl);
}

bool IsUsableFile(std::string_view fileName, std::string_view id) {
    return engine::IsPlainName(fileName) && fileName.size() <= kLongestName && !IsOfStorage(fileName) &&
           (id.empty() || !fileName.starts_with(std::string(id) + std::string(recordEnding)));
}

}  // namespace ostrel::own_names
