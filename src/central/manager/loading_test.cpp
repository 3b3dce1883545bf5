#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/manager_test.h"
#include "central/storage/guest_teams.h"
#include "central/storage/old_saves/save_data_adapter_legacy.h"

namespace ostrel {
namespace {

using LoadingTest = ManagerTest;

void Put(const std::string& path, const std::string& text = "x") {
    ASSERT_TRUE(engine::WriteFileAtomically(path, text));
}

constexpr const char* kHasTakenOver = "AuthUserLoggenOnThisDevice";

TEST_F(LoadingTest, TheFirstShopThatSignsInTakesOverWhatTheGuestMade) {
    using enum OstrelUserData::UserType;
    OstrelUserData& user = *machine.scene.AddChild("Accounts")->Add<OstrelUserManager>()->GetCurrentUserData();
    const std::string guest = owner.root + "/Guest/";
    machine.application.GetPreferences().Delete(kHasTakenOver);
    const auto signIn = [&](const std::string& shop) {
        manager->SetAdapterAndLoadData(std::make_shared<SaveDataAdapter_ClubShop>(owner.root + "/" + shop));
    };
    Put(guest + "G1/G1.json", R"({"ID":"G1"})");
    Put(guest + "T/T.json", R"({"ID":"T","Name":"of the guest"})");  // the shop has a team of that ID
    Put(guest + "TEMP/a.png");
    for (const auto type : {Guest, Lab, Agent}) {
        user.Type = type;
        signIn("1001");
        EXPECT_FALSE(manager->CurrentSavedata().GetTeamByID("G1")) << engine::MemberName(type);
    }
    user.Type = Store;
    signIn("1001");
    EXPECT_TRUE(manager->CurrentSavedata().GetTeamByID("G1"));
    EXPECT_EQ(manager->CurrentSavedata().GetTeamByID("T")->Name, "Lupi");
    EXPECT_TRUE(engine::FileExists(guest + "T/T.json"));
    EXPECT_TRUE(engine::FolderExists(guest + "TEMP"));
    EXPECT_FALSE(engine::FileExists(guest + "TEMP/a.png"));
    EXPECT_EQ(machine.application.GetPreferences().GetInt(kHasTakenOver), 200);

    Put(guest + "G2/G2.json", R"({"ID":"G2"})");
    signIn("1002");
    EXPECT_TRUE(manager->CurrentSavedata().GetAllTeams().empty());

    machine.application.GetPreferences().Delete(kHasTakenOver);  // the program was killed on the way
    manager->LoadSavedataAndStartCloudSync();
    EXPECT_TRUE(manager->CurrentSavedata().GetTeamByID("G2"));
}

TEST_F(LoadingTest, TeamsThatTheGuestHasDeletedWaitForNoShop) {
    machine.application.GetPreferences().Delete(kHasTakenOver);
    const SaveDataAdapter_ClubShop guest(owner.root + "/Guest");
    Put(owner.root + "/Guest/G1/G1.json", R"({"ID":"G1","WFStatus":1})");
    EXPECT_FALSE(HasTeamsForFirstShop(guest));
    Put(owner.root + "/Guest/G2/G2.json", R"({"ID":"G2","WFStatus":0})");
    EXPECT_TRUE(HasTeamsForFirstShop(guest));
}

TEST_F(LoadingTest, FilesThatNoRecordNamesGo) {
    for (const std::string end : {"png", "svg", "pdf", "txt"})
        for (const std::string folder : {"T/", "T/Kits/K/", "T/CustomBundles/B/"}) Put(Path(folder + "other." + end));
    int raised = 0;
    const auto listening = manager->OnSavedataLoaded.Subscribe([&](OstrelSavedata&) { ++raised; });
    manager->LoadSavedataAndStartCloudSync();
    EXPECT_EQ(raised, 1);
    std::vector<std::string> left;
    for (const std::string& path : engine::ListFilesBelow(Path("T"))) left.push_back(path.substr(Path("T/").size()));
    EXPECT_EQ(left, (std::vector<std::string>{
                        "CustomBundles/B/B.json", "CustomBundles/B/other.pdf", "CustomBundles/B/other.svg",
                        "CustomBundles/B/other.txt", "Kits/K/BACK.png", "Kits/K/FRONT.png", "Kits/K/K.json",
                        "Kits/K/other.txt", "LOGO.png", "T.json", "other.pdf", "other.svg", "other.txt"}));
}

TEST_F(LoadingTest, WhatAKilledProgramLeftGoes) {
    const char* const folders[] = {"", "TEMP/", "T/", "T/Kits/K/", "T/Kits/new/", "T/CustomBundles/B/", "new/Kits/K2/"};
    for (const std::string folder : folders) Put(Path(folder + ".0123.partial"));
    ASSERT_TRUE(engine::MakeFolder(Path("T/CustomBundles/empty")));
    manager->LoadSavedataAndStartCloudSync();
    for (const std::string folder : folders) EXPECT_FALSE(IsThere(folder + ".0123.partial")) << folder;
    for (const char* folder : {"T/Kits/new", "T/CustomBundles/empty", "new"})
        EXPECT_FALSE(engine::FolderExists(Path(folder))) << folder;
    EXPECT_FALSE(HasError("JSON file"));

    ASSERT_TRUE(engine::DeleteFile(Path("T/T.json")));
    manager->LoadSavedataAndStartCloudSync();
    EXPECT_TRUE(IsThere("T/Kits/K/K.json")) << "a team without its record keeps what lies in it";
}

TEST_F(LoadingTest, KitsWhoseRevisionFailedGo) {
    const auto add = [&](const std::string& id, const std::string& parent, bool succeeded) {
        auto revision = std::make_shared<SavedataKit>();
        revision->ID = id;
        revision->RevisionData = std::make_shared<RevisionData>();
        revision->RevisionData->ParentID = parent;
        revision->RevisionData->CreationProcedureSuccess = succeeded;
        EXPECT_TRUE(manager->AddOrUpdateSave(revision, "T", false, Status::Disabled));
    };
    add("failed", "K", false);
    add("succeeded", "K", true);
    add("none", "", false);
    manager->LoadSavedataAndStartCloudSync();
    const OstrelSavedata& store = manager->CurrentSavedata();
    EXPECT_FALSE(store.GetKitByID("failed"));
    EXPECT_FALSE(engine::FolderExists(Path("T/Kits/failed")));
    EXPECT_TRUE(store.GetKitByID("succeeded") && store.GetKitByID("none"));
}

TEST_F(LoadingTest, WithoutAStoreThePresentOneStays) {
    manager->SetAdapterAndLoadData(std::make_shared<SaveDataAdapter_ClubShop>(owner.root));
    EXPECT_TRUE(HasError("OstrelSavedata is null"));
    EXPECT_EQ(manager->CurrentSavedata().GetTeamByID("T"), team);
}

TEST_F(LoadingTest, OnTheOldLayoutAPictureStaysForTheOtherSaveThatNamesIt) {
    Put(owner.root + "/crest.png");
    Put(owner.root + "/" + SaveDataAdapter_Legacy::legacySavefileName,
        R"({"SavedataDatabase":{"Teams":[{"ID":"A","Logo":"crest.png"},{"ID":"B","Logo":"crest.png"}]}})");
    owner.isGuest = true;
    manager->SetAdapterAndLoadData(std::make_shared<SaveDataAdapter_Legacy>(owner.root));
    const auto first = manager->CurrentSavedata().GetTeamByID("A");
    ASSERT_TRUE(first->RelatedFileInfoContains("crest.png"));
    first->Logo.clear();
    ASSERT_TRUE(manager->UpdateTeamSavedata(first, false, Status::EditedLocally, false));
    EXPECT_TRUE(engine::FileExists(owner.root + "/crest.png"));
}

TEST(GameplayManager, ProductsWithoutAModelBelongToTheKitBuilder) {
    for (const auto sport : {OstrelSport::FOOTBALL_2D, OstrelSport::PADEL_2D, OstrelSport::ALL_SPORTS_2D})
        EXPECT_EQ(GameplayManager::IsSportCustomOrUniform(sport), Enums::AppMode::UNIFORMS);
    for (const auto sport : {OstrelSport::NONE, OstrelSport::FOOTBALL, OstrelSport::PADEL})
        EXPECT_EQ(GameplayManager::IsSportCustomOrUniform(sport), Enums::AppMode::CUSTOM);
}

}  // namespace
}  // namespace ostrel
