#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/records/named_enum.h"

namespace ostrel {

// Where a table came from decides how its lines are split.
NAMED_ENUM(CSVDatabaseType, GOOGLESHEET = 0, SERVER = 1)

// A reference table that is filled from the lines of a CSV file: from the content server, the cache or what ships.
class ICSVObjectDatabase {
public:
    using Columns = std::map<std::string, int>;
    virtual ~ICSVObjectDatabase() = default;
    virtual void ClearDatabase() = 0;
    virtual void SaveDatabaseLines(std::vector<std::string> lines) = 0;
    virtual bool Parse(const std::vector<std::string>& row, const Columns& columns) = 0;
    // A row that tells nothing is passed over, and nothing is unread for it.
    virtual bool TellsNothing(const std::vector<std::string>&, const Columns&) const { return false; }
    virtual void CompileForLoadingFromFile(CSVDatabaseType type) = 0;

    // What lines name that this program cannot read. It is unknown here, not withdrawn; an empty name stands for any.
    std::vector<std::string> unread;
};

}  // namespace ostrel
