#pragma once
#include <string>
#include <string_view>

#include "engine/core/records/json.h"

namespace ostrel::server {

/// What survives a restart: small files in one folder. Without a folder nothing is kept.
class State {
public:
    explicit State(std::string folder = {}) : m_folder(std::move(folder)) {}

    bool IsKept() const { return !m_folder.empty(); }
    /// A file below the folder; the name is chosen by a service, never by a request.
    std::string Path(std::string_view name) const;
    void Write(std::string_view name, std::string_view bytes) const;

    template <class Record>
    void Save(std::string_view name, const Record& record) const {
        if (IsKept()) Write(name, engine::json::Write(record));
    }
    /// Nothing when there is no such file yet; a damaged one is an error.
    template <class Record>
    std::optional<Record> Load(std::string_view name) const {
        const std::string text = ReadText(name);
        if (text.empty()) return std::nullopt;
        std::string error;
        auto record = engine::json::Read<Record>(text, &error);
        if (!record) Damaged(name, error);
        return record;
    }
    void Clear() const;

private:
    std::string ReadText(std::string_view name) const;
    [[noreturn]] void Damaged(std::string_view name, const std::string& error) const;

    std::string m_folder;
};

}  // namespace ostrel::server
