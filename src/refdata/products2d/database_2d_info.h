#pragma once
#include <string>

#include "engine/core/records/record.h"

namespace ostrel {

// Which copy of the 2D product database is in use. Kits keep its hash.
struct Database2DInfo {
    std::string dbHash;
    std::string updateDate;

    const std::string& GetDbHash() const { return dbHash; }
    void SetDbHash(const std::string& hash) { dbHash = hash; }
    const std::string& GetUpdateDate() const { return updateDate; }
    void SetUpdateDate(const std::string& date) { updateDate = date; }

    JSON_FIELDS(dbHash, updateDate)
};

}  // namespace ostrel
