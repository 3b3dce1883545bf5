#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "accounts/users/store_info.h"

namespace ostrel {

// Shops by id, in the order in which the service lists them.
class StoreTable {
public:
    using Entry = std::shared_ptr<const StoreInfo>;

    void Rebuild(const StoreListResponse& reply);
    void Clear() { m_entries.clear(); }
    Entry Find(const std::string& shopID) const;  // none: null
    const std::vector<Entry>& All() const { return m_entries; }

private:
    std::vector<Entry> m_entries;
};

}  // namespace ostrel
