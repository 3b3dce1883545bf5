// The patch tabs over the real core. The areas "Front" and "Back" are 10 by 10 centimetres, and take two patches.
#include <gmock/gmock.h>

#include "accounts/users/ostrel_user_manager.h"
#include "configurator3d/core/configurator_test.h"
#include "configurator3d/ui/custom_configurator_ui_manager.h"
#include "configurator3d/ui/patches/patch_edit_tab.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/panels/panels.h"
#include "logos/browser/logo_browser_manager.h"
#include "logos/library/logo_services.h"
#include "refdata/reference_data.h"

namespace ostrel {
namespace {

struct PatchTabs : ConfiguratorTest {
    CustomConfiguratorUIManager* root = nullptr;
    LogoBrowserManager* browser = nullptr;

    PatchTabs() {
        machine.scene.AddChild("Accounts")->Add<OstrelUserManager>();
        AddLogoManagers(machine.scene);
        RegisterReferencePanels();
        RegisterConfiguratorPanels();
        RegisterLogoBrowserPanels();
        browser = AddScreen<LogoBrowserManager>(machine.scene, "LogoBrowser", layers::kLogoBrowser);
        root = engine::Panels::Self().Load<CustomConfiguratorUIManager>(
            "Configurator", machine.interface.AddCanvas(machine.scene, "Panels"));
        AreaMeta("Back").Position = {0.75f, 0.5f};
    }

    CustomMetadata_AreaPatch& AreaMeta(const char* name) {
        return *range->customProducts[0]->metadata->AreePatch[std::string_view(name) == "Back"];
    }
    template <class T = UI_Button>
    T& Part(const char* name, const char* inside = "SideTabContainerCanvasGroup") {
        return *root->GetObject().FindDeep(inside)->FindDeep(name)->Get<T>();
    }
    bool IsShown(const char* tab) { return Part<CustomConfigurator_TabBase>(tab).IsActive(); }

    void Edit(const char* area) {
        root->OnProductPatchAreaSelectionButtonPressed.Raise();
        machine.Run(0.5);
        logos->PressPattern(AreaMeta(area).Position);
        Part("confirmPatchAreaBtn").Click();
    }
    void Upload(int width, int height) {
        const std::string path = machine.temporary / "logo.png";
        const QuickDisk disk;
        ASSERT_TRUE(engine::WriteFileAtomically(path, engine::EncodePng({width, height, {9, 9, 9, 255}})));
        machine.pickers.AnswerNext(path);
        Part("uploadButton").Click();
        if (!browser->IsOpen()) return;
        browser->GetObject().FindDeep("fromFolders")->Get<UI_Button>()->Click();
        do {
            machine.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        } while (ModalManager::Self()->IsLoading());
    }
    void Enter(engine::InputField& field, const std::string& text) { field.onEndEdit.Raise(text); }
    void ChooseSlot(int index) { Part<engine::Tabs>("patchContainer").SetIndex(index); }

