#pragma once
#include <map>

#include "savedata/base/revision_data.h"
#include "savedata/base/savedata_base.h"
#include "savedata/kit/savedata_subkit.h"
#include "savedata/kit/serialized_kit_patch_data.h"
#include "startup/content/info_club_zaruvev.h"

namespace ostrel {

// Which 2D product database the kit was composed with.
class KitVersioningData {
public:
    const std::string& GetDbMD5() const { return dbMD5; }
    void SetDbMD5(const std::string& hash) { dbMD5 = hash; }
    JSON_FIELDS(dbMD5)

private:
    std::string dbMD5;
};

// A team's collection of catalogue products with their decoration. Every walk over a kit visits the default subkit
// first, then the others; searches give the first match.
class SavedataKit : public SavedataBase {
public:
    // Findings of the check whether the products have changed since.
    NAMED_MEMBER_ENUM(KitOutdateType, PRODUCT_NOT_PRESENT_IN_SPORT = 0, MAINCOLOR_SKU_NOT_PRESENT_IN_SPORT = 1,
                      CUSTOM_OUTDATED_OR_MISSING_SCREENSHOTS = 2, CUSTOM_MISSING = 3, AREA_REMOVED = 4,
                      AREA_MISSING = 5, AREA_DUPLICATED = 6, AREA_REMOVED_EMPTY = 7, SKU_VARIANT_OUTDATED = 8,
                      LOGO_UNICO_FRONTE_NOT_AVAILABLE = 9, PATCH_NOT_TAKEN = 10, COLOR_WITHDRAWN = 11)

    std::string kitName;
    std::string kitInfo;
    std::string kitDetails;
    OstrelSport sport = OstrelSport::NONE;
    bool isTempKit = false;  // exists only inside the kit builder
    bool isOutdated = false;
    bool IsOutdatedButIgnorable = false;
    std::map<KitOutdateType, std::string> outdatedType;  // not stored
    std::vector<std::shared_ptr<SavedataSubKit>> SubKits;
    std::shared_ptr<SavedataSubKit> defaultSubkit = std::make_shared<SavedataSubKit>();
    std::shared_ptr<SendToStoreInfo> STSInfo = std::make_shared<SendToStoreInfo>();
    bool FromInbox = false;
    Enums::CSPatchWorkflow CSPatchWorkflow = Enums::CSPatchWorkflow::NONE;
    std::string CSWorflow_StoreName;
    std::string CSCurrency;                             // member name of `Enums::Currency`
    std::shared_ptr<InfoClubZaruvev> CSTargetClubInfo;  // may be absent, as the next two
    std::shared_ptr<SerializedKitPatchData> SerializedPatchDataOnSubmit;
    std::shared_ptr<ostrel::RevisionData> RevisionData;
    std::string RecipientCompanyName;
    std::string RecipientBPID;

    SavedataKit();

    std::vector<std::shared_ptr<RelatedFileInfo>> GetAllLogoRFI() const override;
    Enums::CloudSaveType GetCloudSaveType() const override { return Enums::CloudSaveType::KIT; }
    std::string GetName(bool ignoreSaveCode) const override { return WithCode(kitName, ignoreSaveCode); }
    Enums::CSPatchWorkflow GetCSPatchWorkflow() const override { return CSPatchWorkflow; }
    void SetCSPatchWorkflow(Enums::CSPatchWorkflow patchWorkflow) override { CSPatchWorkflow = patchWorkflow; }
    void SetFromInbox(bool value) override { FromInbox = value; }
    bool IsFromInbox() const override { return FromInbox; }
    std::shared_ptr<SendToStoreInfo> GetSTSInfo() const override { return STSInfo; }
    void SetSTSInfo(std::shared_ptr<SendToStoreInfo> stsInfo) override { STSInfo = std::move(stsInfo); }
    void SetName(const std::string& newName) override { kitName = newName; }
    void SetDetail(const std::string& newDetail) override;  // kits have none: fails
    std::string GetDetail() const override;                 // fails
    void UpdateRelatedFileInfos(bool deleteRemovedFiles) override;

