#pragma once
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/files/file_system.h"

namespace engine {

// Small settings by name, on disk with every change. A file that cannot be read counts as empty and is kept beside as
// "….unreadable".
class Preferences {
public:
    explicit Preferences(std::string path = {});  // without a path: in memory only

    bool Has(std::string_view name) const { return m_values.find(name) != m_values.end(); }
    // The default also answers for a value of another kind.
    int GetInt(std::string_view name, int otherwise = 0) const;
    float GetFloat(std::string_view name, float otherwise = 0) const;
    std::string GetText(std::string_view name, std::string_view otherwise = {}) const;

    void SetInt(std::string_view name, int value) { Set(name, value); }
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    void SetText(std::string_view name, std::string_view value) { Set(name, std::string(value)); }
    void Delete(std::string_view name);
    void DeleteAll();
    FileResult Save();  // only needed to learn whether it worked

    // Changes made while one lives reach the disk together, or not at all.
    class Batch {
    public:
        explicit Batch(Preferences& preferences) : m_preferences(preferences) { ++m_preferences.m_batches; }
        ~Batch();
        Batch(const Batch&) = delete;

    private:
        Preferences& m_preferences;
    };

private:
    using Value = std::variant<int, float, std::string>;
    void Set(std::string_view name, Value value);
    void Load();
    void Changed();

    std::string m_path;
    std::map<std::string, Value, std::less<>> m_values;
    int m_batches = 0;
    bool m_changed = false;
};

}  // namespace engine
