#include "refdata/tables/database_dictionaries_helper.h"

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "foundation/texts/online_catalog.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {

DatabaseDictionariesHelper::All& DatabaseDictionariesHelper::Tables() {
    static All tables;
    return tables;
}

// In the order of their download.
std::vector<CSVDatabase> DatabaseDictionariesHelper::ReferenceTables() {
    CSVDatabase texts = CSVDatabase::OnServer("ProductsCatalog", "KEY", std::make_shared<OstrelOnlineCatalog>());
    texts.SaveLines = true;
    texts.NeedToParse = false;
    return {
        CSVDatabase::OnServer("Colors", "COLORNUMBER", std::make_shared<OstrelColors>()),
        CSVDatabase::OnServer("ColorPalettes", "PaletteID", std::make_shared<OstrelColorPalettes>()),
        CSVDatabase::OnServer("Templates", "ProductIDTemplateID", std::make_shared<OstrelTemplates>()),
        CSVDatabase::OnServer("Products", "ProductID", std::make_shared<OstrelProducts>()),
        CSVDatabase::OnServer("Areas", "ProductIDAreaID", std::make_shared<OstrelAreas>()),
        CSVDatabase::OnServer("Categories", "Category", std::make_shared<OstrelCategories>()),
        CSVDatabase::OnServer("TotalLooks", "TotalLook", std::make_shared<OstrelTotalLooks>()),
        CSVDatabase::OnServer("CatalogSKUUpdate", "LegacySKU", std::make_shared<CatalogSKUUpdates>()),
        CSVDatabase::OnServer("CustomFlowExtraInfos", "ProductID", std::make_shared<OstrelCustomFlowExtras>()),
        CSVDatabase::OnServer("CustomAreaLogoConstraints", "ProductIDAreaID",
                              std::make_shared<OstrelCustomAreaLogoSizeConstraints>()),
        CSVDatabase::OnServer("CustomConfigurationWarnings", "ProductID",
                              std::make_shared<CustomConfigurationWarnings>()),
        texts,
    };
}

template <class Database, class Row>
void DatabaseDictionariesHelper::Take(const char* name, std::vector<Row> Database::* rows, std::string Row::* id,
                                      LookupTable<Row>& table) {
    table = {};
    const auto database = std::dynamic_pointer_cast<Database>(DownloaderManager::Self()->GetDatabase(name));
    if (!database) return engine::LogError(std::string("There is no table ") + name + ".");
    table.m_unread = database->unread;
    for (const Row& row : (*database).*rows) {
        if (table.m_places.emplace(row.*id, table.m_rows.size()).second)
            table.m_rows.push_back(row);
        else
            engine::LogError("Key " + row.*id + " already present.");
    }
}

void DatabaseDictionariesHelper::Init() {
    All& tables = Tables();
    Take("Products", &OstrelProducts::ProductsDatabase, &OstrelProductDescriptor::ProductID, tables.products);
    Take("Colors", &OstrelColors::ColorsDatabase, &OstrelColorDescriptor::ColorNumber, tables.colors);
    Take("Templates", &OstrelTemplates::TemplateDatabase, &OstrelTemplateDescriptor::ProductIDTemplateID,
         tables.templates);
    Take("Areas", &OstrelAreas::AreasDatabase, &OstrelAreaDescriptor::ProductIDAreaID, tables.areas);
    Take("ColorPalettes", &OstrelColorPalettes::ColorPalettesDatabase, &OstrelColorPaletteDescriptor::ColorPaletteID,
         tables.palettes);
    Take("TotalLooks", &OstrelTotalLooks::TotalLookDatabase, &OstrelTotalLookDescriptor::TotalLookID,
         tables.totalLooks);
    Take("Categories", &OstrelCategories::CategoryDatabase, &OstrelCategoryDescriptor::CategoryID, tables.categories);
    Take("CustomFlowExtraInfos", &OstrelCustomFlowExtras::ExtraInfosDatabase,
         &OstrelCustomExtraInfoDescriptor::ProductID, tables.extras);
    Take("CustomAreaLogoConstraints", &OstrelCustomAreaLogoSizeConstraints::ConstraintsDatabase,
         &CustomProductConstraintsDescriptor::ProductID, tables.constraints);
    Take("CustomConfigurationWarnings", &CustomConfigurationWarnings::productsWithWarningsMessages,
         &ProductWithWarningsMessage::ProductID, tables.warnings);
    Take("CatalogSKUUpdate", &CatalogSKUUpdates::CatalogSKUUpdateDatabase, &CatalogSKUUpdateDescriptor::LegacySKU,
         tables.skuUpdates);
}

std::string DatabaseDictionariesHelper::FontName(const std::string& number) {
    static const std::vector<std::string> names{"Century",  "Birch",     "Machine",        "Athletic", "Libel",
                                                "Barca",    "Agency",    "Final Frontier", "Futura",   "SF Collegiate",
                                                "Compacta", "Team Helm", "Geoslab"};
    for (size_t i = 0; i < names.size(); ++i)
        if (std::to_string(i) == number) return names[i];
    return {};
}

const OstrelProductDescriptor* DatabaseDictionariesHelper::GetProductDescriptorFromID(const std::string& id) {
    return id.empty() ? nullptr : ProductsDictionary().Find(id);
}

std::vector<OstrelAreaDescriptor> DatabaseDictionariesHelper::GetAreasByProductID(const std::string& id) {
    const std::string start = engine::ToUpper(id);
    std::vector<OstrelAreaDescriptor> areas;
    for (const OstrelAreaDescriptor& area : AreasDictionary().Rows())
        if (area.ProductIDAreaID.starts_with(start)) areas.push_back(area);
    return areas;
}

std::vector<OstrelProductDescriptor> DatabaseDictionariesHelper::CheckAbbinableProducts(
    const OstrelProductDescriptor& product, OstrelType role) {
    const auto isUpper = [](OstrelType type) { return type != OstrelType::SHORTS && type != OstrelType::SOCKS; };
    const bool hasRole = role == OstrelType::SHIRT || role == OstrelType::SHORTS || role == OstrelType::SOCKS;
    const bool isSameRole = role == OstrelType::SHIRT ? isUpper(product.TypeID) : product.TypeID == role;
    std::vector<OstrelProductDescriptor> found;
    if (!hasRole || isSameRole) return found;
    for (const OstrelProductDescriptor& other : ProductsDictionary().Rows()) {
        const bool fits = role == OstrelType::SHIRT ? isUpper(other.TypeID) : other.TypeID == role;
        if (fits && other.Gender == product.Gender && other.SportID == product.SportID && other.Status == "Online")
            found.push_back(other);
    }
    return found;
}

}  // namespace ostrel
