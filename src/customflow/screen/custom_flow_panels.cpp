/*
 * Makes the component classes of the custom flow known to the engine's panel registry by name, and
 * puts the flow's two screens into a scene.
 */
#include "customflow/screen/custom_flow_panels.h"

#include "customflow/screen/attachments/ui_attachment_cell_view.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "customflow/screen/details/cf_full_custom_info_ui.h"
#include "customflow/screen/details/cf_patch_info_ui.h"
#include "customflow/screen/inbox_custom_flow_behaviour.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

// The string beside each type is its class name, letter for letter.
void RegisterCustomFlowPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<CustomFlowBehaviour>("CustomFlowBehaviour");
    panels.AddComponent<CFUIDetailsPanel>("CFUIDetailsPanel");
    panels.AddComponent<CFFullCustomInfoUI>("CFFullCustomInfoUI");
    panels.AddComponent<CFProductInfoUI>("CFProductInfoUI");
    panels.AddComponent<CFPatchInfoUI>("CFPatchInfoUI");
    panels.AddComponent<CFUIModalExtras>("CFUIModalExtras");
    panels.AddComponent<CFUIMessagesPanel>("CFUIMessagesPanel");
    panels.AddComponent<CFUIAttachmentPanel>("CFUIAttachmentPanel");
    panels.AddComponent<UIAttachmentCellView>("UIAttachmentCellView");
    panels.AddComponent<InboxCustomFlowBehaviour>("InboxCustomFlowBehaviour");
}

// Both screens go into the same scene but on different layers, the flow itself on kReview and the
// inbox on kInbox.
void AddCustomFlow(engine::Object& scene) {
    AddScreen<CustomFlowBehaviour>(scene, "CustomFlow", layers::kReview);
    AddScreen<InboxCustomFlowBehaviour>(scene, "CustomFlowInbox", layers::kInbox);
}

}  // namespace ostrel
