#pragma once
#include <vector>

#include "savedata/base/workflow_status.h"

// The way of a save through its workflow, from data/tables/ProgressSteps.json.
namespace ostrel {

class OstrelUserData;
class SavedataKit;

struct ProgressStep {
    enum class State { Done, Current, ToDo };
    WorkflowStatus status;
    State state;
};

std::vector<ProgressStep> ProgressOfCustomBundle(WorkflowStatus status);
// A kit that stands on none of the steps, such as a rejected one, has them all before it.
std::vector<ProgressStep> ProgressOfKit(const SavedataKit& kit, const OstrelUserData& user);

}  // namespace ostrel
