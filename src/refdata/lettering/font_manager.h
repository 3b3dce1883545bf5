#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "engine/gfx/text/font.h"
#include "foundation/product_enums.h"
#include "foundation/singleton.h"
#include "refdata/lookups.h"

namespace ostrel {

// The fonts for names, numbers and initials.
struct FontCatalog {
    struct FontCatalogEntry {
        OstrelFontType fontType = OstrelFontType::CENTURY;
        std::string fontAsset;  // file below data/
        std::string fontDisplayName;
        bool outlineAvailable = false;
        std::string illustratorFontName;  // in the drawing program that makes production files
        JSON_FIELDS(fontType, fontAsset, fontDisplayName, outlineAvailable, illustratorFontName)
    };
    std::vector<FontCatalogEntry> fonts;
    JSON_FIELDS(fonts)
};

class FontData {
public:
    explicit FontData(const FontCatalog::FontCatalogEntry& entry);

    OstrelFontType FontType() const { return m_entry.fontType; }
    const std::shared_ptr<engine::FontFace>& FontAsset() const { return m_font; }  // none: the file is missing
    const std::string& FontAssetHash() const { return m_hash; }
    float DescendingHeightNormalized() const { return m_descendingHeight; }  // below the baseline, in cap heights
    const std::string& FontDisplayName() const { return m_entry.fontDisplayName; }
    bool OutlineAvailable() const { return m_entry.outlineAvailable; }
    const std::string& IllustratorFontName() const { return m_entry.illustratorFontName; }

private:
    FontCatalog::FontCatalogEntry m_entry;
    std::shared_ptr<engine::FontFace> m_font;
    std::string m_hash;
    float m_descendingHeight = 0;
};

// Catalogue products show these two without an outline, whatever colour is stored for it.
inline bool HasOutlineOnKits(int fontId) {
    return fontId != int(OstrelFontType::LIBEL) && fontId != int(OstrelFontType::BARCA);
}

class FontManager : public Singleton<FontManager>, public IFontNames {
public:
    // The first font of the catalog for a type that it lacks.
    const FontData& GetFont(OstrelFontType font) const;
    std::string GetFontDisplayName(OstrelFontType font) override { return GetFont(font).FontDisplayName(); }

    FontCatalog fontCatalog;  // data/lettering/fonts.json, unless filled before the manager wakes

    void OnWake() override;

private:
    std::map<OstrelFontType, FontData> fontDataDictionary;
    const FontData* defaultFontData = nullptr;
};

}  // namespace ostrel
