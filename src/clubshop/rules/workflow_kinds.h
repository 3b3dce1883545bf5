#pragma once
#include "foundation/enums.h"
#include "foundation/text_catalog.h"
#include "savedata/base/workflow_status.h"

namespace ostrel {

// The workflow for which a shop needs its right to the laboratory's club shop; and the one that needs its right to the
// laboratory's supplies.
inline bool IsLabWorkflow(Enums::CSPatchWorkflow workflow) {
    return workflow == Enums::CSPatchWorkflow::CSLAB;
}
inline bool IsSupplyWorkflow(Enums::CSPatchWorkflow workflow) {
    return workflow == Enums::CSPatchWorkflow::FORNITURA;
}
inline bool GoesThroughLaboratory(Enums::CSPatchWorkflow workflow) {
    return IsLabWorkflow(workflow) || IsSupplyWorkflow(workflow);
}

inline bool IsClubShopHub(Enums::CSPatchWorkflow workflow) {
    return workflow == Enums::CSPatchWorkflow::CSDIRETTO || workflow == Enums::CSPatchWorkflow::CSINDIRETTO;
}
// The shop does the laboratory's work itself.
inline bool IsHubWorkflow(Enums::CSPatchWorkflow workflow) {
    return IsClubShopHub(workflow) || workflow == Enums::CSPatchWorkflow::FORNITURAOSTRELSTORE;
}

// Where the kit ends: in a club's online shop, or delivered.
inline bool EndsInClubShop(Enums::CSPatchWorkflow workflow) {
    return IsLabWorkflow(workflow) || IsClubShopHub(workflow);
}
inline bool EndsInSupply(Enums::CSPatchWorkflow workflow) {
    return IsSupplyWorkflow(workflow) || workflow == Enums::CSPatchWorkflow::FORNITURAOSTRELSTORE;
}

inline std::string NameOfWorkflow(Enums::CSPatchWorkflow workflow) {
    if (EndsInClubShop(workflow)) return IsLabWorkflow(workflow) ? TextOf("LAB_FLOW") : TextOf("NO_LAB_FLOW");
    if (!EndsInSupply(workflow)) return "-";
    return IsSupplyWorkflow(workflow) ? TextOf("WF_FORNITURA") : TextOf("WF_FORNITURAOSTRELSTORE");
}

// A supply that was approved, and is made as it was ordered.
inline bool IsOrdered(Enums::CSPatchWorkflow workflow, WorkflowStatus status) {
    return (IsSupplyWorkflow(workflow) && status == WorkflowStatus::LAB_APPROVED) ||
           status == WorkflowStatus::COMPLETED;
}

// The shop is still at work on the kit.
inline bool IsWithShop(WorkflowStatus status) {
    return status == WorkflowStatus::DEFAULT || status == WorkflowStatus::NEED_INFO;
}
// Its final prices count.
inline bool IsOnSale(WorkflowStatus status) {
    return status == WorkflowStatus::PUBLISHED || status == WorkflowStatus::WAITING_PATCHES ||
           status == WorkflowStatus::VISIBLE_IN_CLUBSHOP;
}

}  // namespace ostrel
