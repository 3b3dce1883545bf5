#include "engine/ui/panels/panels.h"

#include "engine/core/fields.h"
#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/records/named_enum.h"
#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/screen_test.h"

namespace engine {
namespace {

NAMED_ENUM(Side, LEFT = 0, RIGHT = 4)

class Inbox : public Component {
public:
    UI_PARTS(Label, title);
    UI_PARTS(Button, accept);
    UI_PARTS(Numbered<Object>, rows);
    UI_PARTS(Template, cell);
    float pressTime = 0.5f;
    bool isOpen = false;
    Side side = Side::LEFT;
    std::string textWhenWoken;
    UI_FIELDS(pressTime, isOpen, side)
    void OnWake() override { textWhenWoken = title ? title->Text() : ""; }
};

class PanelsTest : public ScreenTest {
protected:
    PanelsTest() {
        panels.SetFolder(folder);
        panels.AddComponent<Inbox>("Inbox");
    }
    ~PanelsTest() override {
        panels.SetTexts({});
        panels.SetFolder("data/ui");
    }
    Object* Load(const std::string& text) {
        EXPECT_TRUE(WriteFileAtomically(JoinPath(folder, "Test.xml"), text));
        panels.SetFolder(folder);  // forgets what it has read
        LogBook::Shared().Clear();
        Object* object = panels.Load("Test", canvas);
        Step();
        return object;
    }
    Panels& panels = Panels::Self();
    TemporaryFolder temporary;
    std::string folder = temporary.Path();
};

TEST_F(PanelsTest, ComponentsFindTheirPartsByName) {
    std::string language = "en";
    panels.SetTexts([&](const std::string& key) { return language + ":" + key; });
    Object* panel = Load(R"(<panel name="StoreInbox" component="Inbox" pressTime="0.8" isOpen="true" side="RIGHT">
  <panel><label name="title" text="@INBOX_TITLE"/></panel>
  <button name="accept" text="Accept"/>
  <panel name="rows1"/><panel name="rows2"/>
  <template name="cell"><button text="@ROW" component="Inbox" without="title accept rows1 cell"/></template>
</panel>)");
    ASSERT_TRUE(panel);
    EXPECT_EQ(LogBook::Shared().Lines().size(), 0u);
    auto* inbox = panel->Get<Inbox>();
    ASSERT_TRUE(inbox && inbox->title && inbox->accept && inbox->cell);
    EXPECT_EQ(inbox->rows.size(), 2u);
    EXPECT_TRUE(inbox->pressTime == 0.8f && inbox->isOpen && inbox->side == Side::RIGHT);
    EXPECT_EQ(inbox->textWhenWoken, "en:INBOX_TITLE");  // all is there when it wakes

    Object* cell = Instantiate(*inbox->cell, canvas);
    language = "it";
    cell->SetActive(false);
    panels.RefreshTexts();
    EXPECT_EQ(inbox->title->Text(), "it:INBOX_TITLE");
    EXPECT_EQ(cell->Get<Button>()->Text(), "en:ROW");
    cell->SetActive(true);
    EXPECT_EQ(cell->Get<Button>()->Text(), "it:ROW");
}

TEST_F(PanelsTest, MistakesAreErrorsWithTheirLine) {
    const struct {
        const char* text;
        const char* expected;
    } cases[] = {
        {"<panel>\n<buton/></panel>", "Test.xml:2: there is no element <buton>"},
        {"<panel>\n\n<button texts=\"a\"/></panel>", "Test.xml:3: <button> has no attribute \"texts\""},
        {"<panel\n style=\"nice\"/>", "Test.xml:1: the theme does not know style=\"nice\""},
        {"<button icon=\"unicorn\"/>", "the theme does not know icon=\"unicorn\""},
        {"<panel size=\"12\"/>", "size=\"12\" is not the right number of numbers"},
        {"<panel anchors=\"up\"/>", "anchors=\"up\" is none of stretch, top"},
        {"<panel component=\"Outbox\"/>", "there is no component \"Outbox\""},
        {"<panel component=\"Inbox\" without=\"accept rows1 cell\"/>", "there is no \"title\" for Inbox"},
        {"<panel component=\"Inbox\" without=\"accept rows1 cell\"><panel name=\"title\"/></panel>",
         "of another kind is \"title\" for Inbox"},
        {"<panel component=\"Inbox\" side=\"UP\" without=\"title accept rows1 cell\"/>", "side has no member \"UP\""},
        {"<list cell=\"Nowhere\"/>", "there is no template \"Nowhere\""},
        {"<panel>\n<include file=\"Nowhere\"/></panel>", "There is no panel"},
        {"<panel>\n<panel>\n</panel>", "Test.xml:"},
    };
    for (const auto& test : cases) {
        const int before = panels.ErrorCount();
        Object* panel = Load(test.text);
        EXPECT_TRUE(LogBook::Shared().Has(LogLevel::Error, test.expected)) << test.text;
        EXPECT_EQ(panels.ErrorCount(), before + 1) << test.text;
        if (panel) panel->Destroy();
    }
}

TEST_F(PanelsTest, AComponentThatMissesAPartIsLeftOut) {
    const Object* panel = Load(R"(<panel component="Inbox" without="accept rows1 cell"><label name="titel"/></panel>)");
    EXPECT_EQ(panel->Get<Inbox>(), nullptr);
}

TEST_F(PanelsTest, LabelsReadTagsOnlyWhereAsked) {
    const Object* panel = Load(R"(<panel><label name="plain"/><label name="marked" tags="true"/></panel>)");
    Label &plain = *panel->Find("plain")->Get<Label>(), &marked = *panel->Find("marked")->Get<Label>();
    const std::string name = "<size=400%>A<b>B<lt>";
    plain.SetText(name);
    marked.SetText("<i>" + EscapeTags(name) + "</i>");
    EXPECT_EQ(plain.ShownText(), name);
    EXPECT_EQ(marked.ShownText(), name);
}

TEST_F(PanelsTest, AGridFollowsItsSetters) {
    const Object* panel =
        Load(R"(<panel anchors="top" layout="grid" columns="1" cell="50 50"><panel/><panel/></panel>)");
    auto& grid = *panel->Get<GridLayout>();
    const auto height = [&] { return Step(), panel->GetRect().Size().y; };
    grid.SetCell({50, 80});
    EXPECT_EQ(height(), 160);
    grid.SetSpacing(10);
    EXPECT_EQ(height(), 170);
    grid.SetPadding({0, 5, 0, 5});
    EXPECT_EQ(height(), 180);
}

TEST_F(PanelsTest, ObjectsLieWhereTheFileSays) {
    const struct {
        const char* attributes;
        Box expected;  // on a canvas of 1920 by 1080
    } cases[] = {
        {"", {0, 0, 1920, 1080}},
        {"margins=\"10\"", {10, 10, 1900, 1060}},
        {"margins=\"10 20 30 40\"", {10, 40, 1880, 1020}},
        {"anchors=\"top\" height=\"64\" margins=\"48 0\"", {48, 1016, 1824, 64}},
        {"anchors=\"right\" width=\"480\" margins=\"24\"", {1416, 24, 480, 1032}},
        {"anchors=\"bottom-right\" size=\"200 64\" margins=\"0 0 32 24\"", {1688, 24, 200, 64}},
        {"anchors=\"bottom-right\" size=\"200 64\" margins=\"0 0 32 24\" pivot=\"0.5 0.5\"", {1688, 24, 200, 64}},
        {"anchors=\"centre\" size=\"200 100\" position=\"10 20\"", {870, 510, 200, 100}},
        {"size=\"200 100\"", {0, 980, 200, 100}},
        {"anchors=\"0 0 0.5 1\"", {0, 0, 960, 1080}},
        {"anchors=\"bottom-right\" layout=\"vertical\" padding=\"10\"", {1780, 0, 140, 70}},
    };
    for (const auto& test : cases) {
        Object* panel = Load("<panel " + std::string(test.attributes) + "><panel size=\"120 50\"/></panel>");
        ASSERT_TRUE(panel) << test.attributes;
        EXPECT_EQ(panel->GetRect().ToCanvas().Around(panel->GetRect().Local()), test.expected) << test.attributes;
        panel->Destroy();
    }
}

TEST_F(PanelsTest, AGroundReachesTheEdgesOfAWindowThatChanges) {
    const auto device = Device::CreateOffscreen();
    ASSERT_TRUE(device);
    for (const bool isGround : {true, false}) {
        interface.SetScreen(1920, 1080);
        Object* panel = Load(isGround ? R"(<panel style="paper" ground="true"/>)" : R"(<panel style="paper"/>)");
        interface.SetScreen(1920, 1010);  // maximised below a title bar: the canvas keeps its size
        Step();
        RenderTarget target(1920, 1010);
        interface.Draw(&target);
        for (const int x : {1, 1918}) {
            EXPECT_EQ(target.ReadBack(x, 500, 1, 1).At(0, 0).a, isGround ? 255 : 0) << x;
            EXPECT_EQ(interface.GetPointer().Hit(interface.ToCanvas({x, 500})), isGround ? panel : nullptr) << x;
        }
        panel->Destroy();
    }
}

TEST_F(PanelsTest, NarrowScreensLeaveOutWhatTheyCan) {
    Object* panel = Load(R"(<panel layout="horizontal">
  <button name="pdf" text="Brochure" icon="file-pdf" compact="true"/>
  <label name="wide" shown="wide"/><label name="narrow" shown="narrow"/></panel>)");
    const auto seen = [&](int width, int height) {
        interface.SetScreen(width, height);
        Step();
        return std::string(panel->Find("pdf")->GetRect().Size().x > 56 ? "text " : "icon ") +
               (panel->Find("wide")->IsActive() ? "wide" : "") + (panel->Find("narrow")->IsActive() ? "narrow" : "");
    };
    EXPECT_EQ(seen(1920, 1080), "text wide");
    EXPECT_EQ(seen(2048, 1536), "icon narrow");
    EXPECT_EQ(seen(1280, 800), "text wide");
}

TEST_F(PanelsTest, ElementsCanBeReplaced) {
    const Panels::Builder before = panels.GetElement("button");
    panels.SetElement("button", [&](Element& element) {
        before(element);
        element.GetObject().Get<Button>()->SetText("mine " + element.Text("extra"));
    });
    Object* panel = Load("<button text=\"theirs\" extra=\"1\"/>");
    panels.SetElement("button", before);
    EXPECT_EQ(panel->Get<Button>()->Text(), "mine 1");
}

TEST_F(PanelsTest, TheGalleryLoads) {
    panels.SetFolder("data/ui");
    const int before = panels.ErrorCount();
    for (const std::string& name : panels.Names()) {
        if (!name.starts_with("Gallery")) continue;  // others need components of the application
        EXPECT_TRUE(panels.Load(name, canvas)) << name;
    }
    Step(3);
    EXPECT_EQ(panels.ErrorCount(), before);
}

}  // namespace
}  // namespace engine
