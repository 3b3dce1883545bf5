#pragma once
#include <string>

#include "engine/core/records/record.h"

namespace ostrel {

// A folder that scenes can name on any machine: a well-known root, and the way from there.
struct ZoltDataPath {
    enum class Root { Absolute, Current, PersistentData, StreamingAssets, TemporaryCache, DataPath };
    Root m_root = Root::Current;
    std::string m_leaf;
    JSON_FIELDS(m_root, m_leaf)

    static ZoltDataPath FromFullPath(const std::string& path);
    bool readOnly() const { return false; }
    std::string GetFullPath() const;
    void CreateDirectory() const;  // says nothing when it fails
};

struct NavmeshAreaMask {
    int64_t maskLong = 0;
    JSON_FIELDS(maskLong)

    int32_t value() const { return static_cast<int32_t>(maskLong); }
    void SetValue(int32_t mask) { maskLong = mask; }
    bool Contains(int area) const { return value() >> (area & 31) & 1; }
};

}  // namespace ostrel
