#pragma once
#include <memory>
#include <string>
#include <vector>

#include "refdata/products2d/full_variant.h"
#include "savedata/kit/uniform_area_save_data.h"

namespace ostrel {

// A catalogue product of a kit. It belongs to one subkit; references show it elsewhere.
struct SavedataUniform {
    std::string ID;
    std::string SKU;
    std::string LongSkuName;
    std::string UserDefinedName;
    std::string LegacyCategory;
    std::string C1;
    std::string C2;
    std::string C3;
    std::string ScreenshotFrontFileName;
    std::string ScreenshotBackFileName;
    std::string MD5FigurinoFront;  // of the product pictures on which it was composed
    std::string MD5FigurinoBack;
    std::vector<std::shared_ptr<UniformAreaSaveData>> areas;
    float Price = 0;
    float FinalPublishPrice = 0;
    float FinalPublishPriceJR = 0;
    bool HasJunior = false;
    bool VisibleInCS = false;
    int orderInSubkit = -1;  // -1: not placed

    SavedataUniform() = default;
    explicit SavedataUniform(const Ostrel2D::Model::FullVariant& variant);

    const std::string& Identity() const { return ID; }
    void ClearCSData();
    void MakePicturesDue();  // stays so after a restart, until they are made anew
    bool IsModified() const;
    int GetRefToLogoImage(const std::string& logoImageName) const;
    int GetRefToVector(const std::string& filename) const;
    std::shared_ptr<UniformAreaSaveData> GetAreaByName(const std::string& areaName) const;
    std::vector<std::shared_ptr<UniformAreaSaveData>> GetAreasOfType(AreaType type) const;
    std::vector<std::shared_ptr<UniformAreaSaveData>> GetAllFreeCustomizationArea() const {
        return GetAreasOfType(AreaType::FreeArea);
    }
    std::vector<std::shared_ptr<UniformAreaSaveData>> GetAllFreeCustomizationAreaLab() const {
        return GetAreasOfType(AreaType::FreeAreaLab);
    }
    void UpdateUniformSKU();

    JSON_FIELDS(ID, SKU, LongSkuName, UserDefinedName, LegacyCategory, C1, C2, C3, ScreenshotFrontFileName,
                ScreenshotBackFileName, MD5FigurinoFront, MD5FigurinoBack, areas, Price, FinalPublishPrice,
                FinalPublishPriceJR, HasJunior, VisibleInCS, orderInSubkit)
};

// Makes a product of the kit appear once more.
struct SavedataUniformRef {
    std::string ID;  // of the uniform
    float FinalPublishPrice = 0;
    float FinalPublishPriceJR = 0;
    bool HasJunior = false;
    bool VisibleInCS = false;
    int orderInSubkit = -1;

    SavedataUniformRef() = default;
    explicit SavedataUniformRef(std::string uniformID) : ID(std::move(uniformID)) {}

    JSON_FIELDS(ID, FinalPublishPrice, FinalPublishPriceJR, HasJunior, VisibleInCS, orderInSubkit)
};

}  // namespace ostrel
