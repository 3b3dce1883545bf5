#include "export/brochure/pdf_share_canvas_behaviour.h"

#include "export/export_panels.h"
#include "export/test_exports.h"

namespace ostrel {
namespace {

using engine::HttpReply;

struct BrochurePanel : ExportsTest {
    PDFShareCanvasBehaviour* panel = nullptr;

    BrochurePanel() {
        RegisterExportPanels();
        AddExports(machine.scene);
        panel = PDFShareCanvasBehaviour::Self();
        users->GetCurrentUserData()->PriceList = "p1";
    }
    void Show(IBrochurePanel::Request request) {
        if (!request.team) request.team = team;
        panel->Show(std::move(request));
        machine.Run(0.5);
    }
    engine::Object& Part(const char* name) { return *panel->GetObject().FindDeep(name); }
    UI_InputField& Field(const char* name) { return *Part(name).Get<UI_InputField>(); }
    void Press(const char* name) { Part(name).Get<UI_ButtonBase>()->onClick.Raise(); }
    void Share() {
        texts.asked.clear();
        Field("EmailInput").SetText("anna@example.org");
        Press("shareBrochure");
        machine.Run(3);
    }
    void EnterNote(const std::string& text) { Field("pdfNotes").onEndEdit.Raise(text); }
};

TEST_F(BrochurePanel, SharesOneFileAndLetsTheTeamGo) {
    Show({.kits = {kit}, .showPrices = true});
    EXPECT_TRUE(panel->Holds(*team, SaveUse::Brochure) && panel->Holds(*kit, SaveUse::Brochure) &&
                !panel->Holds(*bundle, SaveUse::Brochure));
    Share();
    EXPECT_EQ(Requests("/prices"), 2);
    EXPECT_EQ(Requests("/pdf"), 1);
    const OstrelPDF sent = engine::json::Read<OstrelPDF>(Sent("/pdf")).value();
    EXPECT_EQ(sent.ThemeId, 301);
    EXPECT_EQ(sent.pdfNote, "By May");
    EXPECT_TRUE(sent.Kits[0].SubKits[1].SellAsKit);
    ASSERT_EQ(machine.shareSheet.calls.size(), 1u);
    EXPECT_EQ(engine::FileName(machine.shareSheet.calls[0].path), "CL0000008_DemoSport_Lupi.pdf");
    EXPECT_EQ(machine.shareSheet.calls[0].subject, "Brochure Lupi");
    EXPECT_FALSE(panel->IsOpen() || dialogs->IsLoading() || panel->Holds(*team, SaveUse::Brochure));

    Show({.team = std::make_shared<SavedataTeam>("other"), .customBundles = {bundle}});
    EXPECT_EQ(Field("EmailInput").Text(), "anna@example.org") << "the last one used";
    EXPECT_EQ(Requests("/themes"), 1);

    users->GetCurrentUserData()->StoreID = "another shop";
    Show({.team = std::make_shared<SavedataTeam>("theirs"), .customBundles = {bundle}});
    EXPECT_EQ(Field("EmailInput").Text(), "");
}

TEST_F(BrochurePanel, EveryFailureEndsInADialogOverTheForm) {
    struct Case {
        const char* service;
        HttpReply reply;
        const char* told;
    };
    Show({.kits = {kit}, .showPrices = true});
    for (const Case& c : {Case{"/date", HttpReply::Failure("no route"), "PDF_CONNECTION_REQUIRED"},
                          Case{"/prices", HttpReply::Answer(500), "PDF_PRICES_NOT_LOADED"},
                          Case{"/pdf", HttpReply::Failure("time-out"), "PDF_GENERATION_ERROR"},
                          Case{"/pdf", HttpReply::Answer(200, "<html>"), "PDF_GENERATION_ERROR"}}) {
        const HttpReply usual = std::exchange(replies[c.service], c.reply);
        Share();
        EXPECT_TRUE(texts.Has(c.told) && WasTold()) << c.service;
        EXPECT_TRUE(panel->IsOpen() && Field("EmailInput").IsInteractable()) << c.service;
        replies[c.service] = usual;
    }
    users->GetCurrentUserData()->PriceList.clear();
    Share();
    EXPECT_TRUE(texts.Has("PDF_PRICES_NOT_LOADED") && WasTold()) << "no list of shops has come yet";
    EXPECT_TRUE(machine.shareSheet.calls.empty());
}

TEST_F(BrochurePanel, AsksTenTimesForThemesAndDoesWithout) {
    replies["/themes"] = HttpReply::Answer(500);
    Show({.kits = {kit}});
    machine.Run(40);
    EXPECT_FALSE(Part("GetThemeListErrorText").IsActive());
    machine.Run(20);
    EXPECT_EQ(Requests("/themes"), 10);
    EXPECT_TRUE(Part("GetThemeListErrorText").IsActive());
    Share();
    EXPECT_THAT(Sent("/pdf"), testing::HasSubstr("\"ThemeId\":222"));
}

TEST_F(BrochurePanel, StoresTheNoteOfOneSaveAndRemembersThatOfSeveral) {
    const auto kitWithoutCode = [](const char* id) {
        const auto other = std::make_shared<SavedataKit>();
        other->ID = other->kitName = other->PDFNotes = id;
        return other;
    };
    const auto first = kitWithoutCode("A"), second = kitWithoutCode("B");
    Show({.kits = {kit, first}});
    EXPECT_EQ(Field("pdfNotes").Text(), "Home CL0000008\nBy May\n\nA \nA");
    EnterNote("Both");
    Show({.kits = {first, kit}});
    EXPECT_EQ(Field("pdfNotes").Text(), "Both");
    Show({.kits = {second, kit}});
    EXPECT_NE(Field("pdfNotes").Text(), "Both");

    Show({.kits = {kit}});
    EnterNote("By June");
    EXPECT_EQ(Load()->GetKitByID("K")->PDFNotes, "By June");

    kit->CSPatchWorkflow = Enums::CSPatchWorkflow::CSLAB;
    kit->WFStatus = WorkflowStatus::REVIEW;  // the laboratory's copy is not to change
    Show({.kits = {kit}});
    EXPECT_EQ(Field("pdfNotes").Text(), "By June");
    EnterNote("By July");
    EXPECT_EQ(kit->PDFNotes, "By June");
    Show({.kits = {kit}});
    EXPECT_EQ(Field("pdfNotes").Text(), "By July");

    users->GetCurrentUserData()->StoreID = "a colleague's";
    Show({.kits = {kit}});
    EXPECT_EQ(Field("pdfNotes").Text(), "By June");
}

TEST_F(BrochurePanel, ARemovedLogoIsGoneFromTheTeamAndTheDisk) {
    PutInto(*team, "LOGO.png", Png());
    Show({.kits = {kit}});
    ASSERT_TRUE(Part("DeleteTeamLogoButton").IsActive());
    Press("DeleteTeamLogoButton");
    Reply(true);
    EXPECT_EQ(Load()->GetTeamByID("T")->Logo, "");
    bool isGone = false;
    manager->LoadTeamLogo(team, team->Logo, [&isGone](const auto& logo) { isGone = !logo; });
    EXPECT_TRUE(isGone && !manager->FileExists(*team, "LOGO.png"));
    Share();
    EXPECT_THAT(Sent("/pdf"), testing::HasSubstr("\"TeamLogo\":\"\""));
}

TEST_F(BrochurePanel, TheLaboratoryChoosesTheCoversLogoAndLeavesTheTeamItsOwn) {
    users->GetCurrentUserData()->Type = OstrelUserData::UserType::Lab;
    PutInto(*team, "LOGO.png", Png());
    Show({.kits = {kit}});
    Press("DeleteTeamLogoButton");
    Share();
    EXPECT_THAT(Sent("/pdf"), testing::HasSubstr("\"TeamLogo\":\"\""));
    EXPECT_TRUE(team->Logo == "LOGO.png" && manager->FileExists(*team, "LOGO.png"));
    Show({.kits = {kit}});
    EXPECT_TRUE(Part("DeleteTeamLogoButton").IsActive());
}

TEST_F(BrochurePanel, WaitsOnAfterTheWindowWasNotClosedAfterAll) {
    machine.http.SetDelay(
        [](const engine::HttpRequest& request) { return request.address.ends_with("/pdf") ? 500 : 1; });
    Show({.kits = {kit}});
    Share();
    manager->ShowModalBeforeClosing();
    machine.Run(2);
    Reply(false);
    machine.Run(1);
    EXPECT_TRUE(dialogs->IsLoading());

    manager->ShowModalBeforeClosing();
    machine.Run(10);
    EXPECT_EQ(machine.shareSheet.calls.size(), 1u);
    EXPECT_TRUE(ModalManager::Asking()) << "the brochure's end answers no question";
}

TEST_F(BrochurePanel, SigningOutEndsTheRequest) {
    machine.http.SetDelay(
        [](const engine::HttpRequest& request) { return request.address.ends_with("/pdf") ? 200 : 1; });
    Show({.kits = {kit}});
    Share();
    ASSERT_TRUE(dialogs->IsLoading());
    manager->StoreAndCloseOpenEditors();
    machine.Run(10);
    EXPECT_FALSE(panel->IsOpen() || dialogs->IsLoading());
    EXPECT_TRUE(machine.shareSheet.calls.empty());
}

}  // namespace
}  // namespace ostrel