    // As the record has them.
    std::string Logos() const {
        std::string text;
        for (const auto& patch : Record().GetAllPatchLogos(Type::SHIRT, ""))
            text += engine::Format("{0} {1}x{2}; ", patch->AreaName, patch->LogoWidth, patch->LogoHeight);
        return text;
    }
};

TEST_F(PatchTabs, AnAreaIsChosenByFilterTapOrDoubleTap) {
    AreaMeta("Back").PatchType = Enums::PatchTypeEnum::text;
    ASSERT_TRUE(Open("S1"));
    AddLogo("Front", "plain.png");
    root->OnProductPatchAreaSelectionButtonPressed.Raise();
    EXPECT_TRUE(root->GetObject().FindDeep("SideTab_PatchAreaSelection")->FindDeep("warning")->IsActive());

    Part<engine::DropDown>("patchTypeDropdrown").SetIndex(2);
    for (const auto& [area, canConfirm] :
         {std::pair("Back", true), std::pair("Front", false), std::pair("Back", true)}) {
        machine.Run(0.5);
        logos->PressPattern(AreaMeta(area).Position);
        EXPECT_EQ(Part("confirmPatchAreaBtn").IsInteractable(), canConfirm) << area;
    }
    EXPECT_FALSE(IsShown("SideTab_PatchEdit"));
    logos->PressPattern(AreaMeta("Back").Position);
    EXPECT_TRUE(IsShown("SideTab_PatchEdit") && logos->showAreeOn3D && logos->areeShowOnlySel3D);

    Part("backButton", "SideTab_PatchEdit").Click();
    EXPECT_TRUE(IsShown("SideTab_PatchAreaSelection") && logos->showAreeOn3D && !logos->GetSelectedArea());
    EXPECT_EQ(logos->currentFilterPatchArea, Enums::PatchTypeEnum::NONE);
}

TEST_F(PatchTabs, AReplacedLogoKeepsItsSlotWhateverLiesOnOtherAreas) {
    range->customProducts[0]->metadata->maxLogos = 9;
    ASSERT_TRUE(Open("S1"));
    Edit("Back");
    Upload(10, 10);
    Edit("Front");
    EXPECT_FALSE(Part("addPatchButton").IsInteractable());
    Upload(20, 10);
    Part("addPatchButton").Click();
    EXPECT_FALSE(Part("addPatchButton").GetObject().IsActive());
    ChooseSlot(1);
    Upload(20, 10);
    EXPECT_EQ(Logos(), "Back 10x10; Front 10x5; Front 10x5; ");

    Upload(10, 20);
    EXPECT_EQ(Logos(), "Back 10x10; Front 10x5; Front 5x10; ");
    logos->SetPatchLogosOrder(logos->GetLogoPatchByAreaNameAndIndex("Front", 1), 0);
    EXPECT_EQ(Logos(), "Back 10x10; Front 5x10; Front 10x5; ");
    EXPECT_EQ(logos->GetLogoTextureByAreaNameAndIndex("Front", 0)->Height(), 20);

    Part("deleteButton", "SideTab_PatchEdit").Click();
    EXPECT_EQ(Logos(), "Back 10x10; Front 5x10; ");
    ASSERT_TRUE(SaveIntoTeam());
    EXPECT_TRUE(layout.AllRelatedFilesExist(*bundle, "T"));
}

TEST_F(PatchTabs, WhatWasSaidOfALogoHoldsForItsBetterFile) {
    ASSERT_TRUE(Open("S1") && SaveIntoTeam());
    Edit("Front");
    struct Case {
        WorkflowStatus status;
        int height;
        const char* note;
        size_t colours;
    };
    for (const Case& c :
         {Case{WorkflowStatus::DEFAULT, 10, "embroidered", 0}, Case{WorkflowStatus::DEFAULT, 20, "", 0},
          Case{WorkflowStatus::REVIEW, 10, "embroidered", 1}, Case{WorkflowStatus::REVIEW, 20, "embroidered", 1}}) {
        bundle->WFStatus = WorkflowStatus::DEFAULT;
        Upload(20, 10);
        const auto former = logos->GetLogoPatchByAreaNameAndIndex("Front", 0);
        former->PatchNotes = "embroidered";
        former->Colors = {CFColorScrollerData(ColorManager::Self()->GetCustomColorByID("05"))};
        bundle->WFStatus = c.status;
        Upload(20, c.height);
        const auto patch = logos->GetLogoPatchByAreaNameAndIndex("Front", 0);
        EXPECT_NE(patch, former);
        EXPECT_EQ(std::tuple(patch->PatchNotes, patch->Colors.size()), std::tuple(c.note, c.colours))
            << int(c.status) << " " << c.height;
    }
}

TEST_F(PatchTabs, TheLogoLimitHoldsExceptOnTags) {
    range->customProducts[0]->metadata->maxLogos = 1;
    AreaMeta("Back").Name = "BackTagWRU";
    ASSERT_TRUE(Open("S1"));
    Edit("Front");
    Upload(10, 10);
    Edit("Back");
    Upload(10, 10);
    Edit("Front");
    Upload(20, 10);
    EXPECT_FALSE(texts.Has("MAXIMUM_LOGO_QUANTITY_REACHED_TITLE")) << "it takes the place of another";
    Part("addPatchButton").Click();
    ChooseSlot(1);
    Upload(20, 10);
    EXPECT_TRUE(texts.Has("MAXIMUM_LOGO_QUANTITY_REACHED_TITLE"));
    EXPECT_EQ(Logos(), "Front 10x5; BackTagWRU 10x10; ");
}

TEST_F(PatchTabs, ALogoThatCannotBeStoredLeavesTheOldOne) {
    ASSERT_TRUE(Open("S1"));
    Edit("Front");
    Upload(20, 10);
    ChosenLogo logo;
    logo.path = machine.temporary / "logo.png";
    logo.texture = engine::MakeShared<engine::Texture>(engine::Picture(2, 2));
    logo.selectedLogo.emplace().VectorPath = machine.temporary / "gone.pdf";

    EXPECT_FALSE(logos->OnLogoPickerUploaded(logos->GetLogoPatchByAreaNameAndIndex("Front", 0)->ID, "Front", logo));
    EXPECT_TRUE(texts.Has("ERROR_LOGO_NOT_STORED"));
    EXPECT_EQ(Logos(), "Front 10x5; ");
}

// As when the program ends right after the choice.
TEST_F(PatchTabs, APhotoThatIsStillMadeSmallerIsStoredWithItsDesign) {
    ASSERT_TRUE(Open("S1") && SaveIntoTeam());
    Edit("Front");
    Upload(2052, 1026);
    ASSERT_EQ(Logos(), "");
    configurator->CloseConfigurator(false);
    EXPECT_FALSE(configurator->IsOpen());
    EXPECT_EQ(Load()->GetCustomBundleByID("B")->Customs.back()->GetAllPatchLogos(Type::SHIRT, "").size(), 1u);
}

TEST_F(PatchTabs, ALogoMovesAndGrowsInsideItsArea) {
    ASSERT_TRUE(Open("S1"));
    Edit("Front");
    Upload(20, 10);
    const auto patch = logos->GetLogoPatchByAreaNameAndIndex("Front", 0);
    const auto picture = logos->GetLogoTextureByAreaNameAndIndex("Front", 0);
    const auto enterLeadsTo = [this](engine::InputField& from, engine::InputField& to) {
        from.StartEditing();
        machine.interface.GetInput().Add({.kind = engine::InputEvent::Kind::KeyDown, .key = engine::Key::Enter});
        machine.Step();
        return to.IsEditing();
    };
    auto& width = Part<engine::InputField>("logoWidth");
    EXPECT_TRUE(enterLeadsTo(width, Part<engine::InputField>("logoHeight")));
    Part<engine::Tabs>("modes").SetIndex(1);
    auto& across = Part<engine::InputField>("field", "horizontal");
    EXPECT_FALSE(across.IsInteractable()) << "it is as wide as its area";

    patch->SetLogoHeightCM(5.1f);  // a profile may be that far off the logo's proportions
    Enter(width, width.Text());
    EXPECT_FLOAT_EQ(patch->GetLogoHeightCM(), 5.1f) << "nobody has typed anything";

    Enter(width, "4,0");
    for (const auto& [typed, offset] :
         {std::pair("1,5", 1.5f), std::pair("-1.5", -1.5f), std::pair("left", 0.0f), std::pair("99", 3.0f)}) {
        Enter(across, typed);
        EXPECT_NEAR(patch->GetPositionCM().x, offset, 1e-4f) << typed;
    }
    EXPECT_TRUE(enterLeadsTo(across, Part<engine::InputField>("field", "vertical")));
    Part<engine::Slider>("slider", "vertical").SetValue(-4);
    Enter(width, "8");
    EXPECT_NEAR(glm::distance(patch->GetPositionCM(), {1, -3}), 0, 1e-4f);
    Enter(width, "11");
    EXPECT_EQ(width.Text(), "8.0");

    patch->SetLogoWidthCM(12);  // as an older version could leave it
    Enter(width, "");
    EXPECT_EQ(patch->GetPositionCM().x, 0);
    EXPECT_EQ(logos->GetLogoTextureByAreaNameAndIndex("Front", 0), picture) << "its file was read once";
}

TEST_F(PatchTabs, ALogoOfAProfilesSizeGetsItsColoursWhenTheProfilesAreLeft) {
    ASSERT_TRUE(Open("S1"));
    Edit("Front");
    Upload(20, 10);
    const auto patch = logos->GetLogoPatchByAreaNameAndIndex("Front", 0);
    patch->VectorFileName = patch->LogoFileName;
    patch->GeneratedFromVectorFile = true;
    Edit("Front");
    EXPECT_FALSE(Part("logoLibraryButton").GetObject().IsActive()) << "for a guest";

    OstrelUserManager::Self()->GetCurrentUserData()->Type = OstrelUserData::UserType::Store;
    const std::string red = ColorManager::Self()->GetOstrelCFColorByID("02")->hex;
    machine.http.Enqueue(engine::HttpReply::Answer(
        200, R"({"Patches":[{"type":1,"width":"8,0","height":"4","colors":[{"pantoneHex":")" + red + R"("}]}]})"));
    Edit("Front");
    Wait();
    EXPECT_EQ(Part<engine::Badge>("logoLibraryPatchProfilesIndicator").Text(), "1");
    for (const auto& [width, colours] : {std::pair("9", 0u), std::pair("8", 1u)}) {
        Enter(Part<engine::InputField>("logoWidth"), width);
        Part("logoLibraryButton").Click();
        Part("backButton", "SideTab_LogoLibrary").Click();
        EXPECT_EQ(patch->Colors.size(), colours) << width;
        EXPECT_TRUE(IsShown("SideTab_PatchEdit"));
    }

    Part("logoLibraryButton").Click();
    configurator->CloseConfigurator(true);
    EXPECT_FALSE(IsShown("SideTab_LogoLibrary"));
}

TEST_F(PatchTabs, FontColourAndDeleteActOnTheSlotThatIsShown) {
    CustomMetadata_AreaPatch& back = AreaMeta("Back");
    back.PatchType = Enums::PatchTypeEnum::text;
    back.Camera = CameraPositionEnum::SHIRT_BACK_LONG;
    for (const auto& font : FontManager::Self()->fontCatalog.fonts)
        if (font.outlineAvailable && back.AvailableFonts.size() < 2) back.AvailableFonts.push_back(font.fontType);
    ASSERT_TRUE(Open("S1"));
    Edit("Back");
    const auto font = [&](int index) -> engine::Toggle& {
        return *root->GetObject().FindDeep("fontToggleGroup")->Child(index)->Get<engine::Toggle>();
    };
    font(0).SetOn(true);
    for (const bool isOn : {true, false, true}) {
        Part<engine::Toggle>("textOutlineToggle").SetOn(isOn);
        EXPECT_EQ(logos->GetTextPatchByAreaNameAndIndex("Back", 0)->OutlineThicknessMM, isOn ? 2.5f : 0);
    }
    logos->SetFontColor(logos->GetTextPatchByAreaNameAndIndex("Back", 0),
                        ColorManager::Self()->GetCustomColorByID("05"));
    logos->GetTextPatchByAreaNameAndIndex("Back", 0)->PatchNotes = "gold thread";
    font(1).SetOn(true);
    const auto first = logos->GetTextPatchByAreaNameAndIndex("Back", 0);
    EXPECT_EQ(std::tuple(first->FontID, first->FontColorID, first->OutlineColor, first->OutlineThicknessMM),
              std::tuple(back.AvailableFonts[1], "05", "02", 2.5f));
    EXPECT_EQ(first->GetSizeCM(), glm::vec2(10, 10));
    EXPECT_EQ(first->PatchNotes, "gold thread");

    Part("addPatchButton").Click();
    ChooseSlot(1);
    EXPECT_FALSE(font(1).IsOn());
    for (const auto& [cloth, text] : {std::pair("03", "01"), std::pair("08", "09")}) {
        configurator->ApplyAreaColoreColor("Body", cloth);
        font(0).SetOn(true);
        EXPECT_EQ(Part<ColorButtonBehaviour>("textMainColorButton").MyColorData()->pantoneId, text) << cloth;
        Part("deleteButton", "SideTab_PatchEdit").Click();
    }
    EXPECT_THAT(Record().GetAllPatchTexts(Type::SHIRT, "Back"), testing::ElementsAre(first));
    EXPECT_FALSE(font(0).IsOn()) << "it can be chosen again";
}

}  // namespace
}  // namespace ostrel
