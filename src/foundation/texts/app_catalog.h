#pragma once
#include <string>
#include <vector>

#include "engine/core/records/record.h"

namespace ostrel {

struct CatalogKeyEntry {
    std::string lang;   // "en", "it"
    std::string value;  // a line break is written as backslash and n
    JSON_FIELDS(lang, value)
};

struct CatalogKey {
    std::string key;
    std::vector<CatalogKeyEntry> entries;
    JSON_FIELDS(key, entries)
};

// The file with every text of the interface.
struct AppCatalog {
    int dataVersion = 0;
    std::string catalogVersion;
    std::vector<CatalogKey> keys;
    bool ContainsKey(std::string_view key) const {
        for (const CatalogKey& candidate : keys)
            if (candidate.key == key) return true;
        return false;
    }
    JSON_FIELDS(dataVersion, catalogVersion, keys)
};

}  // namespace ostrel
