#include "refdata/tables/text_table.h"

#include <algorithm>

namespace ostrel {

void SerializableDictionaryStringString::AfterRead() {
    const size_t size = std::min(_keys.size(), _values.size());
    _keys.resize(size);
    _values.resize(size);
}

void SerializableDictionaryStringString::Set(std::string_view key, std::string value) {
    const auto known = std::find(_keys.begin(), _keys.end(), key);
    if (known != _keys.end()) {
        _values[static_cast<size_t>(known - _keys.begin())] = std::move(value);
        return;
    }
    _keys.emplace_back(key);
    _values.push_back(std::move(value));
}

const std::string* SerializableDictionaryStringString::Find(std::string_view key) const {
    const auto known = std::find(_keys.begin(), _keys.end(), key);
    return known == _keys.end() ? nullptr : &_values[static_cast<size_t>(known - _keys.begin())];
}

}  // namespace ostrel
