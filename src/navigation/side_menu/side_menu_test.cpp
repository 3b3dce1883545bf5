#include "central/manager/manager_test.h"
#include "engine/ui/panels/panels.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/widgets/ui_input_field.h"
#include "navigation/main_scene.h"
#include "navigation/side_menu/side_menu_custom_or_custom_bundle_button_behaviour.h"
#include "navigation/side_menu/side_menu_manager.h"
#include "navigation/side_menu/team_list.h"

namespace ostrel {
namespace {

// Answers when the test says so.
struct SlowCheck : ICustomOutdatedHandler, ICustomOutdatedHandlers, std::enable_shared_from_this<SlowCheck> {
    std::vector<std::function<void(bool)>> waiting;
    bool hasUpdate = false;
    void IsOutdated(std::function<void(bool)> onComplete, bool) override { waiting.push_back(std::move(onComplete)); }
    bool HasUpdateAvailable() override { return hasUpdate; }
    bool IsOutdatedForMaxLogosOnly() override { return false; }
    void RemoveProductEntry(CustomProductType) override {}
    void PerformPatchLogoMaxCountCheck(CustomProductType) override {}
    std::shared_ptr<ICustomOutdatedHandler> MakeHandler(const std::shared_ptr<SavedataCustom>&) override {
        return shared_from_this();
    }
    void Answer() {
        for (const auto& answer : std::exchange(waiting, {})) answer(false);
    }
};

struct SideMenu : ManagerTest {
    SideMenu() {
        RegisterFoundationPanels();
        RegisterNavigationPanels();
        AddFoundationOverlays(machine.world);
        object = &machine.interface.AddCanvas(machine.scene, "Side");
        sideMenu = engine::Panels::Self().Load<SideMenuManager>("SideMenu", *object);
        sideMenu->ToggleSideMenu();
        machine.Run(1);
    }
    UI_InputField& Field(const std::string& name) { return *object->FindDeep(name)->Get<UI_InputField>(); }
    // As somebody who types it and goes on.
    void Enter(const std::string& name, const std::string& text) {
        Field(name).SetTextWithoutNotify(text);
        Field(name).onEndEdit.Raise(text);
    }
    template <class T>
    int Count(const engine::Object& below) {
        int count = below.Get<T>() ? 1 : 0;
        for (int i = 0; i < below.ChildCount(); ++i) count += Count<T>(*below.Child(i));
        return count;
    }

