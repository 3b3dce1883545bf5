#include "refdata/lettering/font_manager.h"

#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"

namespace ostrel {

FontData::FontData(const FontCatalog::FontCatalogEntry& entry) : m_entry(entry) {
    const std::string path = engine::ShippedPath(entry.fontAsset);
    m_font = engine::FontFace::Load(path);
    m_hash = engine::Md5Upper(engine::ReadFileOrEmpty(path));
    if (m_font && m_font->Metrics().capHeight > 0)
        m_descendingHeight = -m_font->Metrics().descent / m_font->Metrics().capHeight;
}

void FontManager::OnWake() {
    Singleton::OnWake();
    if (!IsAlive()) return;  // there is another one
    if (fontCatalog.fonts.empty()) {
        std::string error;
        if (!engine::json::Overwrite(fontCatalog, engine::ReadFileOrEmpty(engine::ShippedPath("lettering/fonts.json")),
                                     &error))
            engine::LogError("lettering/fonts.json: " + error);
    }
    for (const FontCatalog::FontCatalogEntry& entry : fontCatalog.fonts) {
        if (fontDataDictionary.count(entry.fontType)) {
            engine::LogError(engine::Format("Duplicate entry {0} in font catalog", engine::MemberName(entry.fontType)));
            continue;
        }
        const FontData& added = fontDataDictionary.emplace(entry.fontType, FontData(entry)).first->second;
        if (!defaultFontData) defaultFontData = &added;
    }
}

const FontData& FontManager::GetFont(OstrelFontType font) const {
    const auto found = fontDataDictionary.find(font);
    if (found != fontDataDictionary.end()) return found->second;
    if (defaultFontData) return *defaultFontData;
    static const FontData none{FontCatalog::FontCatalogEntry()};
    return none;
}

}  // namespace ostrel
