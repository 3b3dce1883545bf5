#pragma once
#include "engine/core/files/files.h"

namespace ostrel {

// A test, or a header that only tests include.
inline bool IsTestCode(const std::string& path) {
    const std::string name = engine::FileName(path);
    return engine::FileStem(path).ends_with("_test") || name.starts_with("test_") || name.starts_with("fake_");
}

}  // namespace ostrel
