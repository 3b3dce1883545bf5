#pragma once
#include <glm/vec3.hpp>

#include "savedata/base/savedata_base.h"
#include "savedata/custom/custom_flow_info.h"

namespace ostrel {

// One custom uniform in the oldest format. Only read, and turned into a custom bundle; most fields are just carried.
class SavedataSetup_Legacy : public SavedataBase {
public:
    bool isOutdated = false;
    std::vector<std::string> replaceOutdated;
    std::string defaultFixColor = "09";
    std::string defaultFixTemplate = "SOLID";
    std::shared_ptr<SendToStoreInfo> STSInfo = std::make_shared<SendToStoreInfo>();
    bool FromInbox = false;
    bool isNull = true;
    std::string Info;  // the name
    std::string Details;
    bool HasShirt = false;
    std::string ShirtProductID;
    bool HasShorts = false;
    std::string ShortsProductID;
    bool HasSocks = false;
    std::string SocksProductID;
    std::vector<std::string> ShirtBodyColors;
    std::vector<std::string> ShirtNeckColors;
    std::vector<std::string> ShirtHeroColors;
    std::vector<std::string> ShortsColors;
    std::vector<std::string> ShortsBodyColors;
    std::vector<std::string> ShortsHeroColors;
    std::vector<std::string> SocksBodyColors;
    std::vector<std::string> SocksHeroColors;
    bool HasShirtTemplate = false;
    std::string ShirtTemplateID;
    std::vector<std::string> ShirtTemplateColors;
    bool HasSocksTemplate = false;
    std::string SocksTemplateID;
    std::vector<std::string> SocksTemplateColors;
    std::string SetupScreenshotFRONTSHIRT;
    std::string SetupScreenshotBACKSHIRT;
    std::string SetupScreenshotSIDESHIRT;
    std::string SetupScreenshotFRONTSHORTS;
    std::string SetupScreenshotBACKSHORTS;
    std::string SetupScreenshotSIDESHORTS;
    std::string SetupScreenshotFRONTSOCKS;
    std::string SetupScreenshotBACKSOCKS;
    std::string SetupScreenshotSIDESOCKS;
    std::string SetupScreenshotFRONTCOMPLETE;
    std::string SetupScreenshotBACKCOMPLETE;
    std::string SetupScreenshotSIDECOMPLETE;
    bool hasLogoShirt = false;
    std::vector<std::string> ShirtAreaNames;
    std::vector<glm::vec3> ShirtLogoPositions;
    std::vector<glm::vec3> ShirtLogoScales;
    std::vector<std::string> ShirtLogoFilenames;
    std::string ShirtLoghiTexFilename;
    bool hasLogoShorts = false;
    std::vector<std::string> ShortsAreaNames;
    std::vector<glm::vec3> ShortsLogoPositions;
    std::vector<glm::vec3> ShortsLogoScales;
    std::vector<std::string> ShortsLogoFilenames;
    std::string ShortsLoghiTexFilename;
    bool isLogoShirtDirty = false;
    bool isLogoShortsDirty = false;
    std::vector<bool> shirtHasTexts;
    std::vector<bool> shortsHasTexts;
    std::vector<std::string> shirtTextColorIds;
    std::vector<std::string> shirtTextOutlineColorIds;
    std::vector<std::string> shirtFontIds;
    std::vector<Enums::PatchTypeEnum> shirtLastEditedTypes;
    std::vector<bool> shirtTextOutlineEnabled;
    std::vector<std::string> shortsTextColorIds;
    std::vector<std::string> shortsTextOutlineColorIds;
    std::vector<std::string> shortsFontIds;
    std::vector<Enums::PatchTypeEnum> shortsLastEditedTypes;
    std::vector<bool> shortsTextOutlineEnabled;
    std::shared_ptr<ostrel::CustomFlowInfo> CustomFlowInfo = std::make_shared<ostrel::CustomFlowInfo>();
    bool FollowSuggestions = false;

