/*
 * Holds six lookup tables, each a plain descriptor struct and a RowDatabase class around a public
 * vector of them. Parse takes the cells of one row into that vector, and Rows() lends the vector
 * to the base class. The lookups by id return pointers into it, which adding rows can leave
 * dangling, so they should not be kept across a load. For total looks the number of descriptors
 * can be smaller than the number of rows read.
 */
#pragma once
#include <glm/vec2.hpp>

#include "engine/core/colour.h"
#include "refdata/tables/table_row.h"

// What surrounds the products: colours, palettes, templates, areas, categories and total looks.
namespace ostrel {

// One colour. HEX and RGB are read from separate columns and neither is worked out from the other;
// ToColour uses RGB.
struct OstrelColorDescriptor {
    std::string ColorNumber;
    SerializableDictionaryStringString TranslatedColorName;  // by language
    std::string HEX;
    // Starts as three zeros, because ToColour reads the first three without checking the size.
    std::vector<float> RGB = std::vector<float>(3);  // 0 to 255
    std::string ColorName() const;                   // in the current language
    // Opaque: alpha is 1, and the channels are scaled from 255 to 1.
    engine::Colour ToColour() const;
    void AddTranslatedName(const std::string& language, std::string name) {
        TranslatedColorName.Set(language, std::move(name));
    }
    JSON_FIELDS(ColorNumber, TranslatedColorName, HEX, RGB)
};
class OstrelColors : public RowDatabase<OstrelColorDescriptor> {
public:
    std::vector<OstrelColorDescriptor> ColorsDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    JSON_FIELDS(ColorsDatabase)

private:
    // Private here, yet the base class can call it, as it is virtual there. It gives the list
    // itself and not a copy, so changes made through it count.
    std::vector<OstrelColorDescriptor>& Rows() override { return ColorsDatabase; }
};

// The colours of a palette are kept as text, in the order of their cell, and are not tied to the
// rows of OstrelColors here.
struct OstrelColorPaletteDescriptor {
    std::string ColorPaletteID, ColorPaletteName;
    std::vector<std::string> ColorPaletteColors;
    JSON_FIELDS(ColorPaletteID, ColorPaletteName, ColorPaletteColors)
};
class OstrelColorPalettes : public RowDatabase<OstrelColorPaletteDescriptor> {
public:
    std::vector<OstrelColorPaletteDescriptor> ColorPalettesDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    JSON_FIELDS(ColorPalettesDatabase)

private:
    std::vector<OstrelColorPaletteDescriptor>& Rows() override { return ColorPalettesDatabase; }
};

// One template of one product; both ids are joined in a single key.
struct OstrelTemplateDescriptor {
    std::string ProductIDTemplateID;  // as a design stores it
    std::string TemplateText;
    // Both are zero unless their cell holds exactly two pieces. That goes for the scale too: a
    // missing one is 0 and not 1.
    glm::vec2 OffsetHero{0}, ScaleHero{0};
    int TemplateColors = 0;
    // Stays false when the table has no such column.
    bool hasFrontBackWarning = false;
    JSON_FIELDS(ProductIDTemplateID, TemplateText, OffsetHero, ScaleHero, TemplateColors, hasFrontBackWarning)
};
class OstrelTemplates : public RowDatabase<OstrelTemplateDescriptor> {
public:
    std::vector<OstrelTemplateDescriptor> TemplateDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    // Compares the whole joined key, as it stands in the table. Null if there is no such row.
    const OstrelTemplateDescriptor* GetByProductIDTemplateID(const std::string& id) const;
    JSON_FIELDS(TemplateDatabase)

private:
    std::vector<OstrelTemplateDescriptor>& Rows() override { return TemplateDatabase; }
};

// One area of a product. The three number lists have a fixed starting size and are zero until
// Parse fills them.
struct OstrelAreaDescriptor {
    std::string ProductIDAreaID;  // product id, "_", area name
    std::vector<float> AreaCoordinates = std::vector<float>(4);
    std::string AreaType;  // a letter for each kind of patch: L logo, T text, N numbers
    std::string AreaBaseFont;
    std::vector<std::string> AreaFonts;
    std::vector<float> Projectors = std::vector<float>(9);
    std::vector<float> FontsCoords = std::vector<float>(5);
    JSON_FIELDS(ProductIDAreaID, AreaCoordinates, AreaType, AreaBaseFont, AreaFonts, Projectors, FontsCoords)
};
class OstrelAreas : public RowDatabase<OstrelAreaDescriptor> {
public:
    std::vector<OstrelAreaDescriptor> AreasDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    JSON_FIELDS(AreasDatabase)

private:
    std::vector<OstrelAreaDescriptor>& Rows() override { return AreasDatabase; }
};

// One category, with its name in several languages and a number for its place among the filters.
struct OstrelCategoryDescriptor {
    std::string CategoryID;
    SerializableDictionaryStringString TranslatedCategoryNames;
    int FilterOrder = 0;
    // In the language current at the time of the call, so the result should not be kept over a
    // change of language.
    std::string TranslatedName() const;
    void AddTranslatedName(const std::string& language, std::string name) {
        TranslatedCategoryNames.Set(language, std::move(name));
    }
    JSON_FIELDS(CategoryID, TranslatedCategoryNames, FilterOrder)
};
class OstrelCategories : public RowDatabase<OstrelCategoryDescriptor> {
public:
    std::vector<OstrelCategoryDescriptor> CategoryDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    // Null for an unknown id.
    const OstrelCategoryDescriptor* GetByID(const std::string& id) const;
    JSON_FIELDS(CategoryDatabase)

private:
    std::vector<OstrelCategoryDescriptor>& Rows() override { return CategoryDatabase; }
};

// Products that were made to be worn together.
struct OstrelTotalLookDescriptor {
    std::string TotalLookID;
    SerializableDictionaryStringString DefaultVariants;  // family of products to the SKU that is shown for it
    SerializableDictionaryStringString TranslatedTotalLookNames;
    // Rows of the same look each overwrite it, so they should agree.
    int FilterOrder = 0;
    std::string TranslatedName() const;
    void AddTranslatedName(const std::string& language, std::string name) {
        TranslatedTotalLookNames.Set(language, std::move(name));
    }
    // Called once for each row of the look, which is how one look comes to hold several families.
    void AddDefaultVariant(const std::string& family, std::string sku) { DefaultVariants.Set(family, std::move(sku)); }
    JSON_FIELDS(TotalLookID, DefaultVariants, TranslatedTotalLookNames, FilterOrder)
};
// Unlike in the other tables, a row may extend a look that is already in the list.
class OstrelTotalLooks : public RowDatabase<OstrelTotalLookDescriptor> {
public:
    std::vector<OstrelTotalLookDescriptor> TotalLookDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    // The look is complete only after all its rows are parsed; before that some families can still
    // be absent. Null for an unknown id.
    const OstrelTotalLookDescriptor* GetByID(const std::string& id) const;
    JSON_FIELDS(TotalLookDatabase)

private:
    std::vector<OstrelTotalLookDescriptor>& Rows() override { return TotalLookDatabase; }
};

}  // namespace ostrel
