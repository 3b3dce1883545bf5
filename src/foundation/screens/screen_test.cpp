#include "foundation/screens/screen.h"

#include <gtest/gtest.h>

#include "engine/core/files/files.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/platform/headless.h"
#include "engine/ui/group.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {
namespace {

class Sheet : public Screen<Sheet> {
public:
    void OnWake() override { ++wakes; }
    UI_PARTS(engine::Object, title);
    int wakes = 0;
};

class LazyScreenTest : public testing::Test {
protected:
    LazyScreenTest() {
        const std::string text = R"(<panel component="Sheet"><panel name="title"/></panel>)";
        EXPECT_TRUE(engine::WriteFileAtomically(engine::JoinPath(folder.Path(), "Sheet.xml"), text));
        engine::Panels::Self().SetFolder(folder.Path());
        engine::Panels::Self().AddComponent<Sheet>("Sheet");
        sheet = AddScreen<Sheet>(machine.scene, "Sheet", layers::kStart);
    }
    ~LazyScreenTest() override { engine::Panels::Self().SetFolder("data/ui"); }
    std::function<void()> Note(const char* what) {
        return [this, what] { notes += what; };
    }
    engine::Headless machine;
    engine::TemporaryFolder folder;
    Sheet* sheet = nullptr;
    std::string notes;
};

TEST_F(LazyScreenTest, IsFoundAtOnceAndBuiltWhenFirstOpened) {
    sheet->Close(Note("closed"));
    machine.Step();
    EXPECT_EQ(notes, "closed");
    EXPECT_EQ(Sheet::Self(), sheet);
    EXPECT_EQ(sheet->GetObject().ChildCount(), 0);
    EXPECT_EQ(sheet->wakes, 0);
    sheet->Open();
    EXPECT_TRUE(sheet->title && sheet->IsOpen());
    sheet->SetOpen(false, true);
    sheet->Open();
    EXPECT_EQ(sheet->GetObject().ChildCount(), 1);
    EXPECT_EQ(sheet->wakes, 1);
}

TEST_F(LazyScreenTest, TheLastOfOpeningAndClosingHolds) {
    sheet->Open(Note("open "));
    machine.Run(1);
    sheet->Close(Note("overtaken "));
    machine.Step();
    EXPECT_FALSE(sheet->IsOpen() || engine::Group::TakesHits(*sheet->title));
    sheet->Open(Note("again "));
    machine.Run(1);
    EXPECT_TRUE(sheet->IsActive() && engine::Group::TakesHits(*sheet->title));
    EXPECT_EQ(engine::Group::Opacity(*sheet->title), 1);
    sheet->Close(Note("one "));
    sheet->Close(Note("two"));
    machine.Run(1);
    EXPECT_FALSE(sheet->IsActive());
    EXPECT_EQ(notes, "open again one two");
}

}  // namespace
}  // namespace ostrel
