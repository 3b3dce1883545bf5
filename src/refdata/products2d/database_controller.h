#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "refdata/products2d/full_variant.h"

namespace ostrel {

class SQLiteConnection;

// The questions that can be asked of the open 2D product database. All of them only read, answer at once and remember
// nothing; what is not there gives none, false or an empty list.
class DatabaseController {
public:
    using FullVariant = Ostrel2D::Model::FullVariant;
    using VariantArea = Ostrel2D::Model::VariantArea;
    using Variants = std::vector<FullVariant>;
    using Values = std::vector<std::string>;

    // Opens an existing file; throws std::runtime_error for what is no such database.
    explicit DatabaseController(const std::string& dbPath);
    ~DatabaseController();

    // --- variants. One that belongs to several sports or categories comes once for each of them.
    Variants getFullVariants(const std::string& sport = {});  // of all sports, whatever the text says
    std::optional<FullVariant> getFullVariantWithSKU(const std::string& sku);
    Variants getAllFullVariantsFromSku(const std::string& sku);  // the product in all its colours
    static Variants getVariantsWithoutSportsDuplicates(const Variants& variants);
    // Those that can be ordered only after the date, "2024-05-31".
    Variants getAllVariantsNotYetAvailable(const Values& skus, const std::string& date);
    std::vector<VariantArea> getAreasFromSKU(const std::string& sku);

    // The kit builder's search. Values of one filter are alternatives; an empty filter lets everything pass. Without
    // colours each product comes once, in its main colour or in that of the first total look that names it.
    struct Filter {
        Values genres, categories, colors;
        std::string name;
        Values totalLooks, sports;
    };
    Variants getFilteredVariants(const Filter& filter);
    Variants getFilteredVariants(const Values& genres, const Values& categories, const Values& colors,
                                 const std::string& name, const Values& totalLooks, const Values& sports) {
        return getFilteredVariants(Filter{genres, categories, colors, name, totalLooks, sports});
    }

    // --- what the filters offer, each in the field of FullVariant that it is about
    Variants getDistinctColorsInSport(const std::string& sport);  // as often as the table has them
    Variants getDistinctColors();
    Variants getDistinctSport();
    Variants getDistinctGenre();
    Variants getDistinctCategory();
    Variants getDistinctTotalLook();

    // --- SKUs
    Values getAllSKUs();                           // those of getFullVariants, each once
    bool CheckIfSKUExist(const std::string& sku);  // and belongs to a sport
    bool CheckIfMainColorSkuOfSkuExist(const std::string& sku);
    // Follows the replaced products for a SKU that the database does not know.
    std::string ReplaceSKUWithTheOnePresentInTheDB(const std::string& sku);
    Variants getAllFamilyIDs();  // in variantFamilyName
    Variants getAllSKUInFamilyID(const std::string& familyID);

    // --- last year's products: older files lack the column, ask first
    bool LastYearColumnExists();
    std::optional<FullVariant> GetLastYearFieldFromSKU(const std::string& sku);

private:
    std::unique_ptr<SQLiteConnection> m_connection;
};

}  // namespace ostrel
