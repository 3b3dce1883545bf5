/*
 * Gives the normal map and the UV tiling of a textile, from a JSON list that is read at first use.
 * Both getters go through Find, which logs its caller's complaint and returns the default entry
 * for a textile that is not listed. Textures are decoded when first needed and kept by file name,
 * so textiles that name the same file share one.
 */
#include "refdata/products3d/textile_catalog.h"

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"

namespace ostrel {

TextileCatalog& TextileCatalog::Shipped() {
    static TextileCatalog catalog = [] {
        TextileCatalog read;
        std::string error;
        if (!engine::json::Overwrite(read, engine::ReadFileOrEmpty(read.folder + "/textiles.json"), &error))
            engine::LogError("textiles.json: " + error);
        return read;
    }();
    return catalog;
}

const TextileCatalogEntry& TextileCatalog::Find(ostrel::TextileType textile, const char* complaint) const {
    for (const TextileCatalogEntry& entry : textiles)
        if (entry.TextileType == textile) return entry;
    engine::LogError(engine::Format(complaint, engine::MemberName(textile)));
    return defaultTextile;
}

engine::Shared<engine::Texture> TextileCatalog::GetTextileNormalTexture(ostrel::TextileType textile) {
    const std::string& file =
        Find(textile, "Textile type \"{0}\" not found in textileCatalog. Return default textile texture").normalTexture;
    if (file.empty()) return {};
    engine::Shared<engine::Texture>& texture = m_textures[file];
    if (texture) return texture;
    // A picture that cannot be decoded leaves the slot empty, so the next call tries again.
    auto picture = engine::DecodePicture(engine::ReadFileOrEmpty(engine::JoinPath(folder, file)));
    // Normals are data and not colours, hence isData. Repeat lets a tiling above 1 carry on across
    // the surface.
    if (picture)
        texture = engine::MakeShared<engine::Texture>(
            std::move(*picture),
            engine::TextureOptions{.wrap = engine::Wrap::Repeat, .mipmaps = true, .isData = true, .keepPixels = false});
    return texture;
}

glm::vec2 TextileCatalog::GetTextileUVTiling(ostrel::TextileType textile) const {
    return Find(textile, "Textile type {0} not dound in textileCatalog. Return default textile uvtiling").uvTiling;
}

}  // namespace ostrel
