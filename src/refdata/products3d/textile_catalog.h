#pragma once
#include <glm/vec2.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/core/files/shipped.h"
#include "engine/core/records/record.h"
#include "engine/gfx/texture.h"
#include "foundation/product_enums.h"

namespace ostrel {

struct TextileCatalogEntry {
    ostrel::TextileType TextileType = ostrel::TextileType::UNDEFINED;
    std::string normalTexture;  // file beside the catalog; empty: smooth
    glm::vec2 uvTiling{1, 1};
    JSON_FIELDS(TextileType, normalTexture, uvTiling)
};

// The surface of each fabric. An unlisted one looks like the default textile, and is an error in the log.
class TextileCatalog {
public:
    static TextileCatalog& Shipped();  // data/builtin/textiles.json

    engine::Shared<engine::Texture> GetTextileNormalTexture(ostrel::TextileType textile);
    glm::vec2 GetTextileUVTiling(ostrel::TextileType textile) const;

    std::vector<TextileCatalogEntry> textiles;
    TextileCatalogEntry defaultTextile;
    std::string folder = engine::ShippedPath("builtin");
    JSON_FIELDS(textiles, defaultTextile)

private:
    const TextileCatalogEntry& Find(ostrel::TextileType textile, const char* complaint) const;
    std::map<std::string, engine::Shared<engine::Texture>> m_textures;  // read when first asked for
};

}  // namespace ostrel
