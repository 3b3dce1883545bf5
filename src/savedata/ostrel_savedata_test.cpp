#include "savedata/ostrel_savedata.h"

#include <gtest/gtest.h>

#include "engine/core/records/json.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using Names = std::vector<std::string>;

template <class Save>
std::shared_ptr<Save> Make(const std::string& id) {
    auto save = std::make_shared<Save>();
    save->ID = id;
    return save;
}

std::shared_ptr<PreviewSaveData> Preview(const std::string& id) {
    SaveFileInfo info;
    info.SaveID = id;
    info.TeamID = "A";
    return std::make_shared<PreviewSaveData>(info);
}

// Team A holds bundle b1 and kit k1, team B kit k2.
class StoreTest : public testing::Test, public FakeSaveWorld {
protected:
    OstrelSavedata& store = folders.store;
    std::shared_ptr<SavedataTeam> a = Make<SavedataTeam>("A");
    std::shared_ptr<SavedataTeam> b = Make<SavedataTeam>("B");

    StoreTest() {
        a->AddCustomBundle(Make<SavedataCustomBundle>("b1"));
        a->AddKit(Make<SavedataKit>("k1"));
        b->AddKit(Make<SavedataKit>("k2"));
        store.GetAllTeams() = {a, b};
    }
    template <class Save>
    static Names IDs(const std::vector<std::shared_ptr<Save>>& saves) {
        Names ids;
        for (const auto& save : saves) ids.push_back(save->GetID());
        return ids;
    }
};

TEST_F(StoreTest, SearchesGoThroughTheTeamsInOrder) {
    EXPECT_EQ(IDs(store.GetAllSaves()), (Names{"A", "b1", "k1", "B", "k2"}));
    EXPECT_EQ(IDs(a->GetAllSaves()), (Names{"k1", "b1"}));
    b->AddKit(Make<SavedataKit>("b1"));
    EXPECT_EQ(store.GetSaveByID("b1")->GetCloudSaveType(), Enums::CloudSaveType::CUSTOMBUNDLE);
    EXPECT_EQ(store.GetSaveByID("b1", Enums::CloudSaveType::KIT), b->Kits[1]);
    EXPECT_EQ(store.GetSaveByID("B"), b);
    EXPECT_EQ(store.GetTeamBySaveID("k2"), b);
    EXPECT_EQ(store.GetTeamBySaveID("A"), a);
    EXPECT_EQ(store.GetTeamBySaveID("x"), nullptr);
    EXPECT_TRUE(store.GetAllKitsByTeamID("x").empty());
    b->Kits[0]->defaultSubkit->ID = "s2";
    EXPECT_EQ(store.GetKitBySubkitID("s2"), b->Kits[0]);
}

TEST_F(StoreTest, SortsLikeTheUsersLanguage) {
    store.GetAllTeams() = {Make<SavedataTeam>("SendToStore"), Make<SavedataTeam>("f0"), Make<SavedataTeam>("9a")};
    store.SortAllSavedataByID();
    EXPECT_EQ(IDs(store.GetAllTeams()), (Names{"9a", "f0", "SendToStore"}));
}

TEST_F(StoreTest, RemovesThatVerySave) {
    store.RemoveSave(Make<SavedataKit>("k1"));
    EXPECT_EQ(a->Kits.size(), 1u);
    EXPECT_TRUE(HasError("Error removing KIT  from CurrentSavedata"));
    EXPECT_FALSE(HasError("Owner Team is NULL"));
    store.RemoveSave(Make<SavedataKit>("k9"));
    EXPECT_TRUE(HasError("Error removing KIT  from CurrentSavedata - Owner Team is NULL"));
    store.RemoveSave(a->Kits[0]);
    store.RemoveSave(a->GetCustomBundles()[0]);
    EXPECT_TRUE(a->GetAllSaves().empty());
    store.RemoveSave(a);
    EXPECT_EQ(IDs(store.GetAllTeams()), Names{"B"});
}

