#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"

namespace ostrel {

// The switchboard of extra log lines and of dumps of requests and replies. All are off unless the scene says otherwise.
class LogManager : public engine::Component {
public:
    // Everything off when no scene holds one.
    static LogManager& Self();

    bool LogTODOs = false, LogPlatformConfigResponse = false, SavePlatformConfigResponse = false;
    bool LogAssetBundleManagerBehaviour = false, LogReadSavedata = false, LogWriteAnySavedata = false;
    bool LogWriteTeamSavedata = false, LogWriteSetupSavedata = false, LogWriteKitSavedata = false;
    bool LogDeleteTempFiles = false, LogDeleteSetupLegacyFolder = false, LogLocalDelete = false;
    bool LogAnalyticsEvents = false, LogAnalyticsPayload = false, LogAnalyticsJSResponse = false;
    bool LogSyncTOC = false, SaveSyncTOC = false;
    bool LogSuggestedPricePayload = false, SaveSuggestedPriceRequestJSON = false, LogSuggestedPriceResponse = false;
    bool SaveSuggestedPriceResponseJSON = false, LogRegisteredClubResponse = false, SavePublishPayload = false;
    bool SavePublishResponse = false, LogSideMenuBehaviour = false, LogSideMenuSelectedItem = false;
    bool LogShowHideLoadingPanel = false, LogCSAccorpamentoPatch = false, LogCSPatchDataCreation = false;
    bool LogCSGestioneCodiciPersonalizzazione = false, LogPublishPrices = false;
    bool LogAvoidOverrideJRPriceIfZeroInput = false, LogSetUserData = false, LogSetUserOstrelLabAvailability = false;
    bool LogSetUserOstrelFreeCustomizationAvailability = false, LogAreaManagerOP = false;
    bool EditedByLabVerboseLog = false, LogSetMessagesAsRead = false, LogCloudSyncDiffProcedure = false;
    bool LogCloudSyncOverrideFromServer = false, LogDeleteFilesNotInRelatedFileInfos = false, LogAutoSync = false;
    bool LogGenerateCustomScreenshot = false, LogDeleteLogoInCustom = false, LogLogoManager3D = false;
    bool LogAddToUniformsToScreenshotList = false, LogKitBuilderBehaviour = false, LogGenerateUniformScreenshot = false;
    bool LogSave2DLogo = false, LogSave2DProductScreenshot = false, LogAdjustTextureSize2D = false;
    bool LogLogoManager2DAreaClick = false, LogLogoBrowserSetLatestUsedLogoFP = false;
    bool LogLegacySetupToCustomBundleConversion = false, LogAppCatalogBehaviour = false, LogCFAccorpamentoPatch = false;
    bool LogProductSKUUpdate = false, LogoLibrary = false, LogLogoLibraryLogoByHash = false;
    bool LogLogoLibraryBrowser = false, LogOutdatedManager = false, LogPdfOperations = false;
    bool LogSideMenuExtention = false, LogDevModeManager = false;
};

// Writes what was just sent or received, unchanged, into the persistent data folder.
void DumpForDebugging(const std::string& fileName, std::string_view content);

}  // namespace ostrel
