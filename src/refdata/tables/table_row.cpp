#include "refdata/tables/table_row.h"

#include "engine/core/log.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

const std::string& TableRow::Raw(const std::string& column) const {
    const auto found = m_columns.find(column);
    if (found == m_columns.end()) throw RowError("there is no column \"" + column + "\"");
    if (static_cast<size_t>(found->second) >= m_cells.size())
        throw RowError("the row ends before the column \"" + column + "\"");
    return m_cells[static_cast<size_t>(found->second)];
}

int TableRow::Whole(const std::string& column) const {
    const auto number = engine::ParseInt(Raw(column));
    if (!number) throw RowError("\"" + Raw(column) + "\" is no whole number, in the column \"" + column + "\"");
    return *number;
}

std::vector<std::string> TableRow::ListOrNone(const std::string& column) const {
    return Text(column).empty() ? std::vector<std::string>() : List(column);
}

void TableRow::Numbers(const std::string& column, std::vector<float>& values) const {
    const auto pieces = List(column);
    if (pieces.size() != values.size()) return;
    for (size_t i = 0; i < pieces.size(); ++i) values[i] = engine::FloatOrZero(pieces[i]);
}

SerializableDictionaryStringString TableRow::Translated(const std::string& prefix) const {
    SerializableDictionaryStringString names;
    for (const auto language : engine::AllMembers<CatalogManager::LANGUAGE>()) {
        const std::string code = engine::MemberName(language);
        if (Has(prefix + code)) names.Set(code, Text(prefix + code));
    }
    return names;
}

bool TableRow::Guard(const char* prefix, const std::function<bool()>& read) {
    try {
        return read();
    } catch (const std::exception& failure) {
        engine::LogError(std::string(prefix) + failure.what());
        return false;
    }
}

}  // namespace ostrel
