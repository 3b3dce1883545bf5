#include "accounts/sync/test_devices.h"
#include "central/manager/inbox.h"
#include "engine/core/current_world.h"
#include "engine/platform/taking_turns.h"
#include "startup/content/connection.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

// The lists of living services and the stored managers are private: only an explicit instantiation may name them.
#pragma GCC diagnostic ignored "-Wnon-template-friend"
template <class Interface>
struct LivingOf {
    friend auto Global(LivingOf) -> std::vector<engine::Service<Interface>*>&;
};
template <class Interface, std::vector<engine::Service<Interface>*>* place>
struct OpenLiving {
    friend std::vector<engine::Service<Interface>*>& Global(LivingOf<Interface>) { return *place; }
};
template <class Manager>
struct SelfOf {
    friend engine::Ref<Manager>& Global(SelfOf);
};
template <class Manager, engine::Ref<Manager>* place>
struct OpenSelf {
    friend engine::Ref<Manager>& Global(SelfOf<Manager>) { return *place; }
};

struct OpenWorkOf {
    friend auto Global(OpenWorkOf) -> std::vector<IOpenWork*>&;
};
template <std::vector<IOpenWork*>* place>
struct OpenOpenWork {
    friend std::vector<IOpenWork*>& Global(OpenWorkOf) { return *place; }
};
template struct OpenOpenWork<&IOpenWork::s_all>;

#define OPEN_SERVICE(Interface) template struct OpenLiving<Interface, &engine::Service<Interface>::s_living>;
OPEN_SERVICE(ICloudSync)
OPEN_SERVICE(ISynchronisation)
OPEN_SERVICE(IUserSync)
OPEN_SERVICE(ICentralManager)
OPEN_SERVICE(IActiveSaves)
OPEN_SERVICE(ISaveFolders)
OPEN_SERVICE(ISavePictures)
OPEN_SERVICE(ISaveTroubles)
OPEN_SERVICE(IAccounts)
OPEN_SERVICE(ISaveOwner)
OPEN_SERVICE(ISignedInUser)
OPEN_SERVICE(IAnalyticsUser)
OPEN_SERVICE(IFixableSaves)
OPEN_SERVICE(IWorkflow)
OPEN_SERVICE(ISideMenu)
OPEN_SERVICE(IConflictDialog)
OPEN_SERVICE(IVariantDatabase)
OPEN_SERVICE(IProductScreenshots)
#define OPEN_MANAGER(Manager) template struct OpenSelf<Manager, &Singleton<Manager>::s_self>;
OPEN_MANAGER(GameplayManager)
OPEN_MANAGER(OstrelUserManager)
OPEN_MANAGER(FixableSaveManager)
OPEN_MANAGER(DownloaderManager)
OPEN_MANAGER(WorkflowManager)
OPEN_MANAGER(ProductScreenshotQueue)

template <class... Keys>
struct Held {
    std::tuple<std::remove_cvref_t<decltype(Global(Keys()))>...> values;
    void Swap() {
        std::apply([](auto&... value) { (std::swap(value, Global(Keys())), ...); }, values);
    }
};

struct User {
    const char *name, *storeID, *firstName, *lastName;
    OstrelUserData::UserType type;
};
constexpr User users[] = {{"anna.shop", "1001", "Anna", "Rossi", OstrelUserData::UserType::Store},
                          {"liam.shop", "1002", "Liam", "Brown", OstrelUserData::UserType::Store},
                          {"aldo.agent", "AG01", "Aldo", "Greco", OstrelUserData::UserType::Agent},
                          {"lara.lab", "LAB", "Lara", "Conti", OstrelUserData::UserType::Lab},
                          {"carl.sales", "SALES", "Carl", "Neri", OstrelUserData::UserType::Commercial},
                          {"cora.custom", "CUSTOM", "Cora", "Villa", OstrelUserData::UserType::Custom}};

}  // namespace

struct Device::Globals
    : Held<LivingOf<ICloudSync>, LivingOf<ISynchronisation>, LivingOf<IUserSync>, LivingOf<ICentralManager>,
           LivingOf<IActiveSaves>, LivingOf<ISaveFolders>, LivingOf<ISavePictures>, LivingOf<ISaveTroubles>,
           LivingOf<IAccounts>, LivingOf<ISaveOwner>, LivingOf<ISignedInUser>, LivingOf<IAnalyticsUser>,
           LivingOf<IFixableSaves>, LivingOf<IWorkflow>, LivingOf<ISideMenu>, LivingOf<IConflictDialog>, OpenWorkOf,
           SelfOf<GameplayManager>, SelfOf<OstrelUserManager>, SelfOf<FixableSaveManager>, SelfOf<DownloaderManager>,
           SelfOf<WorkflowManager>, SelfOf<ProductScreenshotQueue>, LivingOf<IVariantDatabase>,
           LivingOf<IProductScreenshots>> {};

