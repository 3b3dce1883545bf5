/*
 * Turns rows of text cells into colours, palettes, templates, areas, categories and total looks,
 * and looks some of them up by id. Each Parse wraps the cells in a TableRow, which finds them by
 * column name, builds a descriptor and appends it to its list, all inside TableRow::Guard. Total
 * looks are the exception, since rows with the same id are gathered in one descriptor. Translated
 * names are chosen when they are asked for, by the language current at that moment.
 */
#include "refdata/tables/catalogue_tables.h"

#include "foundation/texts/catalog_manager.h"
#include "refdata/tables/row_places.h"

namespace ostrel {

namespace {

// The keys are the member names of the language enum, so the names have to be stored under exactly
// those.
std::string InCurrentLanguage(const SerializableDictionaryStringString& names) {
    return names.Get(engine::MemberName(CatalogManager::currentLanguage()));
}

// Anything but two pieces gives (0, 0), so a list of three is dropped as a whole and not cut
// short.
glm::vec2 ToVector(const std::vector<std::string>& pieces) {
    if (pieces.size() != 2) return glm::vec2(0);
    return {engine::FloatOrZero(pieces[0], engine::NumberForm::Any),
            engine::FloatOrZero(pieces[1], engine::NumberForm::Any)};
}

// The member pointer says which field is the id, so one search serves several tables. It goes
// through the rows in order: the first match wins, and null means there is none.
template <class Row>
const Row* FindRow(const std::vector<Row>& rows, std::string Row::* id, const std::string& wanted) {
    for (const Row& row : rows)
        if (row.*id == wanted) return &row;
    return nullptr;
}

}  // namespace

std::string OstrelColorDescriptor::ColorName() const {
    return InCurrentLanguage(TranslatedColorName);
}
engine::Colour OstrelColorDescriptor::ToColour() const {
    // Cuts off the fraction and keeps the low eight bits before scaling to 0..1: 255 gives 1,
    // 127.9 gives 127/255, and 256 wraps round to 0. RGB must hold at least three numbers.
    const auto channel = [this](size_t i) { return float(int64_t(RGB[i]) & 255) / 255; };
    return {channel(0), channel(1), channel(2), 1};
}
std::string OstrelCategoryDescriptor::TranslatedName() const {
    return InCurrentLanguage(TranslatedCategoryNames);
}
std::string OstrelTotalLookDescriptor::TranslatedName() const {
    return InCurrentLanguage(TranslatedTotalLookNames);
}

const OstrelTemplateDescriptor* OstrelTemplates::GetByProductIDTemplateID(const std::string& id) const {
    return FindRow(TemplateDatabase, &OstrelTemplateDescriptor::ProductIDTemplateID, id);
}
const OstrelCategoryDescriptor* OstrelCategories::GetByID(const std::string& id) const {
    return FindRow(CategoryDatabase, &OstrelCategoryDescriptor::CategoryID, id);
}
const OstrelTotalLookDescriptor* OstrelTotalLooks::GetByID(const std::string& id) const {
    return FindRow(TotalLookDatabase, &OstrelTotalLookDescriptor::TotalLookID, id);
}

bool OstrelColors::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    // The text names the table for Guard's message. The descriptor is appended last, so an
    // exception while reading a cell leaves the list as it was.
    return TableRow::Guard("OstrelColors parse exception ", [&] {
        const TableRow row(cells, columns);
        OstrelColorDescriptor colour{.ColorNumber = row.Text("COLORNUMBER"),
                                     .TranslatedColorName = row.Translated("COLORNAME_"),
                                     .HEX = row.Text("HEX")};
        row.Numbers("RGB", colour.RGB);
        ColorsDatabase.push_back(std::move(colour));
        return true;
    });
}

bool OstrelColorPalettes::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelColorPalettes parse exception ", [&] {
        const TableRow row(cells, columns);
        // No field names here: the values must stay in the order in which the descriptor declares
        // its fields.
        ColorPalettesDatabase.push_back({row.Text("PaletteID"), row.Text("PaletteName"), row.List("PaletteColors")});
        return true;
    });
}

bool OstrelTemplates::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelTemplate parse exception ", [&] {
        const TableRow row(cells, columns);
        OstrelTemplateDescriptor design{.ProductIDTemplateID = row.Text("ProductIDTemplateID"),
                                        .TemplateText = row.Text("TemplateText"),
                                        .OffsetHero = ToVector(row.List("OffsetHero")),
                                        .ScaleHero = ToVector(row.List("ScaleHero")),
                                        .TemplateColors = row.WholeOrZero("TemplateColors")};
        // Without this column the flag keeps its default, false. With it, "yes" in upper or lower
        // case sets it, and other text does not.
        if (row.Has("FrontBackWarning"))
            design.hasFrontBackWarning = engine::EqualIgnoringCase(row.Text("FrontBackWarning"), "yes");
        TemplateDatabase.push_back(std::move(design));
        return true;
    });
}

bool OstrelAreas::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelArea parse exception ", [&] {
        const TableRow row(cells, columns);
        OstrelAreaDescriptor area{.ProductIDAreaID = row.Text("ProductIDAreaID"),
                                  .AreaType = row.Text("AreaType"),
                                  .AreaBaseFont = row.Text("AreaBaseFont"),
                                  .AreaFonts = row.List("AreaFonts")};
        // These three fill vectors that the descriptor has already sized, to 4, 9 and 5 numbers.
        row.Numbers("AreaCoordinates", area.AreaCoordinates);
        row.Numbers("Projectors", area.Projectors);
        row.Numbers("FontsCoords", area.FontsCoords);
        AreasDatabase.push_back(std::move(area));
        return true;
    });
}

bool OstrelCategories::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelCategories parse exception ", [&] {
        const TableRow row(cells, columns);
        // Also filled by position, id, names and then order. The "Category" column serves as the
        // id.
        CategoryDatabase.push_back({row.Text("Category"), row.Translated("Name_"), row.Whole("FilterOrder")});
        return true;
    });
}

// One row for each family of products; together they make the look.
bool OstrelTotalLooks::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("OstrelTotalLooks parse exception ", [&] {
        const TableRow row(cells, columns);
        const std::string id = row.Text("TotalLook");
        // Static, so it outlives the call and is shared by all OstrelTotalLooks objects; that is
        // why Find is handed the list to search each time.
        static RowPlaces places(&OstrelTotalLookDescriptor::TotalLookID);
        OstrelTotalLookDescriptor* known = places.Find(TotalLookDatabase, id);
        OstrelTotalLookDescriptor added{.TotalLookID = id};
        // Either the stored look or the new one, so the lines below serve both. Two rows with look
        // L1, one for family F1 and one for F2, end as a single look with two default variants.
        OstrelTotalLookDescriptor& look = known ? *known : added;
        look.AddDefaultVariant(row.Raw("FamilyID"), row.Raw("SKU"));
        // Each row sets this again, so the last row of a look decides.
        look.FilterOrder = row.Whole("FilterOrder");
        const SerializableDictionaryStringString names = row.Translated("Name_");
        // Added one language at a time, so names from earlier rows in other languages stay.
        for (size_t i = 0; i < names.Size(); ++i) look.AddTranslatedName(names._keys[i], names._values[i]);
        // Only a new look is appended; a known one was changed in place.
        if (!known) TotalLookDatabase.push_back(std::move(added));
        return true;
    });
}

}  // namespace ostrel
