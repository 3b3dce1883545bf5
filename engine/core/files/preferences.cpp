#include "engine/core/files/preferences.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/numbers.h"

namespace engine {
namespace {

// The file's own form: the kind keeps a text "1" apart from the number 1.
enum class Kind { Int, Float, Text };

struct Entry {
    std::string name;
    Kind kind = Kind::Text;
    std::string value;
    JSON_FIELDS(name, kind, value)
};

struct Document {
    std::vector<Entry> preferences;
    JSON_FIELDS(preferences)
};

}  // namespace

Preferences::Preferences(std::string path) : m_path(std::move(path)) {
    if (!m_path.empty()) Load();
}

void Preferences::Load() {
    FileBytes file = ReadFile(m_path);
    if (file.error == FileError::Missing) return;
    std::string reason = file.message;
    auto document = file ? json::Read<Document>(file.bytes, &reason) : std::nullopt;
    if (document) {
        for (Entry& entry : document->preferences) {
            switch (entry.kind) {
                case Kind::Int:
                    m_values[entry.name] = IntOrZero(entry.value);
                    break;
                case Kind::Float:
                    m_values[entry.name] = FloatOrZero(entry.value);
                    break;
                case Kind::Text:
                    m_values[entry.name] = std::move(entry.value);
                    break;
            }
        }
        return;
    }
    LogWarning("Preferences cannot be read and start anew: " + reason);
    if (FileResult kept = MoveFile(m_path, m_path + ".unreadable"); !kept) LogWarning(kept.message);
}

FileResult Preferences::Save() {
    m_changed = false;
    if (m_path.empty()) return {};
    Document document;
    for (const auto& [name, value] : m_values) {
        Entry entry{name, static_cast<Kind>(value.index()), {}};
        if (auto text = std::get_if<std::string>(&value))
            entry.value = *text;
        else
            entry.value = value.index() == 0 ? ToText(std::get<int>(value)) : ToText(std::get<float>(value));
        document.preferences.push_back(std::move(entry));
    }
    FileResult written = WriteFileAtomically(m_path, json::Write(document));
    if (!written) {
        m_changed = true;
        LogError("Preferences were not saved: " + written.message);
    }
    return written;
}

int Preferences::GetInt(std::string_view name, int otherwise) const {
    auto found = m_values.find(name);
    auto value = found == m_values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : otherwise;
}

float Preferences::GetFloat(std::string_view name, float otherwise) const {
    auto found = m_values.find(name);
    auto value = found == m_values.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : otherwise;
}

std::string Preferences::GetText(std::string_view name, std::string_view otherwise) const {
    auto found = m_values.find(name);
    auto value = found == m_values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : std::string(otherwise);
}

void Preferences::Set(std::string_view name, Value value) {
    auto found = m_values.find(name);
    if (found != m_values.end() && found->second == value) return;
    m_values.insert_or_assign(std::string(name), std::move(value));
    Changed();
}

void Preferences::Delete(std::string_view name) {
    auto found = m_values.find(name);
    if (found == m_values.end()) return;
    m_values.erase(found);
    Changed();
}

void Preferences::DeleteAll() {
    if (m_values.empty()) return;
    m_values.clear();
    Changed();
}

void Preferences::Changed() {
    m_changed = true;
    if (m_batches == 0) (void)Save();
}

Preferences::Batch::~Batch() {
    if (--m_preferences.m_batches == 0 && m_preferences.m_changed) (void)m_preferences.Save();
}

}  // namespace engine
