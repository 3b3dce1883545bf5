#pragma once
#include "central/manager/open_work.h"
#include "central/manager/services.h"
#include "engine/core/component.h"
#include "engine/core/findable.h"
#include "export/network_operation_with_progress.h"

namespace ostrel {

// Has the export service pack the pictures of a kit or of a custom bundle into a ZIP archive, and shares that.
class ExportLogoManager : public engine::Component,
                          public engine::Findable<ExportLogoManager>,
                          public IImageExport,
                          public IOpenWork,
                          public NetworkOperationWithProgress {
public:
    static constexpr const char* kArchiveName = "QuandelShareImageZip.zip";  // each export replaces the last

    void ExportLogoInSavedata(std::shared_ptr<ICloudSave> save) override;
    bool Holds(const ICloudSave& save, SaveUse use) override;
    void StoreAndClose() override;  // ends an export that is under way

    std::string overrideZipEndpointUrl;  // for developers; empty: the configured service

private:
    void StartExport(const std::shared_ptr<ICloudSave>& save);
    engine::Routine DownloadData();
    void End();
    engine::Routine EndWithError(const char* messageKey);

    std::shared_ptr<ICloudSave> generatingZipSave;
    engine::RoutineHandle m_export;
};

}  // namespace ostrel
