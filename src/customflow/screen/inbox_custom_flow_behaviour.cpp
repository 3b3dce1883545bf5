#include "customflow/screen/inbox_custom_flow_behaviour.h"

#include "accounts/users/ostrel_user_manager.h"
#include "accounts/users/user_menu_behaviour.h"
#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/services.h"
#include "customflow/screen/bundle_exports.h"
#include "foundation/text_catalog.h"
#include "review/inbox/inbox_options.h"
#include "review/link_to_tessaly.h"
#include "review/messages/message_thread.h"
#include "review/review_entry.h"
#include "review/save_looks.h"

namespace ostrel {
namespace {

void NameEntry(InboxEntry& entry, const std::string& code, const std::string& name) {
    entry.title = code.empty() ? name : code + " - " + name;
    entry.alsoFoundBy.push_back(code);
}

std::vector<InboxEntry> ListBundles(const InboxOptionsSO::Statuses& visible) {
    const OstrelSavedata& saves = GameplayManager::Self()->CurrentSavedata();
    std::vector<InboxEntry> entries;
    for (const auto& team : saves.GetAllTeams())
        for (const auto& bundle : team->GetCustomBundles()) {
            if (std::ranges::count(visible, bundle->WFStatus) == 0) continue;
            InboxEntry& entry = entries.emplace_back(InboxEntry::Of(bundle, *team));
            NameEntry(entry, bundle->GetSaveCodeToShow(), bundle->Name);
            entry.alsoFoundBy.push_back(bundle->duplicationOriginalSaveCode);
            entry.canBeOpened = IsFullyCompatible(*bundle);
            entry.isIncompatible = !entry.canBeOpened;
        }
    for (const auto& preview : saves.GetAllBundlePreviews())
        if (std::ranges::count(visible, preview->WfStatus) > 0)
            NameEntry(entries.emplace_back(InboxEntry::Of(preview)), preview->GetSaveCodeToShow(),
                      preview->SaveDataName);
    return entries;
}

}  // namespace

void InboxCustomFlowBehaviour::OnWake() {
    inbox->onBack.Add(this, &InboxCustomFlowBehaviour::CloseInbox);
    inbox->onSelectionChanged.Add(this, &InboxCustomFlowBehaviour::EnableActions);
    inbox->openButton = openInboxButton;
    openInboxButton->onClick.Add(this, [this] {
        if (!RefuseIfVersionTooOld()) OpenCustomFlowOnCustomBundle(SelectedBundle());
    });
    pdfButton->onClick.Add(this, [this] { OfferBrochure(WhileOpen(), SelectedBundle()); });
    vecButton->onClick.Add(this, [this] { DownloadVectorFiles(WhileOpen(), SelectedBundle()); });
    openInTessaly->onClick.Add(this, [this] { LinkToTessaly::Open(SelectedBundle().get()); });
}

void InboxCustomFlowBehaviour::Open() {
    ScreenBase::Open();
    if (!IsAlive()) return;
    inbox->CleanSelectedInbox();
    CompileInboxesList(true);
}

void InboxCustomFlowBehaviour::CloseInbox() {
    if (!IsOpen()) return;
    if (auto* user = UserMenuBehaviour::Self()) user->SetNotificationBadges();
    Close([this] { inbox->Compile({}, true); });  // it lets go of the saves
}

void InboxCustomFlowBehaviour::CloseWithUserPanel() {
    CloseInbox();
    if (auto* user = UserMenuBehaviour::Self()) user->CloseUserPanel();
}

void InboxCustomFlowBehaviour::CompileInboxesList(bool resetFilters) {
    if (!IsOpen()) return;
    const OstrelUserData::UserType user = OstrelUserManager::Self()->GetOwnUserType();
    const InboxOptionsSO& options = InboxOptionsSO::CustomFlow();
    inbox->Compile({.title = TextOf("WF_CUSTOMFLOW"),
                    .saveCaption = TextOf("CUSTOM_FLOW_BUNDLE"),
                    .statusCaption = TextOf("INBOX_CS_STATUS"),
                    .noteCaption = {},
                    .entries = ListBundles(options.GetVisibleWorkFlowStatuses(user)),
                    .filterStatuses = options.GetWorkflowDropdownFilterStatuses(user, true),
                    .completedStatuses = {WorkflowStatus::CUSTOM_APPROVED, WorkflowStatus::IN_PRODUCTION},
                    .hasShopFilter = user == OstrelUserData::UserType::Custom,
                    .statusSwitchesCompletedOn = true},
                   resetFilters);
}

void InboxCustomFlowBehaviour::DeleteAllLocalFiles() {
    GameplayManager::Self()->DeleteAllLocalSavedata(engine::Guard(this, [this] {
        if (auto* cloud = ISynchronisation::Find()) cloud->SyncUserSavedata();
        CompileInboxesList(true);
    }));
}

InboxCustomFlowBehaviour::Bundle InboxCustomFlowBehaviour::SelectedBundle() const {
    return std::static_pointer_cast<SavedataCustomBundle>(inbox->Selected()->save);
}

void InboxCustomFlowBehaviour::EnableActions() {
    const InboxEntry* selected = inbox->Selected();
    openInboxButton->SetInteractable(selected && selected->canBeOpened);
    for (const auto& button : {pdfButton, vecButton, openInTessaly}) button->SetInteractable(selected != nullptr);
}

std::vector<InboxCustomFlowBehaviour::Bundle> InboxCustomFlowBehaviour::GetCFNotifications() {
    const auto counted =
        InboxOptionsSO::CustomFlow().GetInboxStatusToShowNotify(OstrelUserManager::Self()->GetOwnUserType());
    std::vector<Bundle> bundles = GameplayManager::Self()->CurrentSavedata().GetAllCustomBundles();
    std::erase_if(bundles, [&](const Bundle& bundle) {
        return std::ranges::count(counted, bundle->WFStatus) == 0 || UnreadMessagesOf(*bundle) == 0;
    });
    return bundles;
}

int InboxCustomFlowBehaviour::GetNotifications() {
    int count = 0;
    for (const Bundle& bundle : GetCFNotifications()) count += UnreadMessagesOf(*bundle);
    return count;
}

}  // namespace ostrel
