#include "demo/content/seed/seed_saves.h"

#include "central/storage/old_saves/save_data_adapter_legacy.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "demo/content/seed/draft.h"
#include "demo/content/work.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/random.h"
#include "engine/core/text/numbers.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "savedata/services.h"

namespace ostrel::content {
namespace {

struct SeedTeam {
    const char *letter, *id, *name, *shop;
    int logo = 0;
    WorkflowStatus status = WorkflowStatus::DEFAULT;
};
constexpr SeedTeam kTeams[] = {
    {"A", "11111111-1111-4111-8111-111111111111", "AC Lupi", "1001", 42},
    {"B", "b0000000-0000-4000-8000-000000000001", "Aurora Ciclo Parma", "1001", 43},
    {"C", "c0000000-0000-4000-8000-000000000001", "Falchi Rugby Torino", "1001", 44},
    {"D", "d0000000-0000-4000-8000-000000000001", "Delfini Volley Parma", "1001", 0, WorkflowStatus::ARCHIVED},
    {"E", "e0000000-0000-4000-8000-000000000001", "Prova", "1001", 0, WorkflowStatus::DELETED},
    {"F", "f0000000-0000-4000-8000-000000000001", "Leeds Lions", "1002", 45},
    {"G", "f0000000-0000-4000-8000-000000000002", "Park Rovers", "1002", 46},
    {"H", "a0000000-0000-4000-8000-000000000001", "Campioni", "AG01", 46},
    {"X", "SendToStore", "Inbox", "1001"},  // its saves only: every device makes its own
    {"guest", "90000000-0000-4000-8000-000000000001", "La mia squadra", "guest"}};

const SeedTeam& FindTeam(const std::string& letter) {
    for (const SeedTeam& team : kTeams)
        if (letter == team.letter) return team;
    throw std::runtime_error("saves.csv: there is no team " + letter);
}

std::vector<SeedRow> ReadRows(const std::filesystem::path& file) {
    const Table table(file);
    std::vector<SeedRow> rows;
    for (size_t i = 0; i < table.Rows(); ++i) {
        SeedRow& row = rows.emplace_back();
        row.code = std::stoi(table.At(i, "code"));
        row.isKit = table.At(i, "type") == "KIT";
        row.name = table.At(i, "name");
        row.team = table.At(i, "team");
        row.workflow = engine::MemberNamed<Enums::CSPatchWorkflow>(table.At(i, "workflow")).value();
        row.status = engine::MemberNamed<WorkflowStatus>(table.At(i, "status")).value();
        for (const std::string& word : Pieces(table.At(i, "with"), ' ')) {
            const size_t equals = word.find('=');
            if (std::isupper(word[0]) && equals == std::string::npos)
                row.products.push_back(word);
            else
                row.with[word.substr(0, equals)] = equals == std::string::npos ? "" : word.substr(equals + 1);
        }
    }
    return rows;
}

class SeedWriter : public ISaveFolders {
public:
    explicit SeedWriter(const PackOptions& options) : m_stock(options), m_root(options.output / "seed") {
        m_world.GetClock().utcNow = [] {
            return std::chrono::sys_days(std::chrono::year(2026) / 12 / 6) + std::chrono::hours(10);
        };
        for (const SeedTeam& team : kTeams)
            if (std::string_view(team.letter) != "X") AddTeam(team);
        for (const SeedRow& row : ReadRows(options.sources.content / "seed/saves.csv")) Add(row);
        AddOldSaveFile();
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
        AddMessages(*save, row);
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

    static void AddMessages(SavedataBase& save, const SeedRow& row) {
        auto& messages = save.MessageHistory->MessageList;
        const auto add = [&](bool isShop, const std::string& text) {
            auto message = std::make_shared<MessageEntry>();
            message->SenderName = isShop ? "Anna Rossi" : "Lara Conti";
            message->SenderUsername = isShop ? "anna.shop" : "lara.lab";
            message->SenderRole = isShop ? "Demo Sport Parma" : "Lab";
            message->SendDate = save.ModificationDate;
            message->Text = text;
            messages.push_back(message);
            return message;
        };
        constexpr const char* texts[] = {"Manca il colore del numero sulla schiena.", "Bianco, come sulla maglia.",
                                         "E l'altezza del nome?", "Sette centimetri."};
        const int count = row.Number("messages");
        for (int i = 0; i < count; ++i) add(i % 2 == 1, texts[i % 4]);
        if (row.status != WorkflowStatus::DEFAULT && row.team != "X") {
            const auto change = count ? messages.back() : add(row.status == WorkflowStatus::WAITING_REVIEW, "");
            change->IsWFStatusChange = true;
            change->WFSChangeInfo = {int(WorkflowStatus::DEFAULT), int(row.status)};
        }
        if (row.Has("read")) {
            auto reader = std::make_shared<MessageReaderEntry>();
            reader->ReaderUsername = "anna.shop";
            reader->NumberOfReadMessages = row.Number("read");
            save.MessageHistory->MessageReaders.push_back(reader);
        }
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
};

}  // namespace

std::string SeedFiles::Add(const std::string& bytes, const std::string& extension) {
    std::string name = engine::Md5Upper(bytes) + "." + extension;
    m_files[name] = bytes;
    return name;
}

void BuildSeedSaves(const PackOptions& options) {
    SeedWriter writer(options);
}

}  // namespace ostrel::content
