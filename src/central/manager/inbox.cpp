#include "central/manager/inbox.h"

#include <algorithm>

#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "engine/core/log.h"
#include "engine/core/text/culture.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

const SendToStoreInfo& FormOf(const InboxContents::Entry& entry) {
    static const SendToStoreInfo none;
    const auto form = entry.Save->GetSTSInfo();
    return form ? *form : none;
}

std::string Searchable(const std::string& text) {
    return engine::Trim(engine::ToLower(text));
}

// Negative: none of the words is there.
int ScoreOf(const SendToStoreInfo& form, const std::vector<std::string>& words) {
    const std::string name = Searchable(form.user_Name), club = Searchable(form.clubName);
    int score = 0;
    bool isFound = false;
    for (const std::string& word : words) {
        isFound |= engine::Contains(name, word) || engine::Contains(club, word);
        score += word == name ? 3 : engine::Culture::Current().StartsWith(name, word) ? 2 : word == club ? 1 : 0;
    }
    return isFound ? score : -1;
}

std::shared_ptr<SavedataTeam> InboxTeam() {
    return GameplayManager::Self()->CurrentSavedata().GetTeamByID(GameplayManager::InboxTeamID);
}

bool IsTeamInInbox(const ICloudSave& save, const char* action) {
    if (save.GetCloudSaveType() != Enums::CloudSaveType::TEAM) return false;
    engine::LogError(engine::Format("A team cannot be {0} from the inbox", action));
    return true;
}

}  // namespace

// --- the listing

InboxContents InboxContents::GetFiltered(InboxStatus status) const {
    InboxContents filtered = *this;
    std::erase_if(filtered.m_entries, [status](const Entry& entry) { return entry.Status != status; });
    return filtered;
}

InboxContents& InboxContents::SortByDate(bool ascending) {
    std::ranges::stable_sort(m_entries, [ascending](const Entry& a, const Entry& b) {
        const int order = engine::Culture::Current().Compare(FormOf(a).sendDate, FormOf(b).sendDate);
        return ascending ? order < 0 : order > 0;
    });
    return *this;
}

std::vector<InboxContents::Entry> InboxContents::GetByName(const std::string& nameFilter) const {
    std::vector<std::string> words = engine::Split(Searchable(nameFilter), " ");
    std::erase(words, "");
    std::vector<Entry> found = m_entries;
    if (!nameFilter.empty())
        std::erase_if(found, [&](const Entry& entry) { return ScoreOf(FormOf(entry), words) < 0; });
    std::ranges::stable_sort(found, [&](const Entry& first, const Entry& second) {
        const SendToStoreInfo &a = FormOf(first), &b = FormOf(second);
        if (const int lead = ScoreOf(a, words) - ScoreOf(b, words)) return lead > 0;
        if (const int order = engine::CompareIgnoringCase(a.user_Name, b.user_Name)) return order < 0;
        return engine::CompareIgnoringCase(a.clubName, b.clubName) < 0;
    });
    return found;
}

std::vector<InboxContents::Entry> InboxContents::GetBySender(const std::string& search) const {
    const std::string whole = Searchable(search);
    std::vector<std::string> words = engine::Split(whole, " ");
    words.resize(2);
    std::vector<Entry> found = m_entries;
    std::erase_if(found, [&](const Entry& entry) {
        const std::string name = engine::ToLower(FormOf(entry).user_Name);
        const std::string surname = engine::ToLower(FormOf(entry).user_Surname);
        return !(engine::Contains(name, words[0]) && engine::Contains(surname, words[1])) &&
               !engine::Contains(name, whole) && !engine::Contains(surname, whole);
    });
    return found;
}

int InboxContents::Count(InboxStatus status) const {
    return static_cast<int>(std::ranges::count(m_entries, status, &Entry::Status));
}

