#include "demo/server/state.h"

#include <stdexcept>

#include "engine/core/files/files.h"

namespace ostrel::server {

std::string State::Path(std::string_view name) const {
    return engine::JoinPath(m_folder, name);
}

void State::Write(std::string_view name, std::string_view bytes) const {
    if (!IsKept()) return;
    if (auto result = engine::WriteFileAtomically(Path(name), bytes); !result) throw std::runtime_error(result.message);
}

std::string State::ReadText(std::string_view name) const {
    return IsKept() ? engine::ReadFileOrEmpty(Path(name)) : std::string();
}

void State::Damaged(std::string_view name, const std::string& error) const {
    throw std::runtime_error(Path(name) + " is damaged: " + error);
}

void State::Clear() const {
    if (!IsKept()) return;
    for (const std::string& file : engine::ListFiles(m_folder))
        if (auto result = engine::DeleteFile(file); !result) throw std::runtime_error(result.message);
    for (const std::string& folder : engine::ListFolders(m_folder))
        if (auto result = engine::DeleteFolder(m_folder, folder); !result) throw std::runtime_error(result.message);
}

}  // namespace ostrel::server