SyncWorld::SyncWorld(bool refusesStaleCommits) {
    engine::LogBook::Shared().Clear();
    server::BackEndOptions options{.content = content.Path(), .address = "http://demo"};
    options.now = [this] { return now; };
    options.refusesStaleCommits = refusesStaleCommits;
    backEnd = std::make_unique<server::BackEnd>(std::move(options));
    Connection::Reset();
    Connection::Self().SetNetworkMode(Enums::NetworkModeEnum::ONLINE);
}

engine::HttpReply SyncWorld::Answer(const engine::HttpRequest& request) {
    const auto* file = std::get_if<engine::HttpFile>(&request.body);
    if (file && !engine::FileExists(file->path)) return engine::HttpReply::Failure("cannot read the file");
    return backEnd->Answer(request);
}

void DevicePictures::SaveProductScreenshots(std::shared_ptr<SavedataUniform> uniform, std::shared_ptr<SavedataKit> kit,
                                            std::function<void()> onStored) {
    uniform->ScreenshotFrontFileName = engine::Md5Upper(kit->kitInfo) + ".png";
    GameplayManager::Self()->SaveKitProductScreenshot(kit, uniform->ScreenshotFrontFileName, kit->kitInfo,
                                                      engine::Md5Upper(kit->kitInfo));
    onStored();
}

Device::Device(SyncWorld& world, std::string user)
    : world(world), user(std::move(user)), m_globals(std::make_unique<Globals>()) {
    network = [&world](const engine::HttpRequest& request) { return world.Answer(request); };
    StartProgram();
}

Device::~Device() {
    KillProgram();
}

void Device::Swap(bool isBeginning) {
    static Device* current = nullptr;  // turns may lie within turns of other devices
    m_turns += isBeginning ? 1 : -1;
    if (m_turns != (isBeginning ? 1 : 0)) return;
    m_globals->Swap();
    if (isBeginning)
        m_outer = std::exchange(current, this);
    else
        current = m_outer;
    if (current && current->machine) {
        engine::MakeCurrent(current->machine->application);
        engine::MakeCurrent(current->machine->world);
    }
    if (world.hasQuickDisk) engine::FileSystem::Use(&world.disk);
}

void Device::StartProgram() {
    const Turn turn(*this);
    machine = std::make_unique<engine::Headless>(folder.Path());
    machine->application.deviceName = user;
    machine->http.SetService([this](const engine::HttpRequest& request) { return network(request); });
    engine::Clock& clock = machine->world.GetClock();
    clock.utcNow = [this] { return world.now; };
    clock.workMilliseconds = [] { return 0.0; };  // runs must be repeatable
    screens = std::make_unique<DeviceScreens>();
    pictures = std::make_unique<DevicePictures>();
    engine::Object& scene = machine->scene;
    accounts = scene.AddChild("Accounts")->Add<OstrelUserManager>();
    manager = scene.AddChild("Central")->Add<GameplayManager>();
    scene.AddChild("Repair")->Add<FixableSaveManager>();
    scene.AddChild("Pictures")->Add<ProductScreenshotQueue>();
    scene.AddChild("Workflow")->Add<WorkflowManager>();
    sync = scene.AddChild("Synchronisation")->Add<CloudSyncManager>();
    PlatformEnvironmentData services;
    services.CLOUD_SYNC_HOST = "http://demo/sync/";
    services.HOST_API_ENDPOINT = "http://demo/api";
    services.LOGIN_SERVICE_PATH = "/login";
    services.INFOROLE_SERVICE_PATH = "/role";
    services.DOWNLOADABLE_SAVEDATA_DAY_TRESHOLD = 90;
    accounts->SetAPIConfig(services);
    SignIn();
}

void Device::KillProgram() {
    const Turn turn(*this);
    screens.reset();
    pictures.reset();
    machine.reset();
    accounts = nullptr;
    manager = nullptr;
    sync = nullptr;
}

