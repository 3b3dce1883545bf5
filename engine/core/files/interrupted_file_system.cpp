#include "engine/core/files/interrupted_file_system.h"

namespace engine {

InterruptedFileSystem::InterruptedFileSystem(int step, Interruption kind) : m_step(step), m_kind(kind) {
    Use(this);
}
InterruptedFileSystem::~InterruptedFileSystem() {
    Use(nullptr);
}

InterruptedFileSystem::Turn InterruptedFileSystem::Next() {
    ++m_count;
    if (m_count == m_step) return Turn::Breaks;
    return m_count > m_step && m_kind == Interruption::Stop ? Turn::Gone : Turn::Works;
}

namespace {
FileResult Broken(const std::string& path) {
    return {FileError::Full, "interrupted at " + path};
}
}  // namespace

FileResult InterruptedFileSystem::Write(const std::string& path, std::string_view bytes) {
    Turn turn = Next();
    if (turn == Turn::Works) return FileSystem::Write(path, bytes);
    if (turn == Turn::Breaks) (void)FileSystem::Write(path, bytes.substr(0, bytes.size() / 2));
    return Broken(path);
}

FileResult InterruptedFileSystem::Copy(const std::string& from, const std::string& to) {
    Turn turn = Next();
    if (turn == Turn::Works) return FileSystem::Copy(from, to);
    std::string bytes;
    if (turn == Turn::Breaks && FileSystem::Read(from, bytes))
        (void)FileSystem::Write(to, std::string_view(bytes).substr(0, bytes.size() / 2));
    return Broken(to);
}

FileResult InterruptedFileSystem::Flush(const std::string& path) {
    return Next() == Turn::Works ? FileSystem::Flush(path) : Broken(path);
}

FileResult InterruptedFileSystem::Rename(const std::string& from, const std::string& to) {
    return Next() == Turn::Works ? FileSystem::Rename(from, to) : Broken(to);
}

FileResult InterruptedFileSystem::MakeFolder(const std::string& path) {
    return Next() == Turn::Works ? FileSystem::MakeFolder(path) : Broken(path);
}

FileResult InterruptedFileSystem::Remove(const std::string& path) {
    return Next() == Turn::Works ? FileSystem::Remove(path) : Broken(path);
}

}  // namespace engine
