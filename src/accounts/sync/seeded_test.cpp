// Several people at work on the same saves, over a bad line: at rest all devices agree, and every edit is somewhere a
// user can find it. SYNC_SEEDS=1000 runs more, SYNC_SEED=7 that one, with its story.
#include <gmock/gmock.h>

#include <cstdlib>

#include "accounts/sync/test_devices.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using Names = std::set<std::string>;

// Every edit and every message adds a word to its kit, so that each word that is missing at the end was lost.
class Story {
public:
    Story(uint64_t seed, bool refusesStaleCommits, bool isTold)
        : m_random(seed), m_isTold(isTold), m_world(refusesStaleCommits) {
        engine::Random::Shared().Seed(seed);
        const int shops = m_random.Between(2, 3);
        for (int i = 0; i <= shops; ++i) {
            m_devices.push_back(std::make_unique<Device>(m_world, i < shops ? "anna.shop" : "lara.lab"));
            Device& device = *m_devices.back();
            device.Do([&] { device.manager->promptBackupDuringSyncConflict = true; });
            device.network = [this, &device](const engine::HttpRequest& request) {
                return OverBadLine(device, request);
            };
            Spoil(device);
        }
    }

    void Run() {
        const int steps = m_random.Between(40, 100);
        for (int i = 0; i < steps; ++i) {
            Device& device = *m_devices[size_t(m_random.Between(0, int(m_devices.size()) - 1))];
            device.Do([&] { Act(device); });
            const int frames = m_random.Between(0, 12);
            for (int frame = 0; frame < frames; ++frame)
                for (const auto& each : m_devices) each->Step(0.1);
            m_world.Wait(frames * 0.1);
        }
        m_isLineGood = true;
        Settle();
        Check();
    }

private:
    void Tell(const Device& device, const std::string& text) {
        if (!m_isTold) return;
        const auto number = std::ranges::find_if(m_devices, [&](const auto& each) { return each.get() == &device; });
        std::printf("%d: %s\n", int(number - m_devices.begin()), text.c_str());
    }

    // Answers come late and in another order.
    void Spoil(Device& device) {
        device.machine->http.SetDelay(
            [this](const engine::HttpRequest&) { return m_isLineGood ? 1 : m_random.Between(1, 10); });
    }

    engine::HttpReply OverBadLine(const Device& device, const engine::HttpRequest& request) {
        const int chance = m_isLineGood ? 100 : m_random.Between(0, 99);
        if (chance < 4) return engine::HttpReply::Failure("lost");
        if (chance < 7) return engine::HttpReply::Answer(500);
        engine::HttpReply reply = m_world.Answer(request);
        if (reply.status == 200) Note(device, request, reply);
        if (chance < 12) return engine::HttpReply::Failure("answer lost");
        return reply;
    }

    // Which words each copy holds: whoever keeps one copy gives up those of the other. And the one loss that no device
    // can prevent: of what is committed between an upload's last question and its own commit.
    void Note(const Device& device, const engine::HttpRequest& request, const engine::HttpReply& reply) {
        const auto* bytes = std::get_if<engine::HttpBytes>(&request.body);
        if (!bytes) return;
        const std::string& body = bytes->bytes;
        if (request.address.ends_with("/PutSave")) {
            const std::string fingerprint = Between(body, "\"FingerPrint\":\"", "\"");
            m_words[fingerprint] = Words(body);
            m_uploads[Between(reply.body, "\"TransactionToken\":\"", "\"")] = {
                &device, Between(body, "\"SaveID\":\"", "\""), fingerprint};
        } else if (request.address.ends_with("/RetrieveSave")) {
            for (auto& [token, upload] : m_uploads)
                if (upload.device == &device && engine::Contains(body, upload.saveID))
                    upload.commitsSeen = m_commits[upload.saveID].size();
        } else if (const auto ended = m_uploads.extract(engine::FileName(request.address))) {
            const Upload& upload = ended.mapped();
            std::vector<std::string>& commits = m_commits[upload.saveID];
            for (size_t i = upload.commitsSeen.value_or(commits.size()); i < commits.size(); ++i) {
                Tell(device, "overwrites a commit that it could not see, of " + upload.saveID);
                GiveUp(m_words[commits[i]], m_words[upload.fingerprint]);
            }
            commits.push_back(upload.fingerprint);
        }
    }
    void GiveUp(const Names& words, const Names& kept = {}) {
        std::ranges::set_difference(words, kept, std::inserter(m_givenUp, m_givenUp.end()));
    }
    static std::string Between(const std::string& text, const std::string& begin, const std::string& end) {
        const size_t at = text.find(begin);
        if (at == std::string::npos) return {};
        return text.substr(at + begin.size(), text.find(end, at + begin.size()) - at - begin.size());
    }
    static Names Words(const std::string& text) {
        Names words;
        for (size_t at = text.find('#'); at != std::string::npos; at = text.find('#', at + 1))
            words.insert(text.substr(at, text.find_first_not_of("0123456789", at + 1) - at));
        return words;
    }
    static Names Words(const std::shared_ptr<ICloudSave>& save) { return save ? Words(StoredText(save)) : Names(); }
    static bool IsLaboratory(const Device& device) { return device.user == "lara.lab"; }