void Device::SignIn() {
    const Turn turn(*this);
    const std::string name = user.substr(0, user.find(':'));
    const User& account = *std::ranges::find_if(users, [&](const User& each) { return each.name == name; });
    server::TestClient client{*world.backEnd};
    client.SignIn(name);
    OstrelUserData& record = *accounts->GetCurrentUserData(true);
    record.Type = account.type;
    record.StoreID = account.storeID;
    record.Username = account.name;
    record.Password = "demo";
    record.FirstName = account.firstName;
    record.LastName = account.lastName;
    record.SetToken(client.token);
    if (name == user) return manager->SetAdapterAndLoadData(accounts->GetLoggedUserAdapter(record));
    const std::string shop = user.substr(name.size() + 1);
    accounts->ChangeStoreProfile(std::make_shared<StoreInfo>(StoreInfo{.shop = shop, .address_name = shop}));
}

void Device::SignOut() {
    const Turn turn(*this);
    accounts->Logout();
}

void Device::Step(double seconds) {
    const Turn turn(*this);
    machine->Step(seconds);
}

void Device::Run(double seconds, double frame) {
    for (double left = seconds; left > 1e-6; left -= frame) Step(frame);
}

void Device::Rest() {
    int quiet = 0;
    for (int frame = 0; frame < 2000 && quiet < 5; ++frame) {
        Step(0.1);
        quiet = !sync->IsBusy() && machine->http.ActiveCalls() == 0 ? quiet + 1 : 0;
    }
    EXPECT_GE(quiet, 5) << "never comes to rest";
}

void Device::Synchronise() {
    if (sync->IsBusy()) Rest();
    Do([this] { sync->SyncUserSavedata(); });
    Rest();
}

// --- the user's work

Device::Team Device::AddTeam(const std::string& name) {
    const auto team = std::make_shared<SavedataTeam>(engine::NewGuid());
    team->Name = name;
    manager->CurrentSavedata().GetAllTeams().push_back(team);
    Store(team);
    return team;
}

Device::Kit Device::AddKit(const Team& team, const std::string& text) {
    const auto kit = std::make_shared<SavedataKit>();
    kit->ID = engine::NewGuid();
    kit->kitName = "Home";
    kit->defaultSubkit->uniforms = {std::make_shared<SavedataUniform>()};
    kit->defaultSubkit->uniforms[0]->ID = engine::NewGuid();
    kit->Status = Status::EditedLocally;
    team->AddKit(kit);
    Edit(kit, text);
    return kit;
}

void Device::Edit(const Kit& kit, const std::string& text) {
    kit->kitInfo = text;
    SavedataUniform& uniform = *kit->defaultSubkit->uniforms[0];
    uniform.ScreenshotFrontFileName = engine::Md5Upper(text) + ".png";
    EXPECT_TRUE(manager->SaveKitProductScreenshot(kit, uniform.ScreenshotFrontFileName, text, engine::Md5Upper(text)));
    Store(kit);
}

Device::Bundle Device::AddBundle(const Team& team, const std::string& text) {
    const auto bundle = std::make_shared<SavedataCustomBundle>();
    bundle->ID = engine::NewGuid();
    bundle->Name = "Casa";
    team->AddCustomBundle(bundle);
    Edit(bundle, text);
    return bundle;
}

void Device::Edit(const Bundle& bundle, const std::string& text) {
    const auto attachment = std::make_shared<AttachmentInfo>();
    attachment->attachmentHash = engine::Md5Upper(text);
    attachment->attachmentFileName = attachment->attachmentHash + ".png";
    const std::string teamID = manager->CurrentSavedata().GetTeamBySaveID(bundle->ID)->ID;
    const bool isHere =
        manager->SaveCustomBundleImageFromCloudSync(bundle->ID, teamID, attachment->attachmentFileName, text);
    Expect(isHere);
    if (isHere) bundle->Attachments = {attachment};
    bundle->Details = text;
    Store(bundle);
}

void Device::Delete(const Kit& kit) {
    kit->SetWorkflowStatus(WorkflowStatus::DELETED);
    Store(kit);
}

void Device::Delete(const Bundle& bundle) {
    bundle->SetWorkflowStatus(WorkflowStatus::DELETED);
    Store(bundle);
}

void Device::Delete(const Team& team) {
    for (const Kit& kit : team->Kits) Delete(kit);
    for (const Bundle& bundle : team->GetCustomBundles()) Delete(bundle);
    team->SetWorkflowStatus(WorkflowStatus::DELETED);
    Store(team);
}

