#include "engine/core/files/temporary_folder.h"

#include <stdlib.h>

#include <filesystem>

namespace engine {

TemporaryFolder::TemporaryFolder() : m_path((std::filesystem::temp_directory_path() / "ostrel-XXXXXX").string()) {
    if (!mkdtemp(m_path.data())) throw std::runtime_error("no temporary folder " + m_path);
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(m_path, ignored);
}

}  // namespace engine
