#pragma once
#include "engine/core/records/named_enum.h"

namespace ostrel {

// Where a save stands on its way through the shops, the laboratory and the brand's departments.
NAMED_ENUM(WorkflowStatus, DEFAULT = 0, DELETED = 1, NEED_INFO = 2, WAITING_REVIEW = 3, REJECTED = 4, INBOX = 9,
           INBOX_REFUSED = 10, REVIEW = 20, LAB_APPROVED = 21, COMMERCIAL_APPROVED = 22, CUSTOM_APPROVED = 23,
           IN_PRODUCTION = 24, PUBLISHED = 30, WAITING_PATCHES = 31, VISIBLE_IN_CLUBSHOP = 32, PATCHES_AVAILABLE = 50,
           COMPLETED = 100, ARCHIVED = 200, ERROR = 999)

}  // namespace ostrel
