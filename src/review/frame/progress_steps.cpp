#include "review/frame/progress_steps.h"

#include <algorithm>

#include "accounts/users/ostrel_user_data.h"
#include "foundation/configuration/shipped_table.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

enum class RevisionVisibility { BOTH = 0, ONLY_REVISION = 1, ONLY_ORIGINAL = 2 };

struct KitStep {
    WorkflowStatus workflowStatus = WorkflowStatus::DEFAULT;
    std::vector<Enums::CSPatchWorkflow> acceptedCSPatchWorkflows;
    RevisionVisibility revisionVisibility = RevisionVisibility::BOTH;  // counts in the laboratory's club shop only
    JSON_FIELDS(workflowStatus, acceptedCSPatchWorkflows, revisionVisibility)
};

struct StepTable {
    std::vector<KitStep> kit;
    std::vector<WorkflowStatus> customBundle;
    JSON_FIELDS(kit, customBundle)
};

const StepTable& Steps() {
    static const StepTable table = ReadShippedTable<StepTable>("ProgressSteps.json");
    return table;
}

bool IsStepOf(const KitStep& step, const SavedataKit& kit) {
    if (std::ranges::count(step.acceptedCSPatchWorkflows, kit.CSPatchWorkflow) == 0) return false;
    const auto hidden = kit.IsRevision() ? RevisionVisibility::ONLY_ORIGINAL : RevisionVisibility::ONLY_REVISION;
    return kit.CSPatchWorkflow != Enums::CSPatchWorkflow::CSLAB || step.revisionVisibility != hidden;
}

bool IsShownTo(const KitStep& step, const OstrelUserData& user) {
    using enum WorkflowStatus;
    const WorkflowStatus status = step.workflowStatus;
    return (status != PUBLISHED && status != WAITING_PATCHES && status != VISIBLE_IN_CLUBSHOP) || user.CanPublish ||
           user.Type == OstrelUserData::UserType::Lab || user.Type == OstrelUserData::UserType::Commercial;
}

template <class Place>
ProgressStep::State StateAt(Place step, Place current) {
    using enum ProgressStep::State;
    return step == current ? Current : step < current ? Done : ToDo;
}

}  // namespace

std::vector<ProgressStep> ProgressOfCustomBundle(WorkflowStatus status) {
    std::vector<ProgressStep> steps;
    for (const WorkflowStatus step : Steps().customBundle) steps.push_back({step, StateAt(step, status)});
    return steps;
}

std::vector<ProgressStep> ProgressOfKit(const SavedataKit& kit, const OstrelUserData& user) {
    const std::vector<KitStep>& all = Steps().kit;
    const auto current = std::ranges::find(all, kit.WFStatus, &KitStep::workflowStatus);
    std::vector<ProgressStep> steps;
    for (auto step = all.begin(); step != all.end(); ++step)
        if (IsStepOf(*step, kit) && IsShownTo(*step, user))
            steps.push_back(
                {step->workflowStatus, current == all.end() ? ProgressStep::State::ToDo : StateAt(step, current)});
    return steps;
}

}  // namespace ostrel
