#pragma once
#include <map>

#include "refdata/order_options.h"
#include "refdata/tables/table_row.h"

// What the approval of designs needs to know beyond the product descriptions.
namespace ostrel {

struct CustomProductOrderQuantityHelper {
    static std::string GetQuantityLabel(CustomProductOrderQuantity quantity);  // "1 - 149"
};
// These give keys of the text catalog.
struct CustomProductSleeveAPPCatalogHelper {
    static std::string GetQuantityLabel(CustomProductSleeveType sleeve);
};
struct CustomProductSocksAPPCatalogHelper {
    static std::string GetQuantityLabel(CustomProductSocksType socks);
};
struct CustomProductExtraAPPCatalogHelper {
    static std::string GetExtraInfoLabel(const std::string& ruleID) { return "CF_RULE_" + ruleID; }
};

// How large a logo may be on a patch area, in centimetres. A largest size of 0 does not limit.
struct CustomAreaLogoContraints {
    std::string AreaName;
    float MinWidth = 0, MaxWidth = 0, MinHeight = 0, MaxHeight = 0;
    bool IsWidthCompatible(float width) const { return IsCompatible(width, MinWidth, MaxWidth); }
    bool IsHeightCompatible(float height) const { return IsCompatible(height, MinHeight, MaxHeight); }
    JSON_FIELDS(AreaName, MinWidth, MaxWidth, MinHeight, MaxHeight)

private:
    static bool IsCompatible(float size, float least, float most) {
        return size <= 0 || most <= 0 || (size > least && size <= most);
    }
};
struct CustomProductConstraintsDescriptor {
    std::string ProductID;
    std::vector<CustomAreaLogoContraints> AreaContraints;
    void AddAreaConstraints(CustomAreaLogoContraints limits);  // the first of an area stay
    const CustomAreaLogoContraints* TryGetConstraintsOnArea(const std::string& areaName) const;
    bool ContainsConstraintOnArea(const std::string& areaName) const { return TryGetConstraintsOnArea(areaName); }
    JSON_FIELDS(ProductID, AreaContraints)
};
class OstrelCustomAreaLogoSizeConstraints : public RowDatabase<CustomProductConstraintsDescriptor> {
public:
    std::vector<CustomProductConstraintsDescriptor> ConstraintsDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    CustomProductConstraintsDescriptor& GetOrCreateAndAddCustomAreaLogoConstraintsDescriptor(
        const std::string& productID);
    JSON_FIELDS(ConstraintsDatabase)

private:
    std::vector<CustomProductConstraintsDescriptor>& Rows() override { return ConstraintsDatabase; }
};

// An option of a product, such as long sleeves, and the order quantity from which it is offered.
struct ExtraInfoEntry {
    std::string RuleID;
    bool IsAvailable = false;
    CustomProductOrderQuantity AvailableFromTier{};
    JSON_FIELDS(RuleID, IsAvailable, AvailableFromTier)
};
struct OstrelCustomExtraInfoDescriptor {
    std::string ProductID;
    std::vector<ExtraInfoEntry> Extras;
    const ExtraInfoEntry* GetExtraInfoEntryByCode(const std::string& ruleID) const;
    JSON_FIELDS(ProductID, Extras)
};
class OstrelCustomFlowExtras : public RowDatabase<OstrelCustomExtraInfoDescriptor> {
public:
    std::vector<OstrelCustomExtraInfoDescriptor> ExtraInfosDatabase;
    void ClearDatabase() override;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    JSON_FIELDS(ExtraInfosDatabase)

private:
    std::vector<OstrelCustomExtraInfoDescriptor>& Rows() override { return ExtraInfosDatabase; }
    std::map<std::string, CustomProductOrderQuantity> ruleMinTierData;  // while a download is read
};

// Something to know about a product when it is designed; `Message` is a text key.
struct ProductWithWarningsMessage {
    std::string ProductID;
    int Priority = 0;  // 1: shown by itself the first time
    std::string Message;
    JSON_FIELDS(ProductID, Priority, Message)
};
class CustomConfigurationWarnings : public RowDatabase<ProductWithWarningsMessage> {
public:
    std::vector<ProductWithWarningsMessage> productsWithWarningsMessages;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    JSON_FIELDS(productsWithWarningsMessages)

private:
    std::vector<ProductWithWarningsMessage>& Rows() override { return productsWithWarningsMessages; }
};

}  // namespace ostrel
