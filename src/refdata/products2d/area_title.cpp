#include "refdata/products2d/area_title.h"

#include <algorithm>

#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

std::string TitleOfArea(const std::string& tag, AreaType type) {
    if (type != AreaType::Variant) {
        const auto number = engine::ParseInt(std::string_view(tag).substr(std::min<size_t>(2, tag.size())));
        return TextOf("FREE_CUSTOMIZATION") + " " + (number ? std::to_string(int64_t(*number) + 1) : tag);
    }
    if (const std::string key = "AREA2D_" + tag; CatalogManager::containKey(key)) return TextOf(key);
    // The catalogue may bring an area that the texts do not know yet: its tag is spelt out.
    std::string title = engine::ToLower(tag);
    std::ranges::replace(title, '_', ' ');
    if (!title.empty() && title[0] >= 'a' && title[0] <= 'z') title[0] += 'A' - 'a';
    return title;
}

}  // namespace ostrel
