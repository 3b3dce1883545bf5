#pragma once
#include <string>
#include <string_view>

#include "engine/core/service.h"

namespace ostrel {

// The texts of the interface in the current language.
class ITextCatalog : public engine::Service<ITextCatalog> {
public:
    virtual ~ITextCatalog() = default;
    virtual std::string GetValueByKey(std::string_view key) = 0;
    // From the catalogue that comes with the products.
    virtual std::string GetValueByKeyONLINE(std::string_view key) { return GetValueByKey(key); }
};

// A missing text shows its key: "[COPY]".
inline std::string TextOf(std::string_view key) {
    if (auto* catalog = ITextCatalog::Find()) return catalog->GetValueByKey(key);
    return "[" + std::string(key) + "]";
}

inline std::string ProductTextOf(std::string_view key) {
    if (auto* catalog = ITextCatalog::Find()) return catalog->GetValueByKeyONLINE(key);
    return "[" + std::string(key) + "]";
}

}  // namespace ostrel
