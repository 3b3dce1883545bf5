#include "store/store_panels.h"

#include "engine/ui/panels/panels.h"
#include "store/inbox/inbox_behaviour.h"
#include "store/send/send_to_store_behaviour.h"

namespace ostrel {

void RegisterStorePanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<ClubColor>("ClubColor");
    panels.AddComponent<AreaSelector>("AreaSelector");
    panels.AddComponent<StoreSelector>("StoreSelector");
    panels.AddComponent<StoreLocator>("StoreLocator");
    panels.AddComponent<STSProducts>("STSProducts");
    panels.AddComponent<STSColorsSelector>("STSColorsSelector");
    panels.AddComponent<ContactForm>("ContactForm");
    panels.AddComponent<SendToStoreBehaviour>("SendToStoreBehaviour");
    panels.AddComponent<InboxSubmission>("InboxSubmission");
    panels.AddComponent<InboxTeamButtonBehaviour>("InboxTeamButtonBehaviour");
    panels.AddComponent<InboxBehaviour>("InboxBehaviour");
}

void AddStoreScreens(engine::Object& scene) {
    AddScreen<SendToStoreBehaviour>(scene, "StoreRequest", layers::kReview);
    AddScreen<InboxBehaviour>(scene, "StoreInbox", layers::kInbox);
}

}  // namespace ostrel
