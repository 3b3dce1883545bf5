#pragma once
#include <initializer_list>
#include <string>

#include "engine/core/log.h"
#include "savedata/base/cloud_save.h"
#include "startup/content/log_time.h"

namespace ostrel {

struct NamedSave {
    std::string label;
    std::string name;
    std::string id;
    NamedSave(std::string_view ownLabel, const ICloudSave* save)
        : label(ownLabel), name(save ? save->GetName(true) : "NULL"), id(save ? save->GetID() : "NULL") {}
    NamedSave(std::string_view ownLabel, std::string ownName, std::string ownID)
        : label(ownLabel), name(std::move(ownName)), id(std::move(ownID)) {}
};

inline void LogMissingFile(std::string_view lead, const std::string& fileName, std::initializer_list<NamedSave> saves) {
    std::string line = LogTime() + std::string(lead) + "\"" + fileName + "\"";
    for (const NamedSave& save : saves) line += save.label + "\"" + save.name + "\" " + save.id;
    engine::LogError(line);
}

}  // namespace ostrel
