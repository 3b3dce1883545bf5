#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel {

// A small map of texts that keeps its order and is stored as two lists side by side.
struct SerializableDictionaryStringString {
    std::vector<std::string> _keys, _values;
    JSON_FIELDS(_keys, _values)

    void AfterRead();                                   // a key without value counts for nothing
    void Set(std::string_view key, std::string value);  // a known key keeps its place
    const std::string* Find(std::string_view key) const;
    std::string Get(std::string_view key) const {
        const std::string* value = Find(key);
        return value ? *value : std::string();
    }
    size_t Size() const { return _keys.size(); }
};

}  // namespace ostrel