    engine::Object* object = nullptr;
    SideMenuManager* sideMenu = nullptr;
};

TEST(SideMenuFilter, LooksAtNamesAndNotes) {
    const auto passes = [](const std::string& name, const std::string& info) {
        SavedataTeam team("T");
        team.Name = name, team.Info = info;
        return TeamList::PassesFilter(team, "Ab");
    };
    EXPECT_TRUE(passes("xAbc", ""));
    EXPECT_TRUE(passes("cd", "xAB"));
    EXPECT_TRUE(passes("", "")) << "what has no text is never hidden";
    EXPECT_FALSE(passes("cd", "ef"));
}

TEST_F(SideMenu, ListsWhatBelongsToTheUser) {
    const auto isListed = [&](const std::string& owner, WorkflowStatus status) {
        SavedataTeam other("X");
        other.OwnerID = owner, other.WFStatus = status;
        return sideMenu->VisibleInSideMenu(other);
    };
    EXPECT_TRUE(isListed("", WorkflowStatus::ARCHIVED));
    EXPECT_FALSE(isListed("1002", WorkflowStatus::DEFAULT));
    EXPECT_FALSE(isListed("", WorkflowStatus::DELETED));
    kit->WFStatus = WorkflowStatus::ARCHIVED;
    EXPECT_FALSE(SideMenuManager::VisibleInSideMenu(*kit));
}

TEST_F(SideMenu, TheHeaderOfABundleChangesNoTeam) {
    sideMenu->SelectTeam(team);
    Enter("SetupTab_TeamNameInput", "Lupi Rossi");
    EXPECT_EQ(Load()->GetTeamByID("T")->Name, "Lupi Rossi");
    Enter("SetupTab_TeamNameInput", " ");
    EXPECT_EQ(Field("SetupTab_TeamNameInput").Text(), "Lupi Rossi") << "a team has a name";

    sideMenu->SelectCustomBundle(bundle);
    EXPECT_FALSE(Field("SetupTab_TeamNameInput").IsInteractable());
    Enter("SetupTab_TeamNameInput", "Away");
    Enter("SetupTab_TeamInfoInput", "Details");
    EXPECT_EQ(team->Name, "Lupi Rossi");
    EXPECT_EQ(team->Info, "");
    Enter("BundleNameInputField", "Home 27");
    EXPECT_EQ(Load()->GetCustomBundleByID("B")->Name, "Home 27");
}

TEST_F(SideMenu, ABundleBuiltAgainShowsEachDesignOnce) {
    const auto check = std::make_shared<SlowCheck>();
    sideMenu->SelectTeam(team);
    sideMenu->SelectCustomBundle(bundle);
    sideMenu->CompileCustomBundleContentPanel(bundle, true);
    check->Answer();
    machine.Run(0.1);
    EXPECT_EQ(Count<SideMenuCustomOrCustomBundleButtonBehaviour>(*object), 1);
}

TEST_F(SideMenu, ThePressThatEndsTheTypingStillFindsItsTile) {
    sideMenu->SelectTeam(team);
    sideMenu->SelectCustomBundle(bundle);
    const engine::Ref<engine::Component> tile = object->GetInChildren<SideMenuCustomOrCustomBundleButtonBehaviour>();
    Enter("BundleDetailsInputField", "For the cup");
    EXPECT_EQ(Load()->GetCustomBundleByID("B")->Details, "For the cup");
    EXPECT_TRUE(tile);
}

TEST_F(SideMenu, ARenamedKitIsStoredAlsoWhenItsTileIsGone) {
    sideMenu->SelectTeam(team);
    sideMenu->SelectKit(kit);
    sideMenu->ClearInstantiatedButtons();
    Enter("SetupTab_KitNameInput", "  Travel  ");
    EXPECT_EQ(Load()->GetKitByID("K")->kitName, "Travel");
    kit->SetCloudSyncStatus(Enums::CloudSyncStatus::Synced);
    Enter("SetupTab_KitNameInput", "   ");
    EXPECT_EQ(kit->kitName, "Travel");
    Enter("SetupTab_KitNameInput", "Travel");
    EXPECT_EQ(kit->Status, Enums::CloudSyncStatus::Synced) << "nothing was edited";
}

TEST_F(SideMenu, AKitInItsWorkflowKeepsItsName) {
    sideMenu->SelectTeam(team);
    for (const auto& [name, status, canEdit] : {std::tuple{"Home", WorkflowStatus::DEFAULT, true},
                                                {"Home", WorkflowStatus::PUBLISHED, false},
                                                {"", WorkflowStatus::PUBLISHED, true}}) {
        kit->kitName = name;
        kit->WFStatus = status;
        sideMenu->CompileKitForm(kit);
        for (const char* field : {"SetupTab_KitNameInput", "SetupTab_KitInfoInput", "SetupTab_KitDetailsInput"})
            EXPECT_EQ(Field(field).IsUsable(), canEdit) << field << " " << name << int(status);
    }
}

TEST_F(SideMenu, WhoeverTypesInAFormIsEditingItsSave) {
    sideMenu->SelectTeam(team);
    sideMenu->SelectKit(kit);
    machine.Run(0.5);
    EXPECT_FALSE(sideMenu->IsUserEditingSave(*kit));
    for (const char* name : {"SetupTab_KitNameInput", "SetupTab_KitInfoInput", "SetupTab_KitDetailsInput"}) {
        Field(name).StartEditing();
        EXPECT_TRUE(sideMenu->IsUserEditingSave(*kit)) << name;
        EXPECT_FALSE(sideMenu->IsUserEditingSave(*team)) << name;
        for (const engine::Key key : {engine::Key::Enter, engine::Key::Escape}) {
            Field(name).StartEditing();
            machine.interface.GetInput().Add({.kind = engine::InputEvent::Kind::KeyDown, .key = key});
            machine.Step();
            EXPECT_FALSE(sideMenu->IsUserEditingSave(*kit)) << name << " is finished";
        }
    }
}

TEST_F(SideMenu, FiveHundredTeamsTakeNoMoreTilesThanTheScreenHasRoomFor) {
    auto& teams = manager->CurrentSavedata().GetAllTeams();
    for (int i = 0; i < 500; ++i) {
        teams.push_back(std::make_shared<SavedataTeam>("T" + std::to_string(i)));
        teams.back()->Name = "Team " + std::to_string(i);
    }
    sideMenu->CompileTeamSelectionPanel();
    auto& list = *object->FindDeep("teams")->Get<engine::RecyclingList>();
    EXPECT_EQ(list.Count(), 126);
    for (float offset = 0; offset < list.Room().y; offset += 400) list.SetOffset({0, offset});
    EXPECT_LT(Count<TeamButtonBehaviour>(*object), 48);
}

TEST_F(SideMenu, AFailedCopyLeavesNoEmptyBundle) {
    custom->customID.clear();  // such a design cannot be copied
    sideMenu->SelectTeam(team);
    sideMenu->OfferCopy({.custom = custom});
    sideMenu->OnPlusSetupButtonPressed();
    machine.Run(1);
    machine.world.Root().FindDeep("inputField")->Get<UI_InputField>()->SetText("Copies");
    ModalManager::Self()->OnConfirmPressed();
    machine.Run(1);
    EXPECT_EQ(team->GetCustomBundles().size(), 1u);
    EXPECT_FALSE(sideMenu->HasOfferedCopy());
}

TEST_F(SideMenu, ACategoryIsOfferedOnce) {
    const auto add = [&](CustomCategory category, int number) {
        const auto design = std::make_shared<SavedataCustom>();
        design->category = category, design->numberByCategory = number;
        bundle->AddCustom(design);
    };
    add(CustomCategory::HOME, 0), add(CustomCategory::GOALKEEPER, 1), add(CustomCategory::GOALKEEPER, 3);
    sideMenu->SelectTeam(team);
    sideMenu->SelectCustomBundle(bundle);
    std::string offered;
    for (const auto& [text, number] : sideMenu->CustomCategoryToText()) offered += text + ", ";
    EXPECT_EQ(offered, "No category, Away, Third, Goalkeeper 2, Libero 1, Libero 2, ");
}

// The other devices of the shop would ask again.
TEST_F(SideMenu, VersionsThatTheUserHasTakenOverAreSent) {
    for (const bool isAgreed : {true, false})
        for (const auto status : {WorkflowStatus::DEFAULT, WorkflowStatus::WAITING_REVIEW}) {
            SCOPED_TRACE(engine::MemberName(status));
            const auto check = std::make_shared<SlowCheck>();
            bundle->WFStatus = WorkflowStatus::DEFAULT;
            bundle->Status = Status::Synced;
            custom->outdateHandler = check;
            check->hasUpdate = true;
            sideMenu->SelectTeam(team);
            sideMenu->CompileCustomBundleContentPanel(bundle, false, isAgreed);
            check->hasUpdate = false;  // as a check that finds nothing leaves it
            bundle->WFStatus = status;
            check->Answer();
            const bool isSent = isAgreed && status == WorkflowStatus::DEFAULT;
            EXPECT_EQ(bundle->Status, isSent ? Status::EditedLocally : Status::Synced);
        }
}

TEST_F(SideMenu, ADownloadedBundleKeepsTheChosenDesignChosen) {
    sideMenu->SelectTeam(team);
    sideMenu->SelectCustomBundle(bundle);
    sideMenu->SelectCustom(custom);
    Download(bundle);
    sideMenu->CompileCustomBundleContentPanel(bundle, true);
    Enter("SetupTab_SetupDetailsInput", "Long sleeves");
    EXPECT_EQ(Load()->GetCustomBundleByID("B")->Customs[0]->Details, "Long sleeves");

    const auto emptied = Load()->GetCustomBundleByID("B");
    emptied->Customs.clear();
    Download(emptied);
    sideMenu->CompileCustomBundleContentPanel(bundle, true);
    EXPECT_EQ(sideMenu->Selected<SavedataCustom>(), nullptr);
}

TEST_F(SideMenu, ARefreshLeavesWhatIsBeingTyped) {
    sideMenu->SelectTeam(team);
    sideMenu->SelectKit(kit);
    machine.Run(0.5);
    for (const char* name : {"SetupTab_KitDetailsInput", "SetupTab_TeamNameInput"}) {
        Field(name).StartEditing();
        Field(name).SetText("Half a wor");
        sideMenu->CompileSelectedTeamContentPanel(true);
        EXPECT_EQ(Field(name).Text(), "Half a wor") << name;
    }
}

TEST_F(SideMenu, AKitWithoutANameIsAskedForOneOnce) {
    kit->SetName("");
    sideMenu->SelectTeam(team);
    sideMenu->SelectKit(kit);
    machine.Run(0.5);
    Field("SetupTab_KitNameInput").StartEditing();
    machine.Run(1);
    ASSERT_TRUE(ModalManager::Self()->IsAsking());
    ModalManager::Self()->OnCancelPressed();
    machine.Run(1);
    EXPECT_FALSE(ModalManager::Self()->IsAsking());
}

}  // namespace
}  // namespace ostrel
