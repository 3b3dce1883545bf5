#include "patches/profiles/patch_status_icon.h"

#include "foundation/text_catalog.h"

namespace ostrel {

void PatchStatusIcon::SetStatus(PatchStatus status, bool forceHideText) {
    m_status = status;
    newPatch->SetText(forceHideText ? std::string() : TextOf("PATCH_STATUS_NEW"));
    newPatch->GetObject().SetActive(status == PatchStatus::LOGO_LIBRARY_NEW);
    matchLogoLibrary->GetObject().SetActive(status == PatchStatus::LOGO_LIBRARY_MATCH);
    missingData->GetObject().SetActive(status == PatchStatus::MISSING_DATA);
    error->GetObject().SetActive(status == PatchStatus::ERROR);
}

}  // namespace ostrel
