#pragma once
#include <string>
#include <string_view>

#include "engine/core/service.h"
#include "engine/core/text/text.h"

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

// Places are "$$$", "$$$1", "$$$2" …; in a text without those, "{0}", "{1}" …
std::string FillPlaces(std::string_view text, std::initializer_list<engine::FormatArgument> values);

// With its places filled: TextOf("PWB_INFO_PATCH_MULTIPLE", areas.size()).
template <class First, class... More>
std::string TextOf(std::string_view key, const First& first, const More&... more) {
    return FillPlaces(TextOf(key), {engine::FormatArgument(first), engine::FormatArgument(more)...});
}

}  // namespace ostrel