    bool FreeCustomizationLabEnabled() const { return freeCustomizationLabEnabled; }
    void SetFreeCustomizationLabEnabled(bool enabled) { freeCustomizationLabEnabled = enabled; }
    bool IsRevision() const { return ostrel::IsRevision(RevisionData); }
    bool IsModified() const { return !SubKits.empty() || !defaultSubkit->uniforms.empty(); }
    bool HasName() const { return !kitName.empty(); }
    void SetFormattedCodeFromApp(const std::string& formattedCode) { CodeFormatted = formattedCode; }
    void SetPatchInfosOnSubmit(std::shared_ptr<SerializedKitPatchData> patches);
    const KitVersioningData& GetProductVersioningData() const { return kitVersioningData; }
    void SetProductVersioningData(const std::string& hash) { kitVersioningData.SetDbMD5(hash); }

    std::shared_ptr<SavedataUniform> GetUniformByID(const std::string& id) const;
    bool ContainsUniformByID(const std::string& uniformID) const { return GetUniformByID(uniformID) != nullptr; }
    bool IsUniformPresentInKit(const SavedataUniform& uniform) const { return ContainsUniformByID(uniform.ID); }
    bool IsUniformSKUPresentInKit(const std::string& sku) const;
    bool KitContainsReferencesToThisUniform(const SavedataUniform& uniform) const;
    std::vector<std::shared_ptr<SavedataUniform>> GetAllUniforms() const;
    std::vector<std::shared_ptr<SavedataUniformRef>> GetAllUniformRefs() const;
    std::vector<std::shared_ptr<SavedataSubKit>> GetAllSubkits() const;
    std::shared_ptr<SavedataSubKit> GetSubkitByID(const std::string& subkitID) const;
    std::string GetSubkitNameByUniformID(const std::string& uniformID) const;
    int KitProductsCount() const;
    std::vector<int> GetAllKitFontType(Enums::PatchProcessingTypeEnum type) const;
    bool KitContainsFreeCustomizationAreas() const;
    bool KitContainsFreeCustomizationAreasLab() const;
    bool KitContainsNamePatch() const;

    std::vector<std::string> GetAllUniformScreenshotsNames() const;
    std::vector<std::string> GetAllUniformLogoFilenames() const;  // a file once for each area that uses it
    std::vector<std::string> GetAllVectorFilenames() const;       // each once
    int GetNumberOfRefToLogo(const std::string& filename) const;
    int GetNumberOfRefToVector(const std::string& filename) const;
    std::string GetOriginalVectorFileNameFromHashFileName(const std::string& hashFileName) const;
    std::string GetSideFromAreaID(const std::string& areaID) const;  // in the current language

    void OverrideData(const SavedataKit& newer);
    std::shared_ptr<SavedataKit> CreateNewKitDuplicate(bool keepCSData) const;
    std::shared_ptr<SavedataKit> CreateNewKitRevision(const std::string& newSaveID, bool overrideCreationDate) const;
    // Points areas whose logo files have the same content at one file.
    void OptimizeSameFPLogoFiles();
    void PopulateInfoFromVariant();
    // The same product in another colour.
    void TakeVariant(SavedataUniform& uniform, const Ostrel2D::Model::FullVariant& variant);
    void UpdateUniformsSKU();

    JSON_FIELDS_WITH_BASE(SavedataBase, kitName, kitInfo, kitDetails, sport, isTempKit, isOutdated,
                          IsOutdatedButIgnorable, SubKits, defaultSubkit, STSInfo, FromInbox, CSPatchWorkflow,
                          CSWorflow_StoreName, CSCurrency, CSTargetClubInfo, SerializedPatchDataOnSubmit, RevisionData,
                          freeCustomizationLabEnabled, RecipientCompanyName, RecipientBPID, kitVersioningData)

protected:
    void BeforeFingerprint() override { OptimizeSameFPLogoFiles(); }
    std::string GetTextForFingerprint() const override;

private:
    std::vector<std::shared_ptr<UniformAreaSaveData>> GetAllAreas() const;
    std::vector<std::string> GetAllAssignedFileNames() const;

    bool freeCustomizationLabEnabled = false;  // the laboratory allows free areas of its own on this kit
    KitVersioningData kitVersioningData;
};

// Whether successors may still replace the SKUs of a save: only of a kit, and not once its patches are under way.
bool CanUpdateSKU(const ICloudSave& save);

}  // namespace ostrel
