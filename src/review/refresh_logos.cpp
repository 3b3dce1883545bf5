#include "review/refresh_logos.h"

#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "logos/library/logo_refresh.h"

namespace ostrel {

namespace {

template <class Save, class RefreshIDs, class RefreshVectors>
engine::Routine RefreshWith(RefreshIDs refreshIDs, RefreshVectors refreshVectors, Save save, bool* isOk) {
    co_await refreshIDs(save, isOk);
    if (*isOk) co_await refreshVectors(save, isOk);
    ModalManager::Self()->HideLoadingPanel();  // with its progress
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
