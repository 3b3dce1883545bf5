#pragma once
#include "refdata/tables/table_row.h"

namespace ostrel {

// How a date is written: day, month and year with as many digits each as the text has.
struct DateUtils {
    // "dd/MM/yyyy" for "01/06/2024"; empty, with `isValid` false, for what is no date.
    static std::string GetDateFormatFromDateString(const std::string& date, bool& isValid, char separator = '/');
    static std::string GetDateFormatFromDateString(const std::string& date, char separator = '/');
};

// From a given day on, one product takes the place of another.
struct CatalogSKUUpdateDescriptor {
    std::string LongSKUName, LegacySKU, NewSKU;
    std::string UpdateDate;  // day/month/year: the first day of the new one
    JSON_FIELDS(LongSKUName, LegacySKU, NewSKU, UpdateDate)
};
class CatalogSKUUpdates : public RowDatabase<CatalogSKUUpdateDescriptor> {
public:
    std::vector<CatalogSKUUpdateDescriptor> CatalogSKUUpdateDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    bool TellsNothing(const std::vector<std::string>& row, const Columns& columns) const override;  // without a date
    JSON_FIELDS(CatalogSKUUpdateDatabase)

private:
    std::vector<CatalogSKUUpdateDescriptor>& Rows() override { return CatalogSKUUpdateDatabase; }
};

// Which SKU a product has today. Replacements do not chain.
class SKUUpdateHandler {
public:
    static std::string GetUpdatedVariantSKU(const std::string& sku, bool& needsUpdate);
    static std::string GetUpdatedUniformSKU(const std::string& sku);
    static bool NeedsUpdate(const std::string& date);  // the day has come, in local time
    static bool ContainsLegacySKU(const std::string& sku, std::string& newSKU);
    static bool ContainsUpdatedSKU(const std::string& sku, std::string& legacySKU);  // whatever the date
};

}  // namespace ostrel
