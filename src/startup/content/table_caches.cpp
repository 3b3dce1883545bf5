#include "startup/content/table_caches.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"

namespace ostrel {

using engine::FileResult;

TableCaches::TableCaches(const std::string& folder)
    : m_folder(folder), m_new(engine::JoinPath(folder, "NewTables")), m_mark(engine::JoinPath(m_new, "complete")) {}

void TableCaches::Begin() {
    FileResult deleted = engine::DeleteFile(m_mark);  // first: half a set must never count as complete
    if (deleted) deleted = engine::DeleteFolder(m_folder, m_new);
    if (!deleted) engine::LogWarning(deleted.message);
}

FileResult TableCaches::Add(const std::string& name, std::string_view text) {
    return engine::WriteFileAtomically(engine::JoinPath(m_new, name), text);
}

FileResult TableCaches::Complete() {
    const FileResult marked = engine::WriteFileAtomically(m_mark, "");
    return marked ? MoveAll() : marked;
}

FileResult TableCaches::MoveAll() {
    for (const std::string& path : engine::ListFiles(m_new, "*.json"))
        if (FileResult moved = engine::MoveFile(path, engine::JoinPath(m_folder, engine::FileName(path))); !moved)
            return moved;
    return engine::DeleteFolder(m_folder, m_new);
}

void TableCaches::Recover() {
    if (!engine::FolderExists(m_new)) return;
    if (!engine::FileExists(m_mark)) return Begin();
    if (const FileResult moved = MoveAll(); !moved) engine::LogWarning(moved.message);
}

}  // namespace ostrel
