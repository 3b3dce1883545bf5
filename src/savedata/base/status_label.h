#pragma once
#include <string>

#include "foundation/text_catalog.h"
#include "savedata/base/workflow_status.h"

namespace ostrel {

// A save may come from a version that knows more statuses than this one.
inline std::string TextOfStatus(WorkflowStatus status) {
    const std::string name = engine::MemberName(status);
    return engine::MemberNamed<WorkflowStatus>(name) ? TextOf("WFSTATUS_" + name) : TextOf("WFSTATUS_ERROR");
}

}  // namespace ostrel
