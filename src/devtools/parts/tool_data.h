#pragma once
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"

namespace ostrel {

// Fills a record from its file in data/tools.
template <class Record>
void ReadToolData(const std::string& name, Record& record) {
    const std::string path = engine::ShippedPath("tools/" + name + ".json");
    std::string error;
    if (!engine::json::Overwrite(record, engine::ReadFileOrEmpty(path), &error)) engine::LogError(path + ": " + error);
}

}  // namespace ostrel
