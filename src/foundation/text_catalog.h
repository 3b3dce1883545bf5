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
};

// A missing text shows its key: "[COPY]".
inline std::string TextOf(std::string_view key) {
    if (auto* catalog = ITextCatalog::Find()) return catalog->GetValueByKey(key);
    return "[" + std::string(key) + "]";
}

}  // namespace ostrel
