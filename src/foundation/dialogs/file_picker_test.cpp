#include "foundation/dialogs/file_picker.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/platform/headless.h"
#include "foundation/foundation_panels.h"

namespace ostrel {
namespace {

using testing::ElementsAre;

class FilePickerTest : public testing::Test {
protected:
    FilePickerTest() {
        RegisterFoundationPanels();
        AddFoundationOverlays(machine.world);
        for (const char* file : {"b.PNG", "a.png", "notes.txt", ".hidden.png", "Logos/c.png"})
            EXPECT_TRUE(engine::WriteFileAtomically(engine::JoinPath(folder.Path(), file), "x"));
        machine.Step();
    }
    std::vector<std::string> Rows() {
        machine.Step();
        std::vector<std::string> rows;
        auto& list = *FilePicker::Self()->GetObject().FindDeep("files")->Get<engine::RecyclingList>();
        for (int i = 0; i < list.Count(); ++i) rows.push_back(list.CellOf(i)->Get<UI_ButtonBase>()->Text());
        return rows;
    }
    void Press(int row) {
        auto& list = *FilePicker::Self()->GetObject().FindDeep("files")->Get<engine::RecyclingList>();
        list.CellOf(row)->Get<UI_ButtonBase>()->Click();
        machine.Step();
    }
    UI_ButtonBase& Choose() { return *FilePicker::Self()->GetObject().FindDeep("choose")->Get<UI_ButtonBase>(); }
    engine::Pickers::Answer Note() {
        return [this](std::optional<std::string> path) {
            answers.push_back(path ? engine::FileName(*path) : std::string("nothing"));
        };
    }

    engine::Headless machine;
    engine::TemporaryFolder folder;
    std::vector<std::string> answers;
};

TEST_F(FilePickerTest, LooksForFilesFirstWhereItIsToldTo) {
    setenv("OSTREL_PICK_FROM", (folder / "Logos").c_str(), 1);
    PanelPickers().PickFile({".png"}, Note());
    unsetenv("OSTREL_PICK_FROM");
    EXPECT_THAT(Rows(), ElementsAre("c.png"));
    machine.interface.GetInput().Add({.kind = engine::InputEvent::Kind::KeyDown, .key = engine::Key::Enter});
    machine.Step();
    EXPECT_THAT(answers, ElementsAre("c.png")) << "the focus begins in the list";
}

TEST_F(FilePickerTest, OffersFoldersAndTheFilesThatAreWanted) {
    PanelPickers().PickFile({".png"}, Note());
    FilePicker::Self()->OpenFolder(folder.Path());
    EXPECT_THAT(Rows(), ElementsAre("Logos", "a.png", "b.PNG"));
    EXPECT_FALSE(Choose().IsInteractable());
    Press(1);
    machine.Run(1);
    Press(2);
    Choose().Click();
    EXPECT_THAT(answers, ElementsAre("b.PNG"));

    PanelPickers().PickFile({}, Note());
    EXPECT_THAT(Rows(), ElementsAre("Logos", "a.png", "b.PNG", "notes.txt")) << "it opens where it was left";
    Press(0);
    Press(0);
    EXPECT_FALSE(Choose().IsInteractable()) << "a double press on a folder only opens it";
    machine.Run(1);
    Press(0);
    Press(0);
    EXPECT_THAT(answers, ElementsAre("b.PNG", "c.png")) << "a double press chooses";
}

TEST_F(FilePickerTest, AFolderOpensAtItsTop) {
    for (int i = 100; i < 160; ++i)
        EXPECT_TRUE(engine::WriteFileAtomically(folder / ("Many/" + std::to_string(i) + "/x.png"), "x"));
    PanelPickers().PickFile({}, Note());
    FilePicker::Self()->OpenFolder(folder / "Many");
    machine.Step();
    auto& list = *FilePicker::Self()->GetObject().FindDeep("files")->Get<engine::RecyclingList>();
    list.SetVerticalPosition(0);
    machine.interface.GetFocus().Select(&list.CellOf(59)->GetObject());
    Press(59);
    EXPECT_THAT(Rows(), ElementsAre("x.png"));
    EXPECT_TRUE(machine.interface.GetFocus().Has(list.CellOf(0)->GetObject())) << "Enter goes on there";
    FilePicker::Self()->OpenFolder(folder / "Many");
    EXPECT_EQ(list.Offset().y, 0);
}

TEST_F(FilePickerTest, EveryRequestIsAnsweredOnce) {
    PanelPickers().PickFile({}, Note());
    PanelPickers().PickFolder(Note());
    EXPECT_THAT(answers, ElementsAre("nothing"));
    FilePicker::Self()->OpenFolder(engine::JoinPath(folder.Path(), "Logos"));
    EXPECT_TRUE(Rows().empty());
    Choose().Click();
    EXPECT_FALSE(FilePicker::Self()->OnCancel());
    EXPECT_THAT(answers, ElementsAre("nothing", "Logos"));
}

}  // namespace
}  // namespace ostrel
