#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "savedata/base/products_versioning_data.h"
#include "savedata/custom/custom_flow_info.h"
#include "savedata/custom/custom_values.h"

namespace ostrel {

class ICustomOutdatedHandler;
class SavedataCustomBundle;

// One custom uniform design, as the 3D configurator edits it.
class ICustom {
public:
    virtual ~ICustom() = default;

    virtual const std::string& GetID() const = 0;
    virtual void SetID(const std::string& id) = 0;
    virtual int GetSaveDataVersion() const = 0;
    virtual void SetSaveDataVersion(int version) = 0;
    virtual CustomCategory GetCategory() const = 0;
    virtual bool IsCategoryUndefined() const = 0;
    virtual void SetCategory(CustomCategory newCategory) = 0;
    virtual int GetNumberByCategory() const = 0;
    virtual void SetNumberByCategory(int number) = 0;
    virtual int GetNumberByCategoryFromName(const std::string& name) const = 0;
    virtual std::string GetCustomCategoryCatalogKey() const = 0;  // the label itself, in the current language
    virtual std::shared_ptr<SavedataCustomBundle> GetBundle() const = 0;
    virtual void SetBundle(const std::shared_ptr<SavedataCustomBundle>& bundle) = 0;
    virtual void IsOutdated(std::function<void(bool)> onComplete) = 0;
    virtual std::shared_ptr<ICustomOutdatedHandler> GetOutdatedHandler() = 0;
    virtual const std::string& GetDetails() const = 0;
    virtual void SetDetails(const std::string& details) = 0;
    virtual std::shared_ptr<ostrel::CustomFlowInfo> GetCustomFlowInfo() = 0;

    virtual bool HasProduct(CustomProductType productType) const = 0;
    virtual bool HasProductShirt() const = 0;
    virtual bool HasProductShorts() const = 0;
    virtual bool HasProductSocks() const = 0;
    virtual std::string GetProductID(CustomProductType productType) const = 0;
    virtual void SetProductID(CustomProductType productType, const std::string& productID) = 0;
    virtual void CleanProductData(CustomProductType productType) = 0;
    virtual std::string GetScreenshotName(CustomProductType productType, ScreenshotPosition position) const = 0;
    virtual void SetScreenshotName(CustomProductType productType, ScreenshotPosition position,
                                   const std::string& screenshotName) = 0;
    virtual std::string GetCompleteScreenshotName(ScreenshotPosition position) const = 0;
    virtual void SetCompleteScreenshotName(ScreenshotPosition position, const std::string& screenshotName) = 0;

    virtual bool HasTemplate(CustomProductType productType) const = 0;
    virtual std::string GetTemplateID(CustomProductType productType) const = 0;
    virtual void SetTemplateID(CustomProductType productType, const std::string& templateID) = 0;
    // The product's own list; without a product a list that belongs to nobody.
    virtual std::vector<std::string>& GetTemplateColorIDs(CustomProductType productType) = 0;
    virtual std::string GetTemplateColorID(CustomProductType productType, int index) const = 0;
    virtual void SetTemplateColor(CustomProductType productType, int index, const std::string& templateColor) = 0;
    virtual void SetTemplateColors(CustomProductType productType, const std::vector<std::string>& templateColors) = 0;

    virtual void AddHero(CustomProductType productType, const std::shared_ptr<HeroData>& heroData) = 0;
    virtual std::shared_ptr<HeroData> GetHeroData(CustomProductType productType, const std::string& heroName) const = 0;
    virtual std::vector<std::shared_ptr<HeroData>> GetAllHeroesData(CustomProductType productType) const = 0;
    virtual std::optional<std::string> GetHeroColor(CustomProductType productType,
                                                    const std::string& heroName) const = 0;
    virtual void SetHeroColor(CustomProductType productType, const std::string& heroName, const std::string& color) = 0;
    virtual void RemoveHero(CustomProductType productType, const std::string& heroName) = 0;
    virtual void OverrideHeroID(CustomProductType productType, const std::string& previousID,
                                const std::string& overrideID) = 0;

    virtual void AddAreaColore(CustomProductType productType, const std::shared_ptr<AreaColore>& areaColore) = 0;
    virtual void RemoveAreaColore(CustomProductType productType, const std::shared_ptr<AreaColore>& areaColore) = 0;
    virtual std::shared_ptr<AreaColore> GetAreaColore(CustomProductType productType,
                                                      const std::string& areaColoreName) const = 0;
    virtual std::shared_ptr<AreeColore> GetAllAreaColore(CustomProductType productType) const = 0;
    virtual void SetColorToAreaColore(CustomProductType productType, const std::shared_ptr<AreaColore>& areaColore) = 0;

    virtual void AddAreaPatch(CustomProductType productType, const std::string& name) = 0;
    virtual void RemoveAreaPatch(CustomProductType productType, const std::string& name) = 0;
    virtual std::vector<std::string>& GetAreaPatchNames(CustomProductType productType) = 0;  // as for template colours
    virtual void AddAreaPatches(CustomProductType productType, const std::vector<std::string>& areaNames) = 0;
    virtual void AddPatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) = 0;
    virtual void UpdatePatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) = 0;
    virtual void RemovePatch(CustomProductType productType, const std::shared_ptr<CustomPatchInfo>& patch) = 0;
    virtual std::vector<std::shared_ptr<CustomPatchInfo>> GetAllPatchesByAreaName(
        CustomProductType productType, const std::string& patchAreaName) const = 0;
    virtual bool PatchAreaContainsLogos(CustomProductType productType, const std::string& patchAreaName) const = 0;
    virtual std::shared_ptr<CustomPatchInfo> GetPatchLogo(CustomProductType productType,
                                                          const std::string& patchID) const = 0;
    virtual std::vector<std::shared_ptr<CustomPatchInfo>> GetAllPatchLogos(CustomProductType productType,
                                                                           const std::string& patchAreaName) const = 0;
    virtual int GetPatchLogoTypeAppliedCount(CustomProductType productType) const = 0;
    virtual bool PatchAreaContainsTexts(CustomProductType productType, const std::string& patchAreaName) const = 0;
    virtual std::shared_ptr<CustomPatchInfo> GetPatchText(CustomProductType productType,
                                                          const std::string& patchID) const = 0;
    virtual std::vector<std::shared_ptr<CustomPatchInfo>> GetAllPatchTexts(CustomProductType productType,
                                                                           const std::string& patchAreaName) const = 0;

    virtual void SetProductVersioningData(std::shared_ptr<CustomProductVersioningDataEntry> versioningDataEntry) = 0;
    virtual void RemoveProductVersioningData(CustomProductType productType) = 0;
    virtual std::vector<std::string> GetAllAssignedFileNames() const = 0;
};

}  // namespace ostrel
