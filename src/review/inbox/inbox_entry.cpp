#include "review/inbox/inbox_entry.h"

#include <algorithm>

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "review/messages/message_thread.h"
#include "review/save_looks.h"
#include "savedata/savedata_team.h"

namespace ostrel {
namespace {

void SetShop(InboxEntry& entry, const std::string& shopID, const std::string& ownerID) {
    const auto* accounts = OstrelUserManager::Self();
    entry.shopID = shopID;
    if (accounts) entry.shop = accounts->GetShopNameByShopID(shopID);
    if (entry.shop.empty()) entry.shop = ownerID;
}

void SetRevision(InboxEntry& entry, const std::shared_ptr<RevisionData>& revision) {
    if (!revision || revision->RevisionNumber < 1) return;
    entry.revisionNumber = revision->RevisionNumber;
    entry.alsoFoundBy.push_back(revision->ParentCodeFormatted + "-" + engine::ToText(revision->RevisionNumber));
}

bool IsFoundBy(const InboxEntry& entry, const std::string& search) {
    const auto holds = [&](const std::string& text) { return engine::ContainsIgnoringCase(text, search); };
    return search.empty() || holds(entry.shop) || holds(entry.team) || holds(entry.title) ||
           std::ranges::any_of(entry.alsoFoundBy, holds);
}

}  // namespace

InboxEntry InboxEntry::Of(std::shared_ptr<SavedataBase> save, const SavedataTeam& team) {
    InboxEntry entry;
    entry.saveID = save->ID;
    entry.date = save->GetLatestWFStatusChangeDate();
    entry.status = save->WFStatus;
    entry.team = team.GetName(true);
    SetShop(entry, save->OwnerID, save->OwnerID);
    SetRevision(entry, RevisionDataOf(*save));
    entry.save = std::move(save);
    return entry;
}

InboxEntry InboxEntry::Of(std::shared_ptr<PreviewSaveData> preview) {
    InboxEntry entry;
    entry.saveID = preview->SaveID;
    entry.date = preview->GetLatestWFStatusChangeDate();
    entry.status = preview->WfStatus;
    entry.team = preview->GetTeamName();
    SetShop(entry, preview->ShopID, preview->OwnerID);
    SetRevision(entry, preview->RevisionData);
    entry.preview = std::move(preview);
    return entry;
}

int InboxEntry::UnreadMessages() const {
    return save && canBeOpened ? UnreadMessagesOf(*save) : 0;
}

std::vector<const InboxEntry*> FilterInbox(const std::vector<InboxEntry>& entries, const InboxFilter& filter,
                                           const std::vector<WorkflowStatus>& completed, bool isOldestFirst) {
    const std::string search = engine::Trim(filter.search);
    const auto hasStatus = [&](const InboxEntry& entry) {
        if (filter.status) return entry.status == *filter.status;
        return !filter.hidesCompleted || std::ranges::count(completed, entry.status) == 0 || entry.UnreadMessages() > 0;
    };
    std::vector<const InboxEntry*> passed;
    for (const InboxEntry& entry : entries)
        if (hasStatus(entry) && (filter.shopID.empty() || entry.shopID == filter.shopID) && IsFoundBy(entry, search))
            passed.push_back(&entry);
    std::ranges::stable_sort(passed, [&](const InboxEntry* a, const InboxEntry* b) {
        return isOldestFirst ? a->date < b->date : b->date < a->date;
    });
    return passed;
}

}  // namespace ostrel
