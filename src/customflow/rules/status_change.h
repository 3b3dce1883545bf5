#pragma once
#include <memory>
#include <optional>
#include <string>

#include "customflow/rules/workflow_buttons.h"

namespace ostrel {

class SavedataCustomBundle;

struct RefusedChange {
    std::string saveName;
    WorkflowStatus target;
};

// Stores the bundle, and the parent that it archives. A refused bundle stays as it was; when only its parent is
// refused, its own change stands.
std::optional<RefusedChange> ChangeStatusOfBundle(const std::shared_ptr<SavedataCustomBundle>& bundle,
                                                  const StatusChange& change);

// Of a revision's parent: on this device, or else in the cloud.
std::optional<WorkflowStatus> StatusOfParent(const SavedataCustomBundle& bundle);

}  // namespace ostrel
