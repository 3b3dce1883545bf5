#include "central/storage/save_folder.h"

#include "central/storage/own_names.h"
#include "central/storage/services.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "startup/content/log_time.h"

namespace ostrel {

bool IsOnDisk(const engine::FileResult& result, const std::string& path) {
    if (result) return true;
    engine::LogError(LogTime() + " - NOT WRITTEN: " + result.message);
    if (auto* troubles = ISaveTroubles::Find()) troubles->OnWriteFailed(path, result.error == engine::FileError::Full);
    return false;
}

std::string SaveFolder::PathTo(const std::string& fileName) const {
    // The folder is named after its save.
    if (!m_path.empty() && own_names::IsUsableFile(fileName, engine::FileName(m_path)))
        return engine::JoinPath(m_path, fileName);
    engine::LogError(LogTime() + " - No file of a save: \"" + fileName + "\" in \"" + m_path + "\"");
    return {};
}

bool SaveFolder::Has(const std::string& fileName) const {
    const std::string path = PathTo(fileName);
    return !path.empty() && engine::FileExists(path);
}

std::optional<std::string> SaveFolder::Read(const std::string& fileName) const {
    const std::string path = PathTo(fileName);
    if (path.empty()) return std::nullopt;
    engine::FileBytes file = engine::ReadFile(path);
    if (!file) return std::nullopt;
    return std::move(file.bytes);
}

bool SaveFolder::Write(const std::string& fileName, const std::string& bytes, IfExists ifExists) const {
    const std::string path = PathTo(fileName);
    if (path.empty()) return false;
    if (ifExists == IfExists::Keep && engine::FileExists(path)) return true;
    return IsOnDisk(engine::WriteFileAtomically(path, bytes), path);
}

bool SaveFolder::CopyFrom(const std::string& source, const std::string& fileName) const {
    const std::string path = PathTo(fileName);
    if (path.empty() || source.empty()) return false;
    if (engine::FileExists(path)) return true;
    return IsOnDisk(engine::CopyFile(source, path, engine::IfExists::Refuse), path);
}

void SaveFolder::Delete(const std::string& fileName) const {
    const std::string path = PathTo(fileName);
    if (path.empty()) return;
    if (const engine::FileResult deleted = engine::DeleteFile(path); !deleted) engine::LogError(deleted.message);
}

void SaveFolder::DeletePictures(const std::function<bool(const std::string&)>& isUnused) const {
    if (m_path.empty()) return;
    for (const std::string& path : engine::ListFiles(m_path, "*.png"))
        if (isUnused(engine::FileName(path))) Delete(engine::FileName(path));
}

}  // namespace ostrel
