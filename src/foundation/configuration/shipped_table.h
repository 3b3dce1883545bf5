#pragma once
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace ostrel {

// A record that ships in data/tables. One that cannot be read is reported, and has its defaults.
//
//     static const StoreListRules rules = ReadShippedTable<StoreListRules>("StoreList.json");
template <class Table>
Table ReadShippedTable(const std::string& fileName) {
    const std::string name = "tables/" + fileName;
    std::string error;
    auto table = engine::json::Read<Table>(engine::ReadFileOrEmpty(engine::ShippedPath(name)), &error);
    if (!table) engine::LogError(name + " cannot be read: " + error);
    return std::move(table).value_or(Table());
}

}  // namespace ostrel
