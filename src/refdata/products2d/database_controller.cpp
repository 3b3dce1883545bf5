#include "refdata/products2d/database_controller.h"

#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "refdata/products2d/sqlite_connection.h"
#include "refdata/tables/sku_updates.h"

namespace ostrel {

namespace {

using Ostrel2D::Model::FullVariant;
using Ostrel2D::Model::VariantArea;

const std::string kVariant =
    "SELECT Variant.SKU AS variantSKU, Variant.FamilyFID AS variantFamilyID, Variant.ImageFront AS variantImageFront, "
    "Variant.ImageBack AS variantImageBack, Variant.VariantName_It AS variantNameIT, "
    "Variant.VariantDescription_It AS variantDescriptionIT, Variant.AvailableSizes_It AS variantAvailableSizesIT, "
    "Variant.VariantName_En AS variantNameEN, Variant.VariantDescription_En AS variantDescriptionEN, "
    "Variant.AvailableSizes_En AS variantAvailableSizesEN, color1.ColorCode AS variantColor1Code, "
    "color2.ColorCode AS variantColor2Code, color3.ColorCode AS variantColor3Code, "
    "Product.FamilyName AS variantFamilyName, Product.MainColorSKU AS variantMainColorSKU, "
    "Product.LegacyCategory AS variantLegacyCategory, Sport.SportName AS variantSportName, "
    "Genre.GenreName AS variantGenreName, Category.CategoryName AS variantCategoryName, "
    "Variant.MD5Front AS variantMD5Front, Variant.MD5Back AS variantMD5Back";
const std::string kWarning = ", Variant.Warning AS variantWarning";
const std::string kAvailableFrom = ", Variant.AvailableFrom AS availableFrom";

const std::string kSport =
    " LEFT JOIN NNProductSport ON NNProductSport.FamilyFID = Product.FamilyID"
    " LEFT JOIN Sport ON Sport.SportID = NNProductSport.SportFID";
const std::string kCategory =
    " LEFT JOIN NNProductCategory ON NNProductCategory.FamilyFID = Product.FamilyID"
    " LEFT JOIN Category ON Category.CategoryID = NNProductCategory.CategoryFID";
const std::string kGenre = " LEFT JOIN Genre ON Genre.GenreID = Product.GenreFID";
const std::string kProduct = " FROM Variant LEFT JOIN Product ON Product.FamilyID = Variant.FamilyFID";
const std::string kColorsAndProduct =
    " FROM Variant LEFT JOIN Color color1 ON color1.ColorID = Variant.Color1FID"
    " LEFT JOIN Color color2 ON color2.ColorID = Variant.Color2FID"
    " LEFT JOIN Color color3 ON color3.ColorID = Variant.Color3FID"
    " LEFT JOIN Product ON Product.FamilyID = Variant.FamilyFID";
const std::string kEverything = kColorsAndProduct + kSport + kCategory + kGenre;

std::optional<FullVariant> First(std::vector<FullVariant> rows) {
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

}  // namespace

DatabaseController::DatabaseController(const std::string& dbPath) {
    engine::LogWarning("<color=white>Final dbPath:</color> " + dbPath);
    m_connection = std::make_unique<SQLiteConnection>(dbPath);
    // Opening alone reads nothing.
    for (const char* table : {"Variant", "Product", "Color", "Sport", "Category", "Genre", "Area", "NNProductSport",
                              "NNProductCategory", "JUMP_Colors", "JUMP_TotalLook"})
        m_connection->Number(std::string("SELECT COUNT(*) FROM ") + table);
}

DatabaseController::~DatabaseController() = default;

DatabaseController::Variants DatabaseController::getFullVariants(const std::string&) {
    return m_connection->Query<FullVariant>(kVariant + kWarning + kEverything);
}

DatabaseController::Values DatabaseController::getAllSKUs() {
    Values skus;
    for (auto& row : m_connection->Query<FullVariant>("SELECT DISTINCT Variant.SKU AS variantSKU" + kEverything))
        skus.push_back(std::move(row.variantSKU));
    return skus;
}

std::optional<FullVariant> DatabaseController::getFullVariantWithSKU(const std::string& sku) {
    const std::string present = ReplaceSKUWithTheOnePresentInTheDB(sku);
    const std::string query = kVariant + kWarning + kEverything;
    if (present.empty()) return First(m_connection->Query<FullVariant>(query + " LIMIT 1"));
    return First(m_connection->Query<FullVariant>(query + " WHERE Variant.SKU = ?1 LIMIT 1", {present}));
}

DatabaseController::Variants DatabaseController::getAllFullVariantsFromSku(const std::string& sku) {
    const auto family = First(
        m_connection->Query<FullVariant>("SELECT Product.FamilyID AS variantFamilyName FROM Variant"
                                         " JOIN Product ON Product.FamilyID = Variant.FamilyFID WHERE Variant.SKU = ?1",
                                         {ReplaceSKUWithTheOnePresentInTheDB(sku)}));
    if (!family) return {};
    return m_connection->Query<FullVariant>(
        kVariant + kWarning + kAvailableFrom + kEverything + " WHERE Product.FamilyID = ?1",
        {family->variantFamilyName});
}

DatabaseController::Variants DatabaseController::getVariantsWithoutSportsDuplicates(const Variants& variants) {
    std::unordered_set<std::string> known;
    Variants result;
    for (const FullVariant& variant : variants)
        if (known.insert(variant.variantSKU).second) result.push_back(variant);
    return result;
}

DatabaseController::Variants DatabaseController::getAllVariantsNotYetAvailable(const Values& skus,
                                                                               const std::string& date) {
    Values present;
    for (const std::string& sku : skus) present.push_back(ReplaceSKUWithTheOnePresentInTheDB(sku));
    std::string list;
    engine::json::Writer(list).Value(present);
    return m_connection->Query<FullVariant>(
        "SELECT SKU AS variantSKU, VariantName_It AS variantNameIT, VariantDescription_It AS variantDescriptionIT, "
        "AvailableSizes_It AS variantAvailableSizesIT, VariantName_En AS variantNameEN, AvailableFrom AS availableFrom "
        "FROM Variant WHERE SKU IN (SELECT value FROM json_each(?1)) AND date(AvailableFrom) > date(?2)",
        {list, date});
}

std::vector<VariantArea> DatabaseController::getAreasFromSKU(const std::string& sku) {
    return m_connection->Query<VariantArea>("SELECT * FROM Area WHERE VariantSKU = ?1",
                                            {ReplaceSKUWithTheOnePresentInTheDB(sku)});
}

DatabaseController::Variants DatabaseController::getDistinctColorsInSport(const std::string& sport) {
    return m_connection->Query<FullVariant>(
        "SELECT variantColorCode AS variantColor1Code FROM JUMP_Colors WHERE Sport = ?1"
        " ORDER BY CAST(variantColorCode AS INTEGER)",
        {sport});
}

DatabaseController::Variants DatabaseController::getDistinctColors() {
    return m_connection->Query<FullVariant>(
        "SELECT DISTINCT variantColorCode AS variantColor1Code FROM JUMP_Colors"
        " ORDER BY CAST(variantColorCode AS INTEGER)");
}

DatabaseController::Variants DatabaseController::getDistinctSport() {
    return m_connection->Query<FullVariant>("SELECT DISTINCT Sport.SportName AS variantSportName" + kProduct + kSport);
}

DatabaseController::Variants DatabaseController::getDistinctGenre() {
    return m_connection->Query<FullVariant>("SELECT DISTINCT Genre.GenreName AS variantGenreName" + kProduct + kGenre);
}

DatabaseController::Variants DatabaseController::getDistinctCategory() {
    return m_connection->Query<FullVariant>("SELECT DISTINCT Category.CategoryName AS variantCategoryName" + kProduct +
                                            kCategory);
}

DatabaseController::Variants DatabaseController::getDistinctTotalLook() {
    return m_connection->Query<FullVariant>("SELECT variantTotalLook FROM JUMP_TotalLook");
}

bool DatabaseController::CheckIfSKUExist(const std::string& sku) {
    return m_connection->Number(
               "SELECT COUNT(*) FROM Variant JOIN NNProductSport ON NNProductSport.FamilyFID = Variant.FamilyFID"
               " JOIN Sport ON Sport.SportID = NNProductSport.SportFID WHERE Variant.SKU = ?1",
               {sku}) > 0;
}

bool DatabaseController::CheckIfMainColorSkuOfSkuExist(const std::string& sku) {
    const auto variant = getFullVariantWithSKU(sku);
    const auto main = variant ? getFullVariantWithSKU(variant->variantMainColorSKU) : std::nullopt;
    return main && CheckIfSKUExist(main->variantMainColorSKU);
}

std::string DatabaseController::ReplaceSKUWithTheOnePresentInTheDB(const std::string& sku) {
    if (CheckIfSKUExist(sku)) return sku;
    std::string other;
    if (SKUUpdateHandler::ContainsLegacySKU(sku, other) && other != sku) return other;  // its day has come
    return SKUUpdateHandler::ContainsUpdatedSKU(sku, other) ? other : sku;
}

DatabaseController::Variants DatabaseController::getAllFamilyIDs() {
    return m_connection->Query<FullVariant>("SELECT FamilyID AS variantFamilyName FROM Product");
}

DatabaseController::Variants DatabaseController::getAllSKUInFamilyID(const std::string& familyID) {
    return m_connection->Query<FullVariant>("SELECT SKU AS variantSKU FROM Variant WHERE FamilyFID = ?1", {familyID});
}

bool DatabaseController::LastYearColumnExists() {
    return m_connection->Number("SELECT COUNT(*) FROM pragma_table_info('Variant') WHERE name = 'LastYear'") > 0;
}

std::optional<FullVariant> DatabaseController::GetLastYearFieldFromSKU(const std::string& sku) {
    const std::string present = ReplaceSKUWithTheOnePresentInTheDB(sku);
    return First(m_connection->Query<FullVariant>(
        "SELECT SKU AS variantSKU, LastYear AS variantLastYear FROM Variant WHERE ?1 = '' OR SKU = ?1 LIMIT 1",
        {present}));
}

}  // namespace ostrel