TEST_F(StoreTest, PreviewsGiveWayToTheirSave) {
    int fills = 0;
    cloud.onFillPreviews = [&](const std::string& teamID) {
        ++fills;
        store.GetTeamByID(teamID)->AddPreviewKit(Preview("k3"));
    };
    a->AddPreviewKit(Preview("k1"));
    EXPECT_TRUE(a->GetPreviewKits().empty());
    EXPECT_EQ(store.GetKitPreviewByID("k3")->GetTeamName(), "");
    EXPECT_EQ(fills, 1);  // found in the first team
    EXPECT_EQ(store.GetAllKitPreviews().size(), 2u);
    a->AddKit(Make<SavedataKit>("k3"));
    EXPECT_TRUE(a->GetPreviewKits().empty());
    a->AddPreviewKit(Preview(""));
    EXPECT_TRUE(HasError("KIT ID IS NULL OR EMPTY STRING IN TEAM A"));
}

TEST_F(StoreTest, APreviewShowsTheCodeOfItsLine) {
    SaveFileInfo info;
    info.CodeFormatted = "B20";
    info.CreationDate = "2024-01-01T00:00:00.0000000Z";
    EXPECT_EQ(PreviewSaveData(info).GetSaveCodeToShow(), "B20");
    info.RevisionData->RevisionNumber = 2;
    info.RevisionData->RootParentCodeFormatted = "A17";
    EXPECT_EQ(PreviewSaveData(info).GetSaveCodeToShow(), "A17-2");
    EXPECT_EQ(engine::ToUtcText(PreviewSaveData(info).GetLatestWFStatusChangeDate()), info.CreationDate);
}

TEST_F(StoreTest, ATeamHoldsEachSaveOnce) {
    const auto kit = Make<SavedataKit>("k1");
    a->AddKit(kit);
    EXPECT_EQ(a->Kits, std::vector{kit});
    EXPECT_TRUE(HasLog("Kit k1 was already present - OVERRIDE"));
    a->AddKit(Make<SavedataKit>(""));
    EXPECT_EQ(a->Kits.size(), 1u);
    const auto bundle = Make<SavedataCustomBundle>("b1");
    a->AddCustomBundle(bundle);
    EXPECT_EQ(a->GetCustomBundles(), std::vector{bundle});
}

TEST_F(StoreTest, ATeamTravelsWithoutItsContents) {
    a->Name = "Lions";
    a->Code = 5;
    a->PDFNotes = "notes";
    a->syncVersion = 3;
    const auto clone = a->CloneTeamDataWithoutContents();
    EXPECT_EQ(clone->Name, "Lions");
    EXPECT_EQ(clone->Code, 0);
    EXPECT_TRUE(clone->GetAllSaves().empty());

    b->LastFailedSyncDate = "failed";
    b->OverrideDataFromSync(*clone);
    EXPECT_EQ(b->ID, "A");
    EXPECT_EQ(b->syncVersion, 3);
    EXPECT_EQ(b->LastFailedSyncDate, "failed");
    EXPECT_EQ(b->Status, Enums::CloudSyncStatus::Synced);
    EXPECT_EQ(b->Kits.size(), 1u);
}

TEST_F(StoreTest, ANewLogoReplacesTheOldFile) {
    a->Logo = "L1.png";
    a->UpdateRelatedFileInfos(false);
    a->Logo = "L2.png";
    a->UpdateRelatedFileInfos(true);
    ASSERT_EQ(a->RelatedFileInfos.size(), 1u);
    EXPECT_EQ(a->RelatedFileInfos[0]->FileName, "L2.png");
    EXPECT_EQ(folders.deleted, Names{"L1.png"});
}

TEST_F(StoreTest, TheOldestFileHoldsAllTeamsInOneObject) {
    store.GetAllTeams().clear();
    EXPECT_EQ(engine::json::Write(store), R"({"SavedataDatabase":{"Teams":[]}})");
}

}  // namespace
}  // namespace ostrel