    JSON_FIELDS_WITH_BASE(SavedataBase, isOutdated, replaceOutdated, defaultFixColor, defaultFixTemplate, STSInfo,
                          FromInbox, isNull, Info, Details, HasShirt, ShirtProductID, HasShorts, ShortsProductID,
                          HasSocks, SocksProductID, ShirtBodyColors, ShirtNeckColors, ShirtHeroColors, ShortsColors,
                          ShortsBodyColors, ShortsHeroColors, SocksBodyColors, SocksHeroColors, HasShirtTemplate,
                          ShirtTemplateID, ShirtTemplateColors, HasSocksTemplate, SocksTemplateID, SocksTemplateColors,
                          SetupScreenshotFRONTSHIRT, SetupScreenshotBACKSHIRT, SetupScreenshotSIDESHIRT,
                          SetupScreenshotFRONTSHORTS, SetupScreenshotBACKSHORTS, SetupScreenshotSIDESHORTS,
                          SetupScreenshotFRONTSOCKS, SetupScreenshotBACKSOCKS, SetupScreenshotSIDESOCKS,
                          SetupScreenshotFRONTCOMPLETE, SetupScreenshotBACKCOMPLETE, SetupScreenshotSIDECOMPLETE,
                          hasLogoShirt, ShirtAreaNames, ShirtLogoPositions, ShirtLogoScales, ShirtLogoFilenames,
                          ShirtLoghiTexFilename, hasLogoShorts, ShortsAreaNames, ShortsLogoPositions, ShortsLogoScales,
                          ShortsLogoFilenames, ShortsLoghiTexFilename, isLogoShirtDirty, isLogoShortsDirty,
                          shirtHasTexts, shortsHasTexts, shirtTextColorIds, shirtTextOutlineColorIds, shirtFontIds,
                          shirtLastEditedTypes, shirtTextOutlineEnabled, shortsTextColorIds, shortsTextOutlineColorIds,
                          shortsFontIds, shortsLastEditedTypes, shortsTextOutlineEnabled, CustomFlowInfo,
                          FollowSuggestions)

    SavedataSetup_Legacy() { Code = kNoCode; }

    std::vector<std::shared_ptr<RelatedFileInfo>> GetAllLogoRFI() const override;
    Enums::CloudSaveType GetCloudSaveType() const override { return Enums::CloudSaveType::CUSTOMBUNDLE; }
    std::string GetName(bool ignoreSaveCode) const override { return WithCode(Info, ignoreSaveCode); }
    Enums::CSPatchWorkflow GetCSPatchWorkflow() const override { return Enums::CSPatchWorkflow::NONE; }
    void SetCSPatchWorkflow(Enums::CSPatchWorkflow patchWorkflow) override;
    void SetFromInbox(bool value) override { FromInbox = value; }
    bool IsFromInbox() const override { return FromInbox; }
    std::shared_ptr<SendToStoreInfo> GetSTSInfo() const override { return STSInfo; }
    void SetSTSInfo(std::shared_ptr<SendToStoreInfo> stsInfo) override { STSInfo = std::move(stsInfo); }
    void SetName(const std::string& newName) override { Info = newName; }
    void SetDetail(const std::string& newDetail) override;  // fails, as does reading it
    std::string GetDetail() const override;
    // Leaves the fingerprint as it is: nobody asks for it.
    engine::Routine UpdateFingerprint(std::shared_ptr<ICloudSave> savedata, std::function<void()> onComplete) override;
    void UpdateRelatedFileInfos(bool deleteRemovedFiles) override;  // deletes no files

    // The oldest saves hold whole paths.
    void ReplaceScreenshotsPathWithFilenames();
    std::vector<std::string> GetAssignedScreenshotNames() const;
    std::vector<std::string> GetAssignedLogoAndLoghiTexNames(bool excludeLoghiTex) const;
    std::vector<std::string> GetAllAssignVectorFileNames() const;

protected:
    std::string GetTextForFingerprint() const override { return {}; }

private:
    static std::vector<std::string SavedataSetup_Legacy::*> AllScreenshotFields();
};

}  // namespace ostrel
