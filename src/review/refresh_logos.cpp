#include "review/refresh_logos.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/awaited.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "logos/library/logo_refresh.h"

namespace ostrel {

namespace {

template <class Save, class RefreshIDs, class RefreshVectors>
engine::Routine RefreshWith(RefreshIDs refreshIDs, RefreshVectors refreshVectors, Save save, bool* isOk) {
    const engine::Awaited<bool> hasIDs, hasVectors;
    const auto store = [save, receive = hasIDs.Receiver()](bool isAnswered, bool isChanged) {
        if (isChanged) GameplayManager::Self()->attachmentsManager.StoreSave(save);
        receive(isAnswered);
    };
    refreshIDs(store, save);
    co_await hasIDs.Arrival();
    if (*hasIDs) refreshVectors(hasVectors.Receiver(), save);
    co_await hasVectors.Arrival();
    ModalManager::Self()->HideLoadingPanel();  // with its progress
    *isOk = *hasVectors;
    if (!*isOk) Tell("UPDATING_VEC_ERROR_TITLE", "UPDATING_VEC_ERROR_CONTENT");
}

}  // namespace

engine::Routine RefreshLogos(std::shared_ptr<SavedataKit> kit, bool* isOk) {
    return RefreshWith(RefreshKitLogoLibraryID, CheckAndDownloadInKitNewVectorIfHashIsOutdatedForAllPatches,
                       std::move(kit), isOk);
}

engine::Routine RefreshLogos(std::shared_ptr<SavedataCustomBundle> bundle, bool* isOk) {
    return RefreshWith(RefreshCustomLogoLibraryID, CheckAndDownloadInCustomNewVectorIfHashIsOutdatedForAllPatches,
                       std::move(bundle), isOk);
}

}  // namespace ostrel
