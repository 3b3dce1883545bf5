#pragma once
#include "engine/core/component.h"
#include "engine/core/fields.h"
#include "engine/core/records/named_enum.h"
#include "engine/ui/controls/badge.h"

namespace ostrel {

// The badge of a patch: <include file="PatchStatusIcon"/>. Whoever shows it decides the status.
class PatchStatusIcon : public engine::Component {
public:
    NAMED_MEMBER_ENUM(PatchStatus, NONE = 0, LOGO_LIBRARY_NEW = 1, LOGO_LIBRARY_MATCH = 2, MISSING_DATA = 3, ERROR = 4)

    void SetStatus(PatchStatus status, bool forceHideText = false);
    PatchStatus Status() const { return m_status; }

private:
    UI_PARTS(engine::Badge, newPatch, matchLogoLibrary, missingData, error);
    PatchStatus m_status = PatchStatus::NONE;
};

}  // namespace ostrel
