#include "clubshop/screen/club_shop_panels.h"

#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/club_shop_ui.h"
#include "clubshop/screen/inbox/inbox_club_shop_behaviour.h"
#include "clubshop/screen/overlays/cs_ui_modal_panel.h"
#include "clubshop/screen/overlays/cs_workflow_selection_panel_behaviour.h"
#include "clubshop/screen/overlays/store_recipient_selection_panel_behaviour.h"
#include "clubshop/screen/publishing/club_shop_publication_manager.h"
#include "clubshop/screen/publishing/publishing_panel_behaviour.h"
#include "engine/ui/panels/panels.h"
#include "foundation/screens/layers.h"

namespace ostrel {

void RegisterClubShopPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<ClubShopUI>("ClubShopUI");
    panels.AddComponent<ProductPictures>("ProductPictures");
    panels.AddComponent<ProductPrice>("ProductPrice");
    panels.AddComponent<CSUISummaryPanel>("CSUISummaryPanel");
    panels.AddComponent<CSSummaryProductsContainer>("CSSummaryProductsContainer");
    panels.AddComponent<CSSummaryProduct>("CSSummaryProduct");
    panels.AddComponent<CSUIDetailsPanel>("CSUIDetailsPanel");
    panels.AddComponent<PatchSample>("PatchSample");
    panels.AddComponent<CSPatchInfoUI>("CSPatchInfoUI");
    panels.AddComponent<CSProductInfoUI>("CSProductInfoUI");
    panels.AddComponent<CSUIMessagesPanel>("CSUIMessagesPanel");
    panels.AddComponent<CSWorkflowSelectionPanelBehaviour>("CSWorkflowSelectionPanelBehaviour");
    panels.AddComponent<StoreRecipientSelectionPanelBehaviour>("StoreRecipientSelectionPanelBehaviour");
    panels.AddComponent<CSStoreRecipientButton>("CSStoreRecipientButton");
    panels.AddComponent<CSUIModalPanel>("CSUIModalPanel");
    panels.AddComponent<CSUIIncompatibleProduct>("CSUIIncompatibleProduct");
    panels.AddComponent<PublishingPanelBehaviour>("PublishingPanelBehaviour");
    panels.AddComponent<CSRegisteredClubButton>("CSRegisteredClubButton");
    panels.AddComponent<FinalPriceInput>("FinalPriceInput");
    panels.AddComponent<FinalPriceControls>("FinalPriceControls");
    panels.AddComponent<CSFinalSummaryBundle>("CSFinalSummaryBundle");
    panels.AddComponent<CSKitBundleProduct>("CSKitBundleProduct");
    panels.AddComponent<CSFinalSummaryProduct>("CSFinalSummaryProduct");
    panels.AddComponent<InboxClubShopBehaviour>("InboxClubShopBehaviour");
}

void AddClubShop(engine::Object& scene) {
    scene.AddChild("Club shop")->Add<ClubShopManager>();
    scene.AddChild("Publication")->Add<ClubShopPublicationManager>();
    AddScreen<InboxClubShopBehaviour>(scene, "ClubShopInbox", layers::kInbox);
    AddScreen<ClubShopUI>(scene, "ClubShop", layers::kReview);
    AddScreen<PublishingPanelBehaviour>(scene, "ClubShopPublishing", layers::kReview + 1);
    AddScreen<CSWorkflowSelectionPanelBehaviour>(scene, "ClubShopWorkflows", layers::kReview + 1);
    AddScreen<StoreRecipientSelectionPanelBehaviour>(scene, "ClubShopRecipients", layers::kReview + 1);
    AddScreen<CSUIModalPanel>(scene, "ClubShopIncompatibles", layers::kReview + 1);
}

}  // namespace ostrel
