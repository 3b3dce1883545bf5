#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/routine.h"
#include "foundation/configuration/app_config.h"
#include "savedata/base/savedata_base.h"
#include "savedata/save_clock.h"
#include "savedata/services.h"

namespace ostrel {

void SavedataBase::CalculateFingerprint(std::function<void()> onComplete) {
    UpdateRelatedFileInfos(false);
    if (auto* cloud = ICloudSync::Find())
        cloud->StartCalculateFingerprintCoroutine(shared_from_this(), std::move(onComplete));
    else if (onComplete)
        onComplete();
}

// `self` keeps the record alive while the job waits.
engine::Routine SavedataBase::UpdateFingerprint([[maybe_unused]] std::shared_ptr<ICloudSave> self,
                                                std::function<void()> onComplete) {
    co_await engine::NextFrame();
    if (Status == Enums::CloudSyncStatus::EditedLocally) {
        const double slice = AppConfig::Self().calculateFingerprintIterationTime;
        double start = WorkMilliseconds();
        // Editors may change the list between two frames, and the last step needs its time too.
        for (size_t next = 0;;) {
            if (WorkMilliseconds() - start > slice) {
                co_await engine::NextFrame();
                start = WorkMilliseconds();
            }
            if (next >= RelatedFileInfos.size()) break;
            ComputeFingerprintOfFile(*RelatedFileInfos[next++]);
        }
        BeforeFingerprint();
        FingerPrint = engine::Md5Upper(GetTextForFingerprint());
    }
    if (auto* cloud = ICloudSync::Find()) cloud->RemoveFingerprintCoroutineFromRunningDictionary(ID);
    if (onComplete) onComplete();
}

void SavedataBase::ComputeFingerprintOfFile(RelatedFileInfo& file) const {
    auto* folders = ISaveFolders::Find();
    if (file.FingerPrintUpdated() || !folders) return;
    const ISaveFolders::File read = folders->ReadFile(*this, file.FileName);
    file.FingerPrint = engine::Md5Upper(read.bytes);
    if (read.bytes.empty() && GetCloudSaveType() == Enums::CloudSaveType::CUSTOMBUNDLE)
        engine::Log("<color=red> Handle missing File in Custom Bundle - " + read.path + " </color>");
}

void SavedataBase::ClearForFingerprint() {
    Status = Enums::CloudSyncStatus::Synced;
    FingerPrint.clear();
    syncVersion = 0;
    ModificationDate.clear();
    ModificationUser.clear();
    ModificationDeviceID.clear();
    ModificationDeviceName.clear();
    LastFailedSyncDate.clear();
}

void SavedataBase::ClearCode() {
    Code = kNoCode;
    CodePrefix.clear();
    CodeFormatted.clear();
}

}  // namespace ostrel