    static std::vector<Device::Kit> LivingKits(Device& device) {
        std::vector<Device::Kit> kits;
        for (const auto& team : device.manager->CurrentSavedata().GetAllTeams())
            for (const auto& kit : team->Kits)
                if (team->WFStatus != WorkflowStatus::DELETED && kit->WFStatus != WorkflowStatus::DELETED)
                    kits.push_back(kit);
        return kits;
    }
    Device::Kit AnyKit(Device& device) {
        const std::vector<Device::Kit> kits = LivingKits(device);
        return kits.empty() ? nullptr : kits[size_t(m_random.Between(0, int(kits.size()) - 1))];
    }
    Device::Team AnyTeam(Device& device) {
        std::vector<Device::Team> teams;
        for (const auto& team : device.manager->CurrentSavedata().GetAllTeams())
            if (team->ID != GameplayManager::InboxTeamID && team->WFStatus != WorkflowStatus::DELETED)
                teams.push_back(team);
        if (teams.empty() || (teams.size() < 3 && m_random.Between(0, 3) == 0))
            return device.AddTeam("team" + std::to_string(++m_teams));
        return teams[size_t(m_random.Between(0, int(teams.size()) - 1))];
    }

    void Act(Device& device) {
        const Device::Kit kit = AnyKit(device);
        const int chance = m_random.Between(0, 99);
        if (device.screens->conflict && chance < 60) {
            Decide(device);
        } else if (IsLaboratory(device) ? chance < 64 : kit && chance >= 12 && chance < 26) {
            if (kit && !device.screens->conflict) Review(device, kit);
        } else if (!IsLaboratory(device) && (!kit || chance < 12)) {
            const std::string word = NewWord();
            const Device::Kit made = device.AddKit(AnyTeam(device), word);
            Tell(device, "makes " + made->ID + " " + word);
        } else if (chance < 50) {
            if (device.screens->conflict) return;  // the question covers the screen
            device.Edit(kit, kit->kitInfo + " " + NewWord());
            Tell(device, "edits " + kit->ID + " " + kit->kitInfo);
        } else if (chance < 54) {
            if (device.screens->conflict) return;
            GiveUp(Words(kit));
            device.Delete(kit);
            Tell(device, "deletes " + kit->ID);
        } else if (chance == 54) {
            if (device.screens->conflict) return;
            const Device::Team team = device.manager->CurrentSavedata().GetTeamByKitID(kit->ID);
            for (const auto& each : team->Kits) GiveUp(Words(each));
            GiveUp(Words(team));
            device.Delete(team);
            Tell(device, "deletes " + team->Name);
        } else if (chance == 55) {
            if (device.screens->conflict) return;
            const Device::Team team = AnyTeam(device);
            team->Name += " " + NewWord();
            EXPECT_TRUE(device.manager->UpdateTeamSavedata(team, true, Device::Status::EditedLocally, false));
            Tell(device, "renames " + team->ID + " " + team->Name);
        } else if (chance < 58) {
            EXPECT_TRUE(device.manager->DuplicateSaveForBackup(kit));
            Tell(device, "duplicates " + kit->ID);
        } else if (chance < 64) {
            if (device.screens->conflict) return;
            const Device::Team team = AnyTeam(device);
            device.Move(kit, team);
            Tell(device, "moves " + kit->ID + " to " + team->Name);
        } else if (chance < 66) {
            Tell(device, "signs out and in");
            device.SignOut();
            device.SignIn();
        } else if (chance < 69) {
            Tell(device, "starts again");
            device.KillProgram();
            device.StartProgram();
            Spoil(device);
        } else if (chance < 72) {
            device.screens->edited = kit && device.screens->edited.empty() ? kit->ID : "";
        } else {
            device.sync->SyncUserSavedata();
        }
    }

    // One of the moves that the workflow allows this user; a move to the present status is a message.
    void Review(Device& device, const Device::Kit& kit) {
        using enum WorkflowStatus;
        const WorkflowStatus targets[] = {REVIEW, WAITING_REVIEW, LAB_APPROVED, NEED_INFO, DEFAULT, kit->WFStatus};
        const std::string word = NewWord();
        while (!device.ChangeStatus(kit, targets[m_random.Between(0, int(std::size(targets)) - 1)], word)) {
        }
        Tell(device, "takes " + kit->ID + " to " + engine::MemberName(kit->WFStatus) + " " + word);
    }

