#pragma once
#include <map>

#include "demo/server/state.h"
#include "demo/server/sync/records.h"

namespace ostrel::server {

struct StoredFile {
    std::string name;
    std::string digest;  // of its bytes, which several saves may share
    JSON_FIELDS(name, digest)
};

struct StoredSave {
    SaveFileInfo info;
    std::string payload;  // as it was sent
    std::vector<StoredFile> files;
    std::string parent;       // of a revision: the save that it was made from
    std::string transaction;  // that committed it

    const StoredFile* File(std::string_view name) const;
    JSON_FIELDS(info, payload, files, parent, transaction)
};

/// The committed saves and the bytes of their files, in memory and, when a state is kept, on disk. What the world began
/// with stays in its own folder: the state has only what came after it.
class SaveStore {
public:
    explicit SaveStore(const State& state);

    const StoredSave* Find(std::string_view id) const;
    const std::map<std::string, StoredSave, std::less<>>& All() const { return m_saves; }
    /// Replaces the save of that id. One file is written, so that a save is stored whole or not at all.
    const StoredSave& Put(StoredSave save);

    /// A save that was there from the beginning, unless it has changed since. `folder` has its files.
    void AddSeed(StoredSave save, const std::string& folder);

    std::string PutBytes(std::string bytes);  // gives their digest
    std::optional<std::string> Bytes(const std::string& digest) const;
    void Reset();

private:
    const State& m_state;
    std::map<std::string, StoredSave, std::less<>> m_saves;
    std::map<std::string, std::string, std::less<>> m_bytes;      // only without a state on disk
    std::map<std::string, std::string, std::less<>> m_seedFiles;  // digest to path
};

}  // namespace ostrel::server
