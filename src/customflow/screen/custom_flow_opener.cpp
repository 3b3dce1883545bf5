#include "customflow/screen/custom_flow_opener.h"

#include "central/manager/gameplay_manager.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "customflow/rules/status_change.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "logos/library/logo_refresh.h"
#include "review/review_host.h"
#include "review/save_looks.h"

namespace ostrel {

void CustomFlowOpener::OpenCFPanelOnCustom(Bundle bundle) {
    if (RefuseIfVersionTooOld()) return;
    Cancel();
    if (auto* host = IReviewHost::Find()) host->ShowModeSelection();
    const auto begin = Later(bundle, &CustomFlowOpener::RefreshFromLogoLibrary);
    auto* configurator = CustomConfiguratorManager::Self();
    configurator && configurator->IsOpen() ? configurator->CloseConfiguratorThen(begin) : begin();
}

void CustomFlowOpener::Cancel() {
    m_opening.Drop();
    m_loading.Stop();
    Release();
}

bool CustomFlowOpener::IsOpening(const ICloudSave& save) const {
    return m_held && m_held->ID == save.GetID();
}

std::function<void()> CustomFlowOpener::Later(const Bundle& bundle, void (CustomFlowOpener::*step)(const Bundle&)) {
    return engine::Guard(m_opening.Current(), [this, step, bundleID = bundle->ID] {
        const Bundle current = GameplayManager::Self()->CurrentSavedata().GetCustomBundleByID(bundleID);
        current ? (this->*step)(current) : Release();
    });
}

void CustomFlowOpener::Hold(const Bundle& bundle) {
    if (!std::exchange(m_held, bundle)) ModalManager::Self()->ShowLoadingPanel("LOADING");
}

void CustomFlowOpener::Release() {
    if (std::exchange(m_held, nullptr)) ModalManager::Self()->HideLoadingPanel();
}

void CustomFlowOpener::RefreshFromLogoLibrary(const Bundle& bundle) {
    if (!CustomFlowRights::Of(*bundle).CheckUserAndStatusForLogoLibraryOperations())
        return CheckStatusChangeAndSetupCFPanel(bundle);
    Hold(bundle);
    const auto onEnd = engine::Guard(m_opening.Current(), [this, bundle](bool isOk) {
        if (isOk) return CheckStatusChangeAndSetupCFPanel(bundle);
        Release();
        Tell("UPDATING_VEC_ERROR_TITLE", "UPDATING_VEC_ERROR_CONTENT");
    });
    const auto onLibraryIDs = [bundle, onEnd](bool isOk, bool isChanged) {
        if (isChanged) GameplayManager::Self()->attachmentsManager.StoreSave(bundle);
        isOk ? CheckAndDownloadInCustomNewVectorIfHashIsOutdatedForAllPatches(onEnd, bundle) : onEnd(false);
    };
    RefreshCustomLogoLibraryID(engine::Guard(m_opening.Current(), onLibraryIDs), bundle);
}

void CustomFlowOpener::CheckStatusChangeAndSetupCFPanel(const Bundle& bundle) {
    const auto target = StatusChangeOnOpening(CustomFlowRights::Of(*bundle));
    if (!target) return Load(bundle);
    Release();  // the question may never be answered
    Ask(this, {"OSTREL_CUSTOM", TextOf("CS_OPEN_KIT_TRIGGER_WFS_CHANGE", TextOfStatus(*target)), "CONFIRM", "CANCEL"},
        Later(bundle, &CustomFlowOpener::TakeUp));
}

// A download may have brought another status while the user was asked.
void CustomFlowOpener::TakeUp(const Bundle& bundle) {
    const auto target = StatusChangeOnOpening(CustomFlowRights::Of(*bundle));
    if (const auto refused = target ? ChangeStatusOfBundle(bundle, {*target}) : std::nullopt)
        return TellRefusedChange(*refused);
    Load(bundle);
}

void CustomFlowOpener::Load(const Bundle& bundle) {
    Hold(bundle);
    m_loading = Start(LoadAndShow(bundle));
}

engine::Routine CustomFlowOpener::LoadAndShow(Bundle bundle) {
    // Patches are merged by the fingerprints of their files. Whoever stores the bundle ends that job without an answer.
    const auto isCalculating = [&] {
        auto* cloud = ISynchronisation::Find();
        return cloud && cloud->IsCalculatingFingerprint(bundle->ID);
    };
    if (!isCalculating()) bundle->CalculateFingerprint([] {});
    BundlePictures pictures;
    co_await pictures.LoadAllScreenshotsAndLogos(bundle);
    if (bundle->IsRevision() && CustomFlowRights::Of(*bundle).user == CustomFlowRights::UserType::Store) {
        const Bundle revisionParent =
            GameplayManager::Self()->CurrentSavedata().GetCustomBundleByID(bundle->RevisionData->ParentID);
        if (revisionParent) co_await pictures.LoadAllScreenshotsAndLogos(revisionParent);
    }
    while (isCalculating()) co_await engine::NextFrame();
    Release();
    CustomFlowBehaviour::Self()->SetupCFPanel(bundle, std::move(pictures));
}

}  // namespace ostrel