    void Decide(Device& device) {
        const CloudSyncConflict conflict = *std::exchange(device.screens->conflict, std::nullopt);
        const std::string& id = conflict.localModification.id;
        const std::shared_ptr<ICloudSave> local = device.manager->CurrentSavedata().GetSaveByID(id);
        const Names here = Words(local), there = m_words[conflict.cloudFingerprint];
        // Only shops are offered a backup, and of no team.
        const bool isBackedUp =
            device.FindKit(id) && device.FindKit(id)->WFStatus != WorkflowStatus::DELETED && !IsLaboratory(device);
        if (m_random.Between(0, 1)) {
            Tell(device, "keeps the cloud's copy of " + id + (isBackedUp ? ", with a backup" : ""));
            if (!isBackedUp) GiveUp(here, there);
            return device.screens->keepRemote(isBackedUp);
        }
        Tell(device, "keeps its own copy of " + id);
        GiveUp(there, here);
        device.screens->keepLocal();
    }

    std::string NewWord() { return "#" + std::to_string(++m_wordCount); }

    void Settle() {
        // Some decisions are left to a later pass.
        for (int round = 0, quiet = 0; round < 40; ++round) {
            bool isDone = true;
            for (const auto& device : m_devices) {
                device->screens->edited.clear();
                device->sync->ResetAllSyncFailedCounters();
                TakeRequests(*device);
                device->Synchronise();
                isDone &= TakeRequests(*device) == std::vector<std::string>{"RetrieveTOC"};
                if (device->screens->conflict) {
                    device->Do([&] { Decide(*device); });
                    isDone = false;
                }
            }
            quiet = isDone ? quiet + 1 : 0;
            if (quiet > 2) return;
            m_world.Wait(60);
        }
        ADD_FAILURE() << "never comes to rest";
    }

    void Check() {
        const Names saves = m_devices[0]->Saves();
        for (const auto& device : m_devices) {
            const Names own = device->Saves();
            if (IsLaboratory(*device))
                EXPECT_THAT(own, testing::IsSubsetOf(saves));
            else
                EXPECT_EQ(own, saves);
        }
        for (const std::string& save : saves) EXPECT_FALSE(save.ends_with("WITHOUT PICTURE")) << save;
        Names found = m_givenUp;
        for (const Device::Kit& kit : LivingKits(*m_devices[0])) found.merge(Words(kit));
        for (const auto& team : m_devices[0]->manager->CurrentSavedata().GetAllTeams())
            if (team->WFStatus != WorkflowStatus::DELETED) found.merge(Words(team));
        for (int i = 1; i <= m_wordCount; ++i)
            EXPECT_TRUE(found.contains("#" + std::to_string(i))) << "#" << i << " is lost";
    }

    struct Upload {
        const Device* device = nullptr;
        std::string saveID, fingerprint;
        std::optional<size_t> commitsSeen;  // at its last question; none: it has not asked since it began
    };

    engine::Random m_random;
    bool m_isTold;
    bool m_isLineGood = false;
    SyncWorld m_world;
    std::vector<std::unique_ptr<Device>> m_devices;
    std::map<std::string, Names> m_words;                       // by fingerprint
    std::map<std::string, Upload> m_uploads;                    // by transaction, until its commit
    std::map<std::string, std::vector<std::string>> m_commits;  // fingerprints by save
    Names m_givenUp;
    int m_wordCount = 0, m_teams = 0;
};

int Setting(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

void RunStories(bool refusesStaleCommits) {
    const int only = Setting("SYNC_SEED", 0), count = Setting("SYNC_SEEDS", 300);
    int runs = 0;
    for (int seed = only ? only : 1; seed <= (only ? only : count); ++seed, ++runs) {
        SCOPED_TRACE("seed " + std::to_string(seed) + " (SYNC_SEED=" + std::to_string(seed) + " tells its story)");
        Story(uint64_t(seed), refusesStaleCommits, only != 0).Run();
        if (testing::Test::HasFailure()) break;
    }
    std::printf("synchronisation: %d of %d seeded runs without a loss\n", runs, only ? 1 : count);
}

TEST(SynchronisationSeeds, NoEditIsLost) {
    RunStories(true);
}

TEST(SynchronisationSeeds, WhereTheLastCommitWinsOnlyOneThatNobodyCouldSeeIsLost) {
    RunStories(false);
}

}  // namespace
}  // namespace ostrel