InboxContents GetInboxContents() {
    InboxContents contents;
    const auto inbox = GameplayManager::Self() ? InboxTeam() : nullptr;
    if (!inbox) return contents;
    const auto addAccepted = [&](auto savesOf) {
        for (const auto& team : GameplayManager::Self()->CurrentSavedata().GetAllTeams())
            for (const auto& save : savesOf(*team))
                if (team != inbox && save->IsFromInbox() && !save->IsRevision() &&
                    save->WFStatus != WorkflowStatus::DELETED)
                    contents.AddEntry({save, InboxStatus::Accepted, team});
    };
    for (const auto& kit : inbox->Kits) {
        if (kit->WFStatus == WorkflowStatus::INBOX) contents.AddEntry({kit, InboxStatus::Pending, {}});
        if (kit->WFStatus == WorkflowStatus::INBOX_REFUSED) contents.AddEntry({kit, InboxStatus::Refused, {}});
    }
    addAccepted([](const SavedataTeam& team) { return team.Kits; });
    for (const auto& bundle : inbox->GetCustomBundles()) {
        const bool isPending = bundle->WFStatus == WorkflowStatus::INBOX;
        if (!isPending && bundle->WFStatus != WorkflowStatus::INBOX_REFUSED)
            engine::LogError("INVALID STATUS IN INBOX SETUP");
        contents.AddEntry({bundle, isPending ? InboxStatus::Pending : InboxStatus::Refused, {}});
    }
    addAccepted([](const SavedataTeam& team) { return team.GetCustomBundles(); });
    return contents;
}

// --- answers

bool AcceptSaveFromInbox(std::shared_ptr<ICloudSave> save, const std::shared_ptr<SavedataTeam>& newOwner) {
    GameplayManager& manager = *GameplayManager::Self();
    const auto inbox = InboxTeam();
    if (!inbox || IsTeamInInbox(*save, "accepted")) return false;
    if (auto& teams = manager.CurrentSavedata().GetAllTeams(); std::ranges::count(teams, newOwner) == 0) {
        teams.push_back(newOwner);
        StoreEdit(newOwner);
    }
    bool isStored = false;
    if (const auto kit = std::dynamic_pointer_cast<SavedataKit>(save)) {
        if (!manager.MoveSaveToTeam(kit, inbox, newOwner)) return false;
        kit->SetFromInbox(true);
        isStored = StoreEdit(kit);
    } else if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(save)) {
        if (!manager.MoveSaveToTeam(bundle, inbox, newOwner)) return false;
        bundle->SetFromInbox(true);
        isStored = StoreEdit(bundle);
    } else {
        return false;
    }
    if (auto* workflow = IWorkflow::Find())
        workflow->ChangeWorkflowStatus(save, WorkflowStatus::DEFAULT, {}, {}, "ACCEPTED_FROM_INBOX", false, false);
    return isStored;
}

void RefuseSaveFromInbox(const std::shared_ptr<ICloudSave>& save) {
    if (IsTeamInInbox(*save, "refused")) return;
    if (auto* workflow = IWorkflow::Find())
        workflow->ChangeWorkflowStatus(save, WorkflowStatus::INBOX_REFUSED, {}, {}, {}, false, false);
}

void SaveAcceptedFromInboxFromOther(const std::shared_ptr<ICloudSave>& save) {
    engine::Log("<color=orange> SAVE ACCEPTED FROM ANOTHER DEVICE </color>");
    if (IsTeamInInbox(*save, "removed")) return;
    ISaveDataAdapter& layout = *GameplayManager::Self()->CurrentActiveSavedataAdapter;
    const auto inbox = InboxTeam();
    if (const auto kit = inbox ? inbox->GetKitByID(save->GetID()) : nullptr) {
        inbox->RemoveKit(kit);
        layout.DeleteKitData(kit, inbox, {});
    } else if (const auto bundle = inbox ? inbox->GetCustomBundleByID(save->GetID()) : nullptr) {
        inbox->RemoveCustomBundle(bundle);
        layout.DeleteCustomBundleData(bundle, inbox, {});
    } else {
        return engine::LogError("REMOVE FAILED");
    }
    engine::Log("REMOVED FROM INBOX!");
}

}  // namespace ostrel
