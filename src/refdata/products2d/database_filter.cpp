#include <algorithm>
#include <unordered_set>

#include "engine/core/text/text.h"
#include "foundation/texts/catalog_manager.h"
#include "refdata/products2d/database_controller.h"
#include "refdata/products2d/sqlite_connection.h"
#include "refdata/tables/database_dictionaries_helper.h"

namespace ostrel {

namespace {

using Values = DatabaseController::Values;

// Puts the statement of a search together; every value ends up as a bound one.
class Search {
public:
    explicit Search(const DatabaseController::Filter& filter) : m_filter(filter) {
        AddAlternatives(filter.genres, [&](const std::string& value) { return Like("Genre.GenreName", value); });
        AddSports();
        AddAlternatives(filter.categories,
                        [&](const std::string& value) { return "Category.CategoryName = " + Bind(value); });
        AddColors();
        AddAlternatives(filter.totalLooks,
                        [&](const std::string& value) { return Like("Product.TotalLook", "|" + value + "|"); });
        if (filter.name.empty()) return;
        const bool isItalian = CatalogManager::currentLanguage() == CatalogManager::LANGUAGE::it;
        m_conditions.push_back(Like(isItalian ? "Variant.VariantName_It" : "Variant.VariantName_En", filter.name));
    }

    std::string Statement() const {
        std::string text =
            "SELECT Variant.SKU AS variantSKU, Variant.ImageFront AS variantImageFront, "
            "Variant.ImageBack AS variantImageBack, Variant.VariantName_It AS variantNameIT, "
            "Variant.VariantDescription_It AS variantDescriptionIT, "
            "Variant.AvailableSizes_It AS variantAvailableSizesIT, Variant.VariantName_En AS variantNameEN, "
            "Variant.VariantDescription_En AS variantDescriptionEN, "
            "Variant.AvailableSizes_En AS variantAvailableSizesEN, Variant.FamilyFID AS variantFamilyID, "
            "Variant.\"Order\" AS variantOrder, Variant.MD5Front AS variantMD5Front, "
            "Variant.MD5Back AS variantMD5Back, Category.CategoryName AS variantCategoryName, "
            "color1.ColorCode AS variantColor1Code, color2.ColorCode AS variantColor2Code, "
            "color3.ColorCode AS variantColor3Code, Product.FamilyName AS variantFamilyName, "
            "Product.MainColorSKU AS variantMainColorSKU, Product.TotalLook AS variantTotalLook, "
            "Product.LegacyCategory AS variantLegacyCategory, Genre.GenreName AS variantGenreName" +
            (m_colorGroup.empty() ? "" : ", " + m_colorGroup + " AS colorGroup") +
            " FROM Variant LEFT JOIN Color color1 ON color1.ColorID = Variant.Color1FID"
            " LEFT JOIN Color color2 ON color2.ColorID = Variant.Color2FID"
            " LEFT JOIN Color color3 ON color3.ColorID = Variant.Color3FID"
            " LEFT JOIN Product ON Product.FamilyID = Variant.FamilyFID";
        text +=
            " LEFT JOIN NNProductCategory ON NNProductCategory.FamilyFID = Product.FamilyID"
            " LEFT JOIN Category ON Category.CategoryID = NNProductCategory.CategoryFID"
            " LEFT JOIN Genre ON Genre.GenreID = Product.GenreFID";
        text += " WHERE " + engine::Join(m_conditions, " AND ");
        return text + (m_colorGroup.empty() ? " ORDER BY variantOrder" : " ORDER BY colorGroup DESC, variantOrder");
    }
    const Values& Bound() const { return m_values; }

private:
    std::string Bind(const std::string& value) {
        m_values.push_back(value);
        return "?" + std::to_string(m_values.size());
    }
    std::string Like(const char* column, const std::string& part) {
        return std::string(column) + " LIKE " + Bind("%" + part + "%");
    }
    template <class Condition>
    void AddAlternatives(const Values& values, Condition condition) {
        Values terms;
        for (const std::string& value : values) terms.push_back(condition(value));
        if (!terms.empty()) m_conditions.push_back("(" + engine::Join(terms, " OR ") + ")");
    }

    // No join: a product of several sports comes once.
    void AddSports() {
        if (m_filter.sports.empty()) return;
        Values places;
        for (const std::string& sport : m_filter.sports) places.push_back(Bind(sport));
        m_conditions.push_back(
            "EXISTS (SELECT 1 FROM NNProductSport JOIN Sport ON Sport.SportID = NNProductSport.SportFID"
            " WHERE NNProductSport.FamilyFID = Variant.FamilyFID AND Sport.SportName IN (" +
            engine::Join(places, ", ") + "))");
    }

    // Several colours: first those variants that have all of them, then those that begin with one.
    void AddColors() {
        if (m_filter.colors.empty()) return m_conditions.push_back("Variant.SKU = " + ShownSKU());
        Values places, hasEach;
        for (const std::string& color : m_filter.colors) {
            places.push_back(Bind(color));
            hasEach.push_back(places.back() + " IN (color1.ColorCode, color2.ColorCode, color3.ColorCode)");
        }
        const std::string hasAll = engine::Join(hasEach, " AND ");
        if (places.size() == 1) return m_conditions.push_back(hasAll);
        m_colorGroup = "CASE WHEN " + hasAll + " THEN 1 ELSE 0 END";
        m_conditions.push_back("(" + hasAll + " OR color1.ColorCode IN (" + engine::Join(places, ", ") + "))");
    }

    // The variant that stands for its whole product.
    std::string ShownSKU() {
        std::string cases;
        Values known;
        for (const std::string& look : m_filter.totalLooks) {
            const auto* row = DatabaseDictionariesHelper::TotalLooksDictionary().Find(look);
            if (!row) continue;
            const auto& variants = row->DefaultVariants;
            for (size_t i = 0; i < variants.Size(); ++i) {
                if (std::find(known.begin(), known.end(), variants._keys[i]) != known.end()) continue;
                known.push_back(variants._keys[i]);
                cases += " WHEN " + Bind(variants._keys[i]) + " THEN " + Bind(variants._values[i]);
            }
        }
        if (cases.empty()) return "Product.MainColorSKU";
        return "CASE Product.FamilyID" + cases + " ELSE Product.MainColorSKU END";
    }

    const DatabaseController::Filter& m_filter;
    Values m_conditions, m_values;
    std::string m_colorGroup;
};

}  // namespace

DatabaseController::Variants DatabaseController::getFilteredVariants(const Filter& filter) {
    const Search search(filter);
    Variants variants = m_connection->Query<FullVariant>(search.Statement(), search.Bound());
    // A category may be linked twice. Sorting this out here is much quicker than a DISTINCT over all these texts.
    std::unordered_set<std::string> known;
    std::erase_if(variants, [&](const FullVariant& variant) {
        return !known.insert(variant.variantSKU + "|" + variant.variantCategoryName).second;
    });
    return variants;
}

}  // namespace ostrel
