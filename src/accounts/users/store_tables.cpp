#include "accounts/users/store_tables.h"

#include "accounts/users/store_overrides.h"
#include "engine/core/log.h"

namespace ostrel {

void StoreTable::Rebuild(const StoreListResponse& reply) {
    std::vector<std::shared_ptr<StoreInfo>> entries;
    const auto find = [&](const std::string& shopID) {
        return std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry->shop == shopID; });
    };
    for (const StoreInfo& store : reply.storeInfos) {
        const auto known = find(store.shop);
        if (known == entries.end())
            entries.push_back(std::make_shared<StoreInfo>(store));
        else if (store.main_shop || !(*known)->main_shop)
            **known = store;
    }

    const auto& overrides = StoreOverrides::Self().StoreInfoDictionary;
    if (!overrides.empty()) engine::Log("<color=red> Override StoreInfo Dict </color>");
    for (const auto& pretended : overrides) {
        const auto known = find(pretended.storeID);
        if (known == entries.end()) {
            engine::LogError("StoreID: " + pretended.storeID + " not found in StoreInfo Dict");
            continue;
        }
        ApplyOverride("can_publish", pretended.canPublish, (*known)->can_publish);
        ApplyOverride("lab_ostrel", pretended.labOstrel, (*known)->lab_ostrel);
        ApplyOverride("lab_ostrel_supply", pretended.supplyOstrel, (*known)->lab_ostrel_supply);
    }
    m_entries.assign(entries.begin(), entries.end());
}

StoreTable::Entry StoreTable::Find(const std::string& shopID) const {
    for (const Entry& entry : m_entries)
        if (entry->shop == shopID) return entry;
    return nullptr;
}

}  // namespace ostrel
