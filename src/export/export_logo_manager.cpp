#include "export/export_logo_manager.h"

#include "central/manager/is_stored.h"
#include "central/manager/kit_screenshots.h"
#include "central/manager/old_version.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "export/missing_pictures.h"
#include "export/payload/export_images.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/connection.h"

namespace ostrel {

void ExportLogoManager::ExportLogoInSavedata(std::shared_ptr<ICloudSave> save) {
    if (RefuseIfVersionTooOld()) return;
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) LookForNewerPictures(*kit);
    Ask(this, {"OSTREL_CUSTOM", "EXPORT_PRODUCTS_REQUEST"}, [this, save] {
        if (!IsStored(save)) return StartExport(save);  // which says so
        WithAllPictures(this, save, [this, save] { StartExport(save); });
    });
}

void ExportLogoManager::StartExport(const std::shared_ptr<ICloudSave>& save) {
    if (IsLoading()) return;
    if (!IsStored(save)) return Tell("OSTREL_CUSTOM", "EXPORT_LOGO_ERROR");
    generatingZipSave = save;
    SetLoading(true);
    m_export.Stop();  // it may be about to tell of the last attempt
    m_export = Start(DownloadData());
}

bool ExportLogoManager::Holds(const ICloudSave& save, SaveUse use) {
    return use == SaveUse::Pictures && generatingZipSave && generatingZipSave->GetID() == save.GetID();
}

void ExportLogoManager::StoreAndClose() {
    m_export.Stop();
    End();
}

void ExportLogoManager::End() {
    generatingZipSave = nullptr;
    SetLoading(false);
}

engine::Routine ExportLogoManager::DownloadData() {
    constexpr double kTimeout = 120;
    bool isConnected = false;
    co_await CheckConnection(&isConnected);
    if (!isConnected) co_return co_await EndWithError("EXPORT_LOGO_CONNECTION_REQUIRED");

    const auto kit = std::dynamic_pointer_cast<SavedataKit>(generatingZipSave);
    OstrelExportLogo document;
    co_await ListExportImages(generatingZipSave, &document.logos);
    engine::HttpRequest request;
    request.address = overrideZipEndpointUrl.empty() ? Connection::Self().exportLogoServiceURL : overrideZipEndpointUrl;
    request.timeout = kTimeout;
    engine::Log("ZIP url: " + request.address);
    engine::HttpReply reply;
    co_await Post(std::move(request), engine::json::Write(document), &reply);
    const auto path = SaveReply(reply, "PK", kArchiveName);
    if (!path) co_return co_await EndWithError("EXPORT_LOGO_ERROR");

    End();
    engine::Application::Current().GetShareSheet().Share(*path, "Logos", "Ostrel Share");
    // A bundle counts as one custom product, however many designs it has.
    const std::string label = kit ? engine::Format("Catalogue - Custom: 0 - Catalogue: {0}", kit->KitProductsCount())
                                  : "Custom - Custom: 1 - Catalogue: 0";
    OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::Share,
                                       OstrelAnalytics::OstrelAnalyticAction::ZipGenerated, label);
}

engine::Routine ExportLogoManager::EndWithError(const char* messageKey) {
    End();
    co_await engine::Seconds(0.5);
    Tell("OSTREL_CUSTOM", messageKey);
}

}  // namespace ostrel
