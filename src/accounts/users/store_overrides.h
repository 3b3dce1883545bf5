#pragma once
#include <optional>
#include <string>
#include <vector>

#include "accounts/users/store_info.h"

namespace ostrel {

// What a developer pretends that the account service has said.
struct StoreOverrides {
    static StoreOverrides& Self();

    // Rights of the current shop.
    std::optional<bool> CanPublish, LabOstrel, SupplyOstrel;
    std::optional<bool> canStoreEditPersonalizationCodeInCSHub, canStoreEditPersonalizationCodeInSupplyHub,
        canStoreSelectRecipientInSupplyHub;
    std::optional<bool> FreeCustomization, SAPEnabled;
    std::optional<std::string> businessPartnerID;

    // Entries of the table of shops.
    struct OverrideStoreInfoEntry {
        std::string storeID;
        std::optional<bool> canPublish, labOstrel, supplyOstrel;
    };
    std::vector<OverrideStoreInfoEntry> StoreInfoDictionary;
    std::optional<std::vector<StoreRecipientInfo>> StoreRecipientsDictionary;  // the whole table

    std::optional<int> LoginResponseCode;
};

// Takes the pretended value when there is one.
template <class T>
void ApplyOverride(const char* name, const std::optional<T>& pretended, T& value);

}  // namespace ostrel
