#include "refdata/tables/custom_flow_tables.h"

#include "engine/core/log.h"
#include "refdata/tables/row_places.h"

namespace ostrel {

using engine::Format;
using engine::LogError;

std::string CustomProductOrderQuantityHelper::GetQuantityLabel(CustomProductOrderQuantity quantity) {
    switch (quantity) {
        case CustomProductOrderQuantity::NONE:
            return "-";
        case CustomProductOrderQuantity::TIER1:
            return "1 - 149";
        case CustomProductOrderQuantity::TIER2:
            return "150 - 299";
        case CustomProductOrderQuantity::TIER3:
            return "300 - 799";
        case CustomProductOrderQuantity::TIER4:
            return "800+";
    }
    return {};
}

std::string CustomProductSleeveAPPCatalogHelper::GetQuantityLabel(CustomProductSleeveType sleeve) {
    switch (sleeve) {
        case CustomProductSleeveType::NONE:
            return "CUSTOMPRODUCT_SLEEVE_NONE";
        case CustomProductSleeveType::SHORT_SLEEVE:
            return "CUSTOMPRODUCT_SLEEVE_SHORT";
        case CustomProductSleeveType::LONG_SLEEVE:
            return "CUSTOMPRODUCT_SLEEVE_LONG";
    }
    return {};
}

std::string CustomProductSocksAPPCatalogHelper::GetQuantityLabel(CustomProductSocksType socks) {
    switch (socks) {
        case CustomProductSocksType::NONE:
            return "CUSTOMPRODUCT_SOCKS_NONE";
        case CustomProductSocksType::STANDARD:
            return "CUSTOMPRODUCT_SOCKS_STANDARD";
        case CustomProductSocksType::FOOTLESS:
            return "CUSTOMPRODUCT_SOCKS_FOOTLESS";
    }
    return {};
}

void CustomProductConstraintsDescriptor::AddAreaConstraints(CustomAreaLogoContraints limits) {
    if (ContainsConstraintOnArea(limits.AreaName))
        return LogError("Area " + limits.AreaName + " already present in CustomProductConstraints " + ProductID);
    AreaContraints.push_back(std::move(limits));
}

const CustomAreaLogoContraints* CustomProductConstraintsDescriptor::TryGetConstraintsOnArea(
    const std::string& areaName) const {
    for (const CustomAreaLogoContraints& limits : AreaContraints)
        if (limits.AreaName == areaName) return &limits;
    return nullptr;
}

CustomProductConstraintsDescriptor&
OstrelCustomAreaLogoSizeConstraints::GetOrCreateAndAddCustomAreaLogoConstraintsDescriptor(
    const std::string& productID) {
    static RowPlaces places(&CustomProductConstraintsDescriptor::ProductID);
    if (auto* known = places.Find(ConstraintsDatabase, productID)) return *known;
    return ConstraintsDatabase.emplace_back(CustomProductConstraintsDescriptor{productID, {}});
}

// Rows that say nothing useful are skipped; the table's load goes on.
bool OstrelCustomAreaLogoSizeConstraints::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("Ostrel Custom AreaLogos Constraints Database parse exception ", [&] {
        const TableRow row(cells, columns);
        const std::string id = row.Text("ProductIDAreaID");
        CustomAreaLogoContraints limits{.AreaName = engine::Split(id, "_").back()};
        const std::string productID = engine::Replace(id, "_" + limits.AreaName, "");
        auto& product = GetOrCreateAndAddCustomAreaLogoConstraintsDescriptor(productID);
        if (!row.IsWhole()) return LogError("Entry " + id + " is missing data - SKIP"), true;
        if (limits.AreaName.empty()) {
            engine::Log("SKIP Ostrel Custom AreaLogos Constraints - AreaName is Empty in \"" + productID + "\"");
            return true;
        }
        limits.MinWidth = row.Number("MIN_WIDTH");
        limits.MaxWidth = row.Number("MAX_WIDTH");
        limits.MinHeight = row.Number("MIN_HEIGHT");
        limits.MaxHeight = row.Number("MAX_HEIGHT");
        if (limits.MinWidth > limits.MaxWidth) {
            LogError(Format("Area {0} minWidth is greater than maxWidth - minW {1} > {2} maxW", limits.AreaName,
                            limits.MinWidth, limits.MaxWidth));
        } else if (limits.MinHeight > limits.MaxHeight) {
            LogError(Format("Area {0} minHeight is greater than maxHeight - minH {1} > {2} maxH", limits.AreaName,
                            limits.MinHeight, limits.MaxHeight));
        } else {
            product.AddAreaConstraints(std::move(limits));
        }
        return true;
    });
}

const ExtraInfoEntry* OstrelCustomExtraInfoDescriptor::GetExtraInfoEntryByCode(const std::string& ruleID) const {
    for (const ExtraInfoEntry& extra : Extras)
        if (extra.RuleID == ruleID) return &extra;
    return nullptr;
}

void OstrelCustomFlowExtras::ClearDatabase() {
    ExtraInfosDatabase.clear();
    ruleMinTierData.clear();
}

// One column for each rule; the first row tells from which order quantity each holds.
bool OstrelCustomFlowExtras::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("Ostrel Custom Extras Database parse exception ", [&] {
        const TableRow row(cells, columns);
        std::vector<std::pair<int, std::string>> rules;  // in the order of the header
        for (const auto& [name, index] : columns) {
            const bool isRule = name != "ProductID" && name != "Status" && name != "TypeID";
            if (isRule && name.find(',') == std::string::npos) rules.emplace_back(index, name);
        }
        std::sort(rules.begin(), rules.end());
        OstrelCustomExtraInfoDescriptor product{row.Text("ProductID"), {}};
        if (product.ProductID == "RULE_TIER_DATA") {
            for (const auto& [index, rule] : rules) {
                if (ruleMinTierData.count(rule))
                    return LogError("ERROR: Rule " + rule + " Min Tier Data already present"), false;
                ruleMinTierData[rule] = row.Member<CustomProductOrderQuantity>(rule);
            }
            return true;
        }
        for (const auto& [index, rule] : rules) {
            const bool isAvailable = row.Raw(rule) == "Yes";
            const auto tier = ruleMinTierData.find(rule);
            if (tier == ruleMinTierData.end()) return LogError("ERROR: MinTier Data is not specified"), false;
            product.Extras.push_back({rule, isAvailable, tier->second});
        }
        ExtraInfosDatabase.push_back(std::move(product));
        return true;
    });
}

bool CustomConfigurationWarnings::Parse(const std::vector<std::string>& cells, const Columns& columns) {
    return TableRow::Guard("Errore durante il parsing dei dati: ", [&] {
        const TableRow row(cells, columns);
        const bool isComplete = row.Has("ProductID") && row.Has("Priority") && row.Has("Message");
        const auto priority = isComplete ? engine::ParseInt(row.Raw("Priority")) : std::nullopt;
        if (!priority) return LogError("Errore di formattazione nella riga del foglio di calcolo"), false;
        productsWithWarningsMessages.push_back({row.Text("ProductID"), *priority, row.Text("Message")});
        return true;
    });
}

}  // namespace ostrel
