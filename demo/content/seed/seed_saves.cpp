#include "demo/content/seed/seed_saves.h"

#include "central/storage/old_saves/save_data_adapter_legacy.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "clubshop/rules/kit_patches.h"
#include "clubshop/rules/publishing/publish_payload.h"
#include "demo/content/seed/draft.h"
#include "demo/content/seed/sample_logos.h"
#include "demo/content/work.h"
#include "demo/server/codes.h"
#include "demo/server/seed.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/random.h"
#include "engine/core/text/numbers.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "savedata/services.h"

namespace ostrel::content {
namespace {

class SeedWriter : public ISaveFolders {
public:
    explicit SeedWriter(const PackOptions& options) : m_stock(options), m_root(options.output / "seed") {
        m_world.GetClock().utcNow = [] {
            return std::chrono::sys_days(std::chrono::year(2026) / 12 / 6) + std::chrono::hours(10);
        };
        for (const SeedTeam& team : SeedTeams())
            if (std::string_view(team.letter) != "X") AddTeam(team);
        for (const SeedRow& row : ReadRows(options.sources.content / "seed/saves.csv")) Add(row);
        AddOldSaveFile();
        WriteText(m_root / "bookings.json", engine::json::Write(m_booked));
        WriteText(m_root / "publications.json", engine::json::Write(m_published));
    }

    OstrelSavedata& CurrentSavedata() override { return m_store; }
    File ReadFile(const ICloudSave& save, const std::string& fileName) override {
        const std::string path = m_layout->GetImagePath(save.GetID(), m_team->ID, save.GetCloudSaveType(), fileName);
        return {path, engine::ReadFileOrEmpty(path)};
    }
    bool FileExists(const ICloudSave& save, const std::string& fileName) override {
        return !ReadFile(save, fileName).bytes.empty();
    }
    void DeleteFile(const ICloudSave&, const std::string&) override {}

private:
    void Open(const SeedTeam& team) {
        m_layout = std::make_unique<SaveDataAdapter_ClubShop>((m_root / team.shop).string());
        m_team = std::make_shared<SavedataTeam>(team.id);
    }

    void AddTeam(const SeedTeam& seed) {
        Open(seed);
        m_team->Name = seed.name;
        m_team->WFStatus = seed.status;
        SeedFiles files;
        if (seed.logo) m_team->Logo = files.Add(m_stock.GetLogo(seed.logo).picture);
        Stamp(*m_team, seed, 60);
        Finish(*m_team, files, std::string_view(seed.shop) == "guest");
        Check(m_layout->WriteTeamData(m_team, {}, false, false));
    }

    void Add(const SeedRow& row) {
        const SeedTeam& team = FindTeam(row.team);
        Open(team);
        SeedFiles files;
        std::shared_ptr<SavedataKit> kit;
        std::shared_ptr<SavedataCustomBundle> bundle;
        std::shared_ptr<SavedataBase> save;
        if (row.isKit)
            save = kit = MakeKit(row, m_stock, files);
        else
            save = bundle = MakeBundle(row, m_stock, files);
        engine::Random random{uint64_t(row.code)};
        save->ID = row.code == 8 ? "22222222-2222-4222-8222-222222222222" : engine::NewGuid(random);
        save->WFStatus = row.status;
        Stamp(*save, team, row.Has("days") ? row.Number("days") : row.code % 7);
        const bool isLocal = row.team == "guest";
        if (!isLocal) GiveCode(*save, row);
        AddHistory(*save, row);
        if (kit) TellServices(kit, files);
        if (row.Has("revision")) {
            const SavedataBase& parent = *m_byCode.at(row.Number("revision"));
            auto revision = std::make_shared<RevisionData>(parent, nullptr);
            revision->SetRevisionCreationProcedureSucceded();
            (kit ? kit->RevisionData : bundle->RevisionData) = revision;
        }
        if (row.team == "X") {
            auto form = save->GetSTSInfo();
            *form = {.targetStoreID = team.shop,
                     .user_Name = "Marco",
                     .user_Surname = "Bianchi",
                     .user_Email = "marco.bianchi@example.org",
                     .user_Phone = "+39 0521 111111",
                     .clubName = row.name,
                     .numberOfMembers = "25",
                     .sport = "Calcio",
                     .sendDate = save->ModificationDate,
                     .colorNumber1 = "02",
                     .fallbackColor1HEX = "C8102E"};
        }
        m_byCode[row.code] = save;
        Finish(*save, files, isLocal);
        Check(kit ? m_layout->WriteKitData(kit, m_team, {}, false, false)
                  : m_layout->WriteCustomBundleData(bundle, m_team, {}, false, false));
    }

    // What a device of long ago holds: one file with a team, a kit and a setup, and their pictures loose beside it.
    void AddOldSaveFile() {
        SeedFiles files;
        const auto rowOf = [](const char* name, const char* product) {
            SeedRow row;
            row.name = name;
            row.products = {product};
            return row;
        };
        const auto team = std::make_shared<SavedataTeam>("0d000000-0000-4000-8000-000000000001");
        team->Name = "Vecchia guardia";
        team->Logo = files.Add(m_stock.GetLogo(44).picture);
        team->Kits = {MakeKit(rowOf("Ritiro 2019", "AR-02"), m_stock, files)};
        team->Kits[0]->ID = "0d000000-0000-4000-8000-000000000002";
        const auto design = MakeBundle(rowOf("", "SH101"), m_stock, files)->Customs.at(0);
        const auto setup = engine::json::ReadShared<SavedataSetup_Legacy>(engine::json::Write(*design));
        setup->ID = "0d000000-0000-4000-8000-000000000003";
        setup->Info = "Maglia 2019";
        setup->SetupScreenshotFRONTSHIRT.insert(0, "/storage/emulated/0/files/");
        team->Setups = {setup};
        OstrelSavedata store;
        store.GetAllTeams() = {team};
        SaveDataAdapter_Legacy layout((m_root / "old").string());
        Check(layout.WriteSaveData(store, {}));
        for (const auto& [name, bytes] : files.All()) Check(layout.SaveTeamLogo(team, name, bytes, {}));
    }

