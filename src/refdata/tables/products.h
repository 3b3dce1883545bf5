#pragma once
#include "foundation/product_enums.h"
#include "refdata/tables/table_row.h"

namespace ostrel {

struct OstrelProductDescriptor {
    std::string ProductID, Name, NameText, Status;  // "Online": offered
    OstrelSport SportID{};
    OstrelType TypeID{};
    OstrelGender Gender{};
    int DefaultCamera = 0;
    ScreenshotType Screenshottype{};
    std::vector<int> BodyColors;
    std::vector<std::string> BodyColorPalettes;
    std::vector<int> BodyCameras;
    std::vector<std::string> BodyNames;
    std::vector<int> NeckColors;
    std::vector<std::string> NeckColorPalettes;
    std::vector<int> NeckCameras;
    std::vector<std::string> NeckNames;
    std::vector<int> HeroColors;
    std::vector<std::string> HeroColorPalettes;
    std::vector<int> HeroCameras;
    std::vector<std::string> HeroNames;
    std::vector<std::string> TemplateIDs;
    std::string FittingText, MaterialText, FabricText, NeckText, SizeText;
    std::vector<std::string> BasicColors;
    int Areas = 0;
    DesignRules DesignLimitType{};
    int MaxLogos = 0;

    CustomProductType GetCustomProductType() const;
    JSON_FIELDS(ProductID, Name, NameText, Status, SportID, TypeID, Gender, DefaultCamera, Screenshottype, BodyColors,
                BodyColorPalettes, BodyCameras, BodyNames, NeckColors, NeckColorPalettes, NeckCameras, NeckNames,
                HeroColors, HeroColorPalettes, HeroCameras, HeroNames, TemplateIDs, FittingText, MaterialText,
                FabricText, NeckText, SizeText, BasicColors, Areas, DesignLimitType, MaxLogos)
};

// The products as older designs know them; newer ones have descriptions of their own (CustomMetadata).
class OstrelProducts : public RowDatabase<OstrelProductDescriptor> {
public:
    std::vector<OstrelProductDescriptor> ProductsDatabase;
    bool Parse(const std::vector<std::string>& row, const Columns& columns) override;
    const OstrelProductDescriptor* GetByProductID(const std::string& id) const;
    JSON_FIELDS(ProductsDatabase)

private:
    std::vector<OstrelProductDescriptor>& Rows() override { return ProductsDatabase; }
};

}  // namespace ostrel
