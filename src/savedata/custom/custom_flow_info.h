#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

#include "refdata/order_options.h"
#include "savedata/patch/custom_patch_info.h"

namespace ostrel {

NAMED_ENUM(OpenDesignInfo, FixedDesign = 0, OpenDesign = 1)

// An extra option chosen for a product.
struct CustomProductExtraInfo {
    std::string Code;
    bool IsEnabled = false;
    std::shared_ptr<CustomProductExtraInfo> Clone() const { return std::make_shared<CustomProductExtraInfo>(*this); }
    JSON_FIELDS(Code, IsEnabled)
};

struct CommercialRefInfo {
    std::string CommercialRefName;
    std::string CommercialRefEmailAddress;
    JSON_FIELDS(CommercialRefName, CommercialRefEmailAddress)
};

// A sheet of the exported order workbook.
struct ProductSheetInfo {
    std::string name;
    CustomProductType type = CustomProductType::NONE;
};

// How one product of a custom is ordered, with its patches. Sizes are centimetres or normalised to the paper pattern.
struct CustomProductInfo {
    CustomProductType ProductType = CustomProductType::NONE;
    CustomProductOrderQuantity ProductQuantity = CustomProductOrderQuantity::NONE;
    CustomProductSleeveType SleeveType = CustomProductSleeveType::NONE;
    CustomProductSocksType SocksType = CustomProductSocksType::NONE;
    std::vector<std::shared_ptr<CustomProductExtraInfo>> ExtraInfo;
    std::vector<std::shared_ptr<CustomPatchInfo>> LogoInfos;
    OpenDesignInfo DesignInfo = OpenDesignInfo::FixedDesign;
    glm::vec2 CartamodelloSizeMM{0, 0};  // the paper pattern

    CustomProductInfo() = default;
    CustomProductInfo(CustomProductType productType, glm::vec2 cartamodelloSizeMM);

    CustomProductType Identity() const { return ProductType; }
    CustomProductType GetProductType() const { return ProductType; }
    CustomProductOrderQuantity GetProductQuantity() const { return ProductQuantity; }
    void SetProductQuantity(CustomProductOrderQuantity quantity) { ProductQuantity = quantity; }
    CustomProductSleeveType GetSleeveType() const { return SleeveType; }
    void SetSleeveType(CustomProductSleeveType type) { SleeveType = type; }
    CustomProductSocksType GetSocksType() const { return SocksType; }
    void SetSocksType(CustomProductSocksType type) { SocksType = type; }
    OpenDesignInfo GetDesignInfo() const { return DesignInfo; }
    void SetDesignInfo(OpenDesignInfo info) { DesignInfo = info; }
    glm::vec2 GetCartamodelloSizeMM() const { return CartamodelloSizeMM; }

    std::vector<std::shared_ptr<CustomPatchInfo>>& GetAllPatchInfo() { return LogoInfos; }
    const std::vector<std::shared_ptr<CustomPatchInfo>>& GetAllPatchInfo() const { return LogoInfos; }
    void AddLogoInfo(std::shared_ptr<CustomPatchInfo> patch) { LogoInfos.push_back(std::move(patch)); }
    void RemoveLogoInfo(const std::shared_ptr<CustomPatchInfo>& patch);
    std::shared_ptr<CustomPatchInfo> GetPatchInfoByID(const std::string& id) const;
    bool RemovePatchInfoByID(const std::string& id);
    std::shared_ptr<CustomPatchInfo> GetLogoInfoByAreaName(const std::string& areaName) const;
    bool RemoveLogoInfoByAreaName(const std::string& areaName);
    bool ContainsNameLogoInfo() const;
    bool ContainsNumberLogoInfo() const;

    std::vector<std::shared_ptr<CustomProductExtraInfo>>& GetExtraInfos() { return ExtraInfo; }
    const std::vector<std::shared_ptr<CustomProductExtraInfo>>& GetExtraInfos() const { return ExtraInfo; }
    void AddExtraInfo(std::shared_ptr<CustomProductExtraInfo> extra) { ExtraInfo.push_back(std::move(extra)); }
    std::shared_ptr<CustomProductExtraInfo> GetExtraInfoByCode(const std::string& code) const;

    glm::vec2 GetPatchSizeCM(glm::vec2 normalizedSize) const;
    glm::vec2 GetPatchSizeNormalized(const CustomPatchInfo& patch) const;
    void SetPatchSizeNormalized(CustomPatchInfo& patch, glm::vec2 normalizedSize) const;
    void SetPatchOffset(CustomPatchInfo& patch, glm::vec2 normalizedOffset) const;

    std::shared_ptr<CustomProductInfo> Clone() const;

    JSON_FIELDS(ProductType, ProductQuantity, SleeveType, SocksType, ExtraInfo, LogoInfos, DesignInfo,
                CartamodelloSizeMM)
};

// The order data of a custom: normally one entry a product.
struct CustomFlowInfo {
    std::vector<std::shared_ptr<CustomProductInfo>> ProductInfos;

    int Identity() const { return 0; }  // a custom has one
    void AddProductInfo(std::shared_ptr<CustomProductInfo> entry) { ProductInfos.push_back(std::move(entry)); }
    void RemoveProductInfo(CustomProductType productType);
    std::vector<std::shared_ptr<CustomProductInfo>>& GetAllProductInfos() { return ProductInfos; }
    const std::vector<std::shared_ptr<CustomProductInfo>>& GetAllProductInfos() const { return ProductInfos; }
    std::shared_ptr<CustomProductInfo> GetProductInfo(CustomProductType productType) const;
    std::shared_ptr<CustomFlowInfo> Clone() const;

    JSON_FIELDS(ProductInfos)
};

}  // namespace ostrel