    // Whoever sent something to a shop has no account.
    void Stamp(SavedataBase& save, const SeedTeam& team, int daysAgo) {
        const engine::Instant now = engine::ToInstant(m_world.GetClock().UtcNow());
        const auto ago = [&](int days) {
            return engine::ToUtcText(now - engine::Ticks(std::chrono::hours(24 * days)));
        };
        const std::string_view shop = team.shop;
        const bool isGuest = shop == "guest" || std::string_view(team.letter) == "X";
        save.OwnerID = isGuest ? "" : shop;
        save.CreationDate = ago(daysAgo + 5);
        save.ModificationDate = ago(daysAgo);
        save.CreationUser = save.ModificationUser = isGuest          ? "_"
                                                    : shop == "1001" ? "Anna_Rossi"
                                                    : shop == "1002" ? "Liam_Brown"
                                                                     : "Aldo_Greco";
        save.CreationDeviceID = save.ModificationDeviceID = "seed-" + std::string(shop);
        save.ModificationDeviceName = "demo";
    }

    // As the service gives them out.
    static void GiveCode(SavedataBase& save, const SeedRow& row) {
        constexpr const char* prefixes[] = {"", "FO", "CL", "CD", "CI", "FS"};
        save.Code = row.code;
        save.CodePrefix = row.isKit ? prefixes[size_t(row.workflow)] : "CU";
        save.CodeFormatted = save.CodePrefix + engine::ToPadded(row.code, 7);
    }

    // What the services know of a kit: its codes, and what it sells.
    void TellServices(const std::shared_ptr<SavedataKit>& kit, const SeedFiles& files) {
        CSPatchList patches = GroupPatchesAsStored(kit);
        SortPatches(patches);
        for (const auto& patch : patches) {
            const PatchInfoSavedata& record = *patch->PatchInfo();
            const std::string drawing = patch->GetVectorFilename();
            const std::string hash = drawing.empty() ? "" : engine::Sha256Lower(files.All().at(drawing));
            for (const std::string& code :
                 {OrEmpty(record.personalizationCodeJRTU), OrEmpty(record.personalizationCodeSR)})
                if (!code.empty()) m_booked.bookings.push_back({code, hash, kit->CodeFormatted, m_team->ID});
        }
        if (kit->WFStatus != WorkflowStatus::PUBLISHED && kit->WFStatus != WorkflowStatus::VISIBLE_IN_CLUBSHOP) return;
        const auto findPatch = [&](const UniformAreaSaveData& area) {
            const auto id = OrEmpty(area.patchProcessingData->patchID);
            return std::optional(int(std::ranges::find(patches, id, &CSPatchData::GetPatchID) - patches.begin()));
        };
        const PublicationSources sources{std::string(server::addressInSeeds) + "/sync/", findPatch};
        m_published.payload.push_back(KitToPublishKitPayload(*kit, kit->CSTargetClubInfo->club_id, sources));
    }

    // Files, related files and fingerprints, as an upload leaves them.
    void Finish(SavedataBase& save, const SeedFiles& files, bool isLocal) {
        for (const auto& [name, bytes] : files.All()) {
            const std::string path = m_layout->GetImagePath(save.ID, m_team->ID, save.GetCloudSaveType(), name);
            WriteText(path, bytes);
        }
        save.UpdateRelatedFileInfos(false);
        save.Status = Enums::CloudSyncStatus::EditedLocally;
        bool isDone = false;
        m_world.Routines().Start(&m_owner, save.UpdateFingerprint(save.shared_from_this(), [&] { isDone = true; }));
        while (!isDone) m_world.Step(1 / 30.0);
        if (isLocal) return;
        save.Status = Enums::CloudSyncStatus::Synced;
        save.LastSyncFingerprint = save.FingerPrint;
        save.syncVersion = 1;
    }

    static void Check(bool isWritten) {
        if (!isWritten) throw std::runtime_error("a seed save could not be written");
    }

    engine::Application m_application;
    engine::World m_world;
    struct : engine::Referable {
    } m_owner;
    Stock m_stock;
    std::filesystem::path m_root;
    OstrelSavedata m_store;
    std::unique_ptr<SaveDataAdapter_ClubShop> m_layout;
    std::shared_ptr<SavedataTeam> m_team;
    std::map<int, std::shared_ptr<SavedataBase>> m_byCode;
    server::BookingList m_booked;
    PublishPayload m_published;
};

}  // namespace

std::string SeedFiles::Add(const std::string& bytes, const std::string& extension) {
    std::string name = engine::Md5Upper(bytes) + "." + extension;
    m_files[name] = bytes;
    return name;
}

void BuildSeedSaves(const PackOptions& options) {
    SeedWriter writer(options);
    WriteSampleLogos(options.output / "logos");
}

}  // namespace ostrel::content