void Device::Move(const Kit& kit, const Team& team) {
    const Team from = manager->CurrentSavedata().GetTeamByKitID(kit->ID);
    if (from != team && manager->OnDuplicateKit(kit, team, from)) Store(kit);
}

bool Device::Accept(const std::string& requestID, const std::string& teamID) {
    bool isAccepted = false;
    const auto onAnswer = [&](const AcceptInbox_Response* answer) {
        isAccepted = answer && answer->Results.ResultCode == 200;
        if (isAccepted) AcceptSaveFromInbox(FindKit(requestID), FindTeam(teamID));
    };
    Do([&] { sync->AcceptSaveFromInbox(onAnswer, requestID, teamID); });
    Run(2);
    return isAccepted;
}

int Device::CountAccepted() {
    return Do([] { return GetInboxContents().GetAcceptedCounter(); });
}

bool Device::ChangeStatus(const std::shared_ptr<ICloudSave>& save, WorkflowStatus status, const std::string& message) {
    WorkflowManager& workflow = *WorkflowManager::Self();
    if (!workflow.CanModifyCSWFStatus(*save, status)) return false;
    if (save->GetCloudSaveType() == Enums::CloudSaveType::KIT)
        save->SetCSPatchWorkflow(Enums::CSPatchWorkflow(2));  // one that the laboratory is shown
    workflow.ChangeWorkflowStatus(save, status, {}, [] { ADD_FAILURE() << "not stored"; }, message);
    return true;
}

std::set<std::string> Device::Saves() {
    const Turn turn(*this);
    std::set<std::string> saves;
    for (const Team& team : manager->CurrentSavedata().GetAllTeams()) {
        if (team->WFStatus == WorkflowStatus::DELETED || team->ID == GameplayManager::InboxTeamID) continue;
        saves.insert(team->Name);
        for (const Kit& kit : team->Kits) {
            if (kit->WFStatus == WorkflowStatus::DELETED) continue;
            const std::string& picture = kit->defaultSubkit->uniforms.at(0)->ScreenshotFrontFileName;
            const bool isWhole = manager->ReadFile(*kit, picture).bytes == kit->kitInfo;
            saves.insert(team->Name + "/" + kit->kitName + ": " + kit->kitInfo + (isWhole ? "" : " WITHOUT PICTURE"));
        }
    }
    return saves;
}

std::string SendRequest(SyncWorld& world, const std::string& shop) {
    Device guest(world);
    guest.SignOut();
    const std::string id = guest.Do([&] {
        const Device::Kit kit = guest.AddKit(guest.AddTeam("Guests"), "request");
        return guest.sync->SendToStore(kit, shop, {}, {})->saveID;
    });
    guest.Rest();
    return id;
}

std::vector<std::string> TakeRequests(Device& device) {
    std::vector<std::string> paths;
    for (const auto& request : device.machine->http.Requests()) {
        const std::string cloud = "http://demo/sync/";
        if (!request.address.starts_with(cloud)) continue;
        const std::string path = request.address.substr(cloud.size());
        paths.push_back(path.substr(0, path.find('/')));
    }
    device.machine->http.ClearRequests();
    return paths;
}

// --- what the devices are for

TEST(Synchronisation, AKitMadeHereIsOnTheOtherDeviceAMomentLater) {
    SyncWorld world;
    Device shop(world), tablet(world);
    std::string id;
    shop.Do([&] { id = shop.AddKit(shop.AddTeam("Lupi"), "first")->ID; });
    shop.Synchronise();
    tablet.Synchronise();
    EXPECT_EQ(tablet.Saves(), (std::set<std::string>{"Lupi", "Lupi/Home: first"}));
    EXPECT_EQ(tablet.Do([&] { return tablet.FindKit(id)->CodeFormatted; }), "0000101");

    tablet.Do([&] { tablet.Edit(tablet.FindKit(id), "second"); });
    tablet.Synchronise();
    shop.Synchronise();
    EXPECT_EQ(shop.Saves(), (std::set<std::string>{"Lupi", "Lupi/Home: second"}));
    TakeRequests(shop);
    TakeRequests(tablet);
    shop.Synchronise();
    tablet.Synchronise();
    EXPECT_EQ(TakeRequests(shop), std::vector<std::string>{"RetrieveTOC"});
    EXPECT_EQ(TakeRequests(tablet), std::vector<std::string>{"RetrieveTOC"});
}

}  // namespace ostrel
