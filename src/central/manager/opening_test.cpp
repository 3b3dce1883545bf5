#include "central/manager/opening.h"

#include <gtest/gtest.h>

#include "central/manager/open_work.h"
#include "engine/platform/headless.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {
namespace {

class OpeningTest : public testing::Test {
protected:
    OpeningTest() {
        RegisterFoundationPanels();
        dialogs = ModalManager::Create(machine.scene);
        machine.Step();
    }
    engine::Routine OpenAfter(double seconds, std::string name) {
        co_await engine::Seconds(seconds);
        opened += name;
    }
    engine::Routine EndWithAnother() {
        co_await engine::Seconds(1);
        Opening::Begin("D", OpenAfter(1, "D"));
        co_await engine::Seconds(2);
        opened += "C";
    }
    engine::Routine AskAndOpen(std::string name) {
        const Question question{std::string("Sure?"), std::string("Now?")};
        const engine::Awaited<bool> isSure = Asked(question);
        if (!co_await isSure) co_return;
        co_await engine::Seconds(1);
        opened += name;
    }
    static bool IsOpening(const std::string& saveID) {
        SavedataKit kit;
        kit.ID = saveID;
        return IOpenWork::IsHeld(kit, SaveUse::Editing);
    }
    void PressEscape() {
        machine.interface.GetInput().Add({.kind = engine::InputEvent::Kind::KeyDown, .key = engine::Key::Escape});
        machine.Step();
    }
    engine::Headless machine;
    ModalManager* dialogs = nullptr;
    std::string opened;
};

TEST_F(OpeningTest, IsSeenFromThePressUntilItEnds) {
    Opening::Begin("A", OpenAfter(2, "A"));
    EXPECT_TRUE(dialogs->IsLoading() && IsOpening("A"));
    EXPECT_FALSE(IsOpening("B"));
    dialogs->HideLoadingPanel();  // as a step does that has shown one of its own
    machine.Step();
    EXPECT_TRUE(dialogs->IsLoading());
    machine.Run(2.1);
    EXPECT_EQ(opened, "A");
    EXPECT_FALSE(dialogs->IsUp() || IsOpening("A"));
    dialogs->ShowLoadingPanel("SYNCING", {}, {}, [] {});  // of somebody else, who takes it down
    machine.Step();
    EXPECT_TRUE(dialogs->IsLoading());
}

TEST_F(OpeningTest, OnlyTheLastChoiceOpens) {
    Opening::Begin("A", OpenAfter(2, "A"));
    Opening::Begin("B", OpenAfter(1, "B"));
    machine.Run(3);
    EXPECT_EQ(opened, "B");
    Opening::Begin("A", OpenAfter(2, "A"));
    dialogs->ShowLoadingPanel("SYNCING");  // of a step that cannot be cut short
    Opening::Begin("B", OpenAfter(1, ""));
    machine.Run(1.1);
    EXPECT_FALSE(dialogs->IsUp());
    Opening::Begin("C", EndWithAnother());
    machine.Run(5);
    EXPECT_EQ(opened, "BD");
}

TEST_F(OpeningTest, IsCalledOff) {
    Opening::Begin("A", OpenAfter(1, "A"));
    machine.Step();
    PressEscape();
    EXPECT_FALSE(dialogs->IsUp() || IsOpening("A"));
    Opening::Begin("B", OpenAfter(1, "B"));
    dialogs->ShowLoadingPanel("SYNCING");  // a step that cannot be cut short
    PressEscape();
    EXPECT_TRUE(IsOpening("B"));
    Opening::CallOff();
    EXPECT_FALSE(dialogs->IsUp() || IsOpening("B"));
    machine.Run(2);
    EXPECT_EQ(opened, "");
}

TEST_F(OpeningTest, GoesOnWhenTheUserConfirms) {
    Opening::Begin("A", AskAndOpen("A"));
    machine.Run(1);
    dialogs->OnConfirmPressed();
    machine.Step();
    EXPECT_TRUE(dialogs->IsLoading());
    machine.Run(1.1);
    EXPECT_EQ(opened, "A");
    for (const bool isReplaced : {false, true}) {
        Opening::Begin("B", AskAndOpen("B"));
        machine.Run(1);
        isReplaced ? Tell(std::string("Other"), std::string("News")) : dialogs->OnCancelPressed();
        machine.Run(1);
        EXPECT_FALSE(IsOpening("B"));
    }
    EXPECT_EQ(opened, "A");
}

}  // namespace
}  // namespace ostrel
