#include "refdata/tables/sku_updates.h"

#include "engine/core/log.h"
#include "engine/core/text/dates.h"
#include "engine/core/world.h"
#include "foundation/log_manager.h"
#include "refdata/lookups.h"
#include "refdata/tables/database_dictionaries_helper.h"
#include "refdata/tables/row_places.h"

namespace ostrel {

std::string DateUtils::GetDateFormatFromDateString(const std::string& date, bool& isValid, char separator) {
    std::u32string cleaned;
    for (const char32_t point : engine::ToCodePoints(date))
        if (point == static_cast<unsigned char>(separator) || engine::IsNumeric(point)) cleaned += point;
    std::vector<size_t> digits{0};
    for (const char32_t point : cleaned) {
        if (point == static_cast<unsigned char>(separator)) {
            digits.push_back(0);
        } else {
            ++digits.back();
        }
    }
    isValid = digits.size() == 3 && cleaned.size() > 5;
    if (!isValid) return engine::LogError("Invalid date: " + engine::FromCodePoints(cleaned)), std::string();
    return std::string(digits[0], 'd') + separator + std::string(digits[1], 'M') + separator +
           std::string(digits[2], 'y');
}

std::string DateUtils::GetDateFormatFromDateString(const std::string& date, char separator) {
    bool isValid = false;
    return GetDateFormatFromDateString(date, isValid, separator);
}

bool CatalogSKUUpdates::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("CatalogSKUUpdate parse exception ", [&] {
        const TableRow row(cells, columns);
        CatalogSKUUpdateDescriptor update{row.Text("LongSKUName"), row.Text("LegacySKU"), row.Text("NewSKU"), {}};
        if (TellsNothing(cells, columns)) return true;
        update.UpdateDate = row.Text("UpdateDate");
        bool isValid = false;
        DateUtils::GetDateFormatFromDateString(update.UpdateDate, isValid);
        if (!isValid) return false;
        static RowPlaces places(&CatalogSKUUpdateDescriptor::LegacySKU);
        if (places.Find(CatalogSKUUpdateDatabase, update.LegacySKU))
            engine::LogError("CSV for CatalogSKUUpdate contains duplicated entry for LegacySKU " + update.LegacySKU);
        else
            CatalogSKUUpdateDatabase.push_back(std::move(update));
        return true;
    });
}

bool CatalogSKUUpdates::TellsNothing(const std::vector<std::string>& cells, const Columns& columns) const {
    const auto date = columns.find("UpdateDate");
    if (date == columns.end() || static_cast<size_t>(date->second) >= cells.size()) return true;
    return engine::IsBlank(cells[static_cast<size_t>(date->second)]);
}

std::string SKUUpdateHandler::GetUpdatedVariantSKU(const std::string& sku, bool& needsUpdate) {
    const CatalogSKUUpdateDescriptor* update = DatabaseDictionariesHelper::CatalogSKUUpdatesDictionary().Find(sku);
    needsUpdate = update && NeedsUpdate(update->UpdateDate);
    if (LogManager::Self().LogProductSKUUpdate)
        engine::Log(update ? engine::Format("SKU: {0} - Needs Update: {1}", sku, needsUpdate)
                           : "SKU [" + sku + "] not present in the legacy sku dictionary.");
    return needsUpdate ? update->NewSKU : sku;
}

std::string SKUUpdateHandler::GetUpdatedUniformSKU(const std::string& sku) {
    bool needsUpdate = false;
    return GetUpdatedVariantSKU(sku, needsUpdate);
}

bool SKUUpdateHandler::NeedsUpdate(const std::string& date) {
    const std::string format = DateUtils::GetDateFormatFromDateString(date);
    constexpr size_t kLongestDate = 10;
    const auto day = date.size() <= kLongestDate && !format.empty()
                         ? engine::ParseDateExact(date, format, engine::Zone::Local)
                         : std::nullopt;
    if (!day) {
        engine::LogError("Date format [" + format + "] not supported for " + date);
        return false;
    }
    return engine::ToInstant(engine::World::Current().GetClock().UtcNow()) >= *day;
}

bool SKUUpdateHandler::ContainsLegacySKU(const std::string& sku, std::string& newSKU) {
    newSKU.clear();
    if (!DatabaseDictionariesHelper::CatalogSKUUpdatesDictionary().Find(sku)) return false;
    newSKU = GetUpdatedUniformSKU(sku);
    return true;
}

bool SKUUpdateHandler::ContainsUpdatedSKU(const std::string& sku, std::string& legacySKU) {
    legacySKU.clear();
    for (const CatalogSKUUpdateDescriptor& update : DatabaseDictionariesHelper::CatalogSKUUpdatesDictionary().Rows())
        if (update.NewSKU == sku) return legacySKU = update.LegacySKU, true;
    return false;
}

}  // namespace ostrel
