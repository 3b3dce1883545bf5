#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/layout.h"
#include "engine/ui/screen_test.h"

namespace engine {
namespace {

using ListsTest = ScreenTest;

TEST_F(ListsTest, ScrollViewMoves) {
    auto* view = Make<ScrollView>({100, 100}, {300, 200});
    view->Content().GetRect().SetHeight(600);
    Step();
    const struct {
        const char* name;
        std::function<void()> act;
        float expected;  // how far the content has moved up
    } cases[] = {
        {"the start", [] {}, 0},
        {"the bottom", [&] { view->SetVerticalPosition(0); }, 400},
        {"beyond the bottom", [&] { view->SetVerticalPosition(-0.2f); }, 400},
        {"the middle", [&] { view->SetVerticalPosition(0.5f); }, 200},
        {"wheel towards the user",
         [&] {
             Move(At(*view));
             Send({.kind = InputEvent::Kind::Wheel, .position = {0, -1}});
             Step(10);
         },
         320},
        {"a slow drag down, less the way before it counts",
         [&] { Drag(At(*view, {0.5f, 0.7f}), At(*view, {0.5f, 0.2f}), 100), Step(90); }, 231},
        {"less content", [&] { view->Content().GetRect().SetHeight(300), Step(); }, 100},
        {"all of it fits", [&] { view->Content().GetRect().SetHeight(100), Step(); }, 0},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_NEAR(view->Offset().y, test.expected, 1) << test.name;
    }
    EXPECT_EQ(view->VerticalPosition(), 1);
}

TEST_F(ListsTest, AMouseThatSlipsOnAButtonPressesItWhereNothingScrolls) {
    auto* view = Make<ScrollView>({100, 100}, {300, 200});
    view->Content().Add<VerticalLayout>();
    view->Content().Add<ContentFit>();
    Object& row = *view->Content().AddChild("row");
    row.AddRect();
    auto* button = row.Add<Button>();
    button->SetText("Row");
    button->onClick.Add(button, [&] { Note("click"); });
    for (const auto& [height, expected] : {std::pair{56.0f, "click"}, {500.0f, ""}}) {
        button->SetHeight(height);
        Step();
        Drag(At(*view, {0.3f, 0.9f}), At(*view, {0.3f, 0.8f}));
        EXPECT_EQ(Notes(), expected) << height;
    }
}

TEST_F(ListsTest, TheKeyboardScrollsAlong) {
    auto* view = Make<ScrollView>({100, 100}, {300, 200});
    view->Content().Add<VerticalLayout>()->SetSpacing(10);
    view->Content().Add<ContentFit>();
    for (int i = 0; i < 6; ++i) {
        Object& row = *view->Content().AddChild("row");
        row.AddRect();
        row.Add<Button>()->SetText("Row");
    }
    Step();
    for (int i = 0; i < 5; ++i) PressKey(Key::Tab);
    Step(10);
    EXPECT_NEAR(view->Offset().y, 5 * 66 - 10 + 16 - 200, 1);

    view->SetVerticalPosition(1);
    Object& last = *view->Content().Child(5);
    last.GetRect().SetScale({0, 0});  // it grows into its place
    view->ShowChild(last);
    Step(10);
    EXPECT_NEAR(view->Offset().y, 6 * 66 - 10 - 200, 1);
    last.GetRect().SetScale({1, 1});

    auto* beside = Make<Button>({450, 320}, {100, 50});
    view->SetVerticalPosition(1);
    interface.GetFocus().Select(&beside->GetObject());
    PressKey(Key::Down);
    EXPECT_TRUE(beside->HasFocus()) << "the rows below it are out of sight";
}

class Revealer : public Component {
public:
    void OnSizeChanged() override { GetObject().Child(0)->SetActive(GetObject().GetRect().Size().x > 400); }
};

TEST_F(ListsTest, WhatAChangeOfSizeSwitchesOnIsLaidOut) {
    Object& list = Make<VerticalLayout>({100, 100}, {300, 200})->GetObject();
    Object& row = *list.AddChild("row");
    row.AddRect();
    row.Add<Button>()->SetText("Row");
    row.SetActive(false);
    list.Add<Revealer>();
    Step();
    list.GetRect().SetWidth(500);
    Step();
    EXPECT_EQ(row.GetRect().Size().x, 500);
}

class Counter : public Graphic {
public:
    int drawn = 0;
    void Draw(DrawList&, const Box&) override { ++drawn; }
};

TEST_F(ListsTest, ScrollViewDrawsOnlyWhatIsNear) {
    auto* view = Make<ScrollView>({100, 100}, {300, 200});
    view->Content().GetRect().SetHeight(2000);
    Object& far = *view->Content().AddChild("far");
    far.AddRect().SetAnchors({0, 1}, {0, 1});
    far.GetRect().SetPosition({50, -1000});
    auto* counter = far.Add<Counter>();
    const auto drawn = [&] {
        Step();
        return std::exchange(counter->drawn, 0);
    };
    EXPECT_EQ(drawn(), 0);
    far.GetRect().SetPosition({50, -50});  // it comes by itself
    EXPECT_EQ(drawn(), 1);
    far.GetRect().SetPosition({50, -1000});
    EXPECT_EQ(drawn(), 0);
    view->SetOffset({0, 900});
    EXPECT_EQ(drawn(), 1);
}

TEST_F(ListsTest, APressStopsAGlidingListAndPressesNothing) {
    auto* view = Make<ScrollView>({100, 100}, {300, 200});
    view->Content().Add<VerticalLayout>();
    view->Content().Add<ContentFit>();
    for (int i = 0; i < 100; ++i) {
        Object& row = *view->Content().AddChild("row");
        row.AddRect();
        row.Add<Button>()->onClick.Add(view, [this] { Note("pressed"); });
    }
    Step();
    const glm::vec2 low = At(*view, {0.5f, 0.1f}), high = At(*view, {0.5f, 0.9f});
    Drag(low, high);
    const float atRelease = view->Offset().y;
    Step(3);
    EXPECT_GT(view->Offset().y, atRelease) << "it glides";
    Tap(*view);
    const float stopped = view->Offset().y;
    Step(30);
    EXPECT_EQ(view->Offset().y, stopped);
    EXPECT_EQ(Notes(), "");
    Tap(*view);
    EXPECT_EQ(Notes(), "pressed") << "at rest";

    Drag(low, high);
    Drag(low, high);  // the second begins with the press that stops the first
    EXPECT_GT(view->Offset().y, stopped + 200);
    Step(90);
    Drag(low, high);
    Step(45);  // nobody sees it move any more
    Tap(*view);
    EXPECT_EQ(Notes(), "pressed");
}

TEST_F(ListsTest, LongTextsScroll) {
    auto* view = Make<ScrollView>({100, 100}, {300, 300});
    view->Content().GetRect().SetHeight(900);
    auto* field = view->Content().AddChild("field")->Add<InputField>();
    field->GetObject().AddRect().SetAnchors({0, 1}, {1, 1});
    field->GetRect().SetPivot({0.5f, 1});
    field->GetRect().SetHeight(200);
    field->SetMultiLine(true);
    const auto turn = [&] {
        Move(At(*field));
        Send({.kind = InputEvent::Kind::Wheel, .position = {0, -1}});
        Step(10);
    };
    std::string lines;
    for (int i = 0; i < 40; ++i) lines += "line\n";
    field->SetText(lines);
    Tap(*field, PointerButton::Left);
    const size_t before = field->Caret();
    turn();
    EXPECT_EQ(view->Offset().y, 0) << "the text moves, not what lies around it";
    Tap(*field);
    EXPECT_GT(field->Caret(), before) << "another line lies there now";
    interface.GetFocus().Select(nullptr);
    turn();
    field->SetText("other " + lines);
    Tap(At(*field, {0.5f, 0.9f}));
    EXPECT_EQ(field->Caret(), 10u) << "another text begins at its top";

    field->SetText("short");
    turn();
    EXPECT_GT(view->Offset().y, 0) << "a text that is all there lets the wheel pass";
}

class Rows : public Component, public ListSource {
public:
    std::vector<float> sizes;
    std::shared_ptr<const Template> title = MakeTemplate("title", [](Object& cell) { cell.Add<Label>("header3"); });
    std::shared_ptr<const Template> row = MakeTemplate("row", [](Object& cell) { cell.Add<Label>("body"); });
    int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(sizes.size()); }
    float GetCellViewSize(RecyclingList&, int index) override { return sizes[static_cast<size_t>(index)]; }
    ListCell* GetCellView(RecyclingList& list, int index, int) override {
        ListCell* cell = list.Take(index % 10 == 0 ? title : row);
        cell->Get<Label>()->SetText("Row " + std::to_string(index));
        return cell;
    }
};

class RecyclingListTest : public ScreenTest {
protected:
    RecyclingListTest() {
        rows->sizes.assign(1000, 50);
        list->SetSource(rows, rows);
        list->onVisibilityChanged.Add(list, [this](ListCell& cell) {
            if (!list->IsReloading()) Note(std::to_string(cell.DataIndex()));
        });
        list->ReloadData();
    }
    std::string Shown() {
        return std::to_string(list->FirstVisible()) + "-" + std::to_string(list->LastVisible()) + " at " +
               std::to_string(std::lround(list->Offset().y));
    }
    Rows* rows = Make<Rows>({0, 0}, {10, 10});
    RecyclingList* list = Make<RecyclingList>({100, 100}, {300, 200});
};

TEST_F(RecyclingListTest, ShowsWhatIsThere) {
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
    } cases[] = {
        {"the start", [] {}, "0-3 at 0"},
        {"a little down", [&] { list->SetOffset({0, 25}); }, "0-4 at 25"},
        {"the end", [&] { list->ReloadData(1); }, "996-999 at 49800"},
        {"a row at the top", [&] { list->JumpToDataIndex(500); }, "500-503 at 25000"},
        {"a row at the bottom", [&] { list->JumpToDataIndex(500, 1, 1); }, "497-500 at 24850"},
        {"in half a second", [&] { list->JumpToDataIndex(10, 0, 0, true, 0.5f), Step(20); }, "10-13 at 500"},
        {"fewer rows, the same place", [&] { rows->sizes.assign(12, 50), list->ReloadData(-1); }, "8-11 at 400"},
        {"spacing and padding", [&] { list->spacing = 10, list->padding = {0, 20, 0, 20}, list->ReloadData(0); },
         "0-2 at 0"},
        {"nothing", [&] { list->ClearAll(); }, "-1--1 at 0"},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Shown(), test.expected) << test.name;
    }
}

TEST_F(RecyclingListTest, UsesItsCellsAgain) {
    for (float offset = 0; offset < 20'000; offset += 70) list->SetOffset({0, offset});
    EXPECT_LE(list->Content().ChildCount(), 8);
    ASSERT_TRUE(list->CellOf(list->FirstVisible()));
    EXPECT_EQ(list->CellOf(list->FirstVisible())->Get<Label>()->Text(), "Row " + std::to_string(list->FirstVisible()));
    EXPECT_FALSE(list->CellOf(0));
}

TEST_F(RecyclingListTest, TheFocusStaysOnItsRow) {
    list->SetRows(100, 50, MakeTemplate("row", [](Object& cell) { cell.Add<Button>(); }),
                  [this](int index, ListCell& cell) {
                      auto* button = cell.Get<Button>();
                      button->onClick.RemoveAll();
                      button->onClick.Add(list, [this, index] {
                          Note(std::to_string(index));
                          list->ReloadData(-1);
                      });
                  });
    Object* pressed = &list->CellOf(1)->GetObject();
    interface.GetFocus().Select(pressed);
    for (int i = 0; i < 3; ++i) PressKey(Key::Enter);
    EXPECT_EQ(Notes(), "1 1 1");
    list->SetOffset({0, 2000});  // another row has its cell now, or may get it
    Notes();
    PressKey(Key::Enter);
    EXPECT_EQ(Notes(), "");
}

TEST_F(RecyclingListTest, TheKeyboardReachesEveryRow) {
    Make<Button>({100, 320}, {100, 50});  // right below the list
    list->SetRows(40, 50, MakeTemplate("row", [](Object& cell) { cell.Add<Button>(); }), [](int, ListCell&) {});
    Focus& focus = interface.GetFocus();
    const auto row = [&] {
        const auto* cell = focus.Selected() ? focus.Selected()->Get<ListCell>() : nullptr;
        return cell ? cell->DataIndex() : -1;
    };
    for (const auto& [next, back, with] :
         {std::tuple(Key::Down, Key::Up, Key::None), {Key::Tab, Key::Tab, Key::LeftShift}}) {
        list->ReloadData();
        focus.Select(&list->CellOf(0)->GetObject());
        for (int i = 1; i < 40; ++i) {  // faster than the list can follow
            PressKey(next);
            ASSERT_EQ(row(), i);
        }
        PressKey(next);
        EXPECT_EQ(row(), -1) << "what lies behind it";
        focus.Select(&list->CellOf(39)->GetObject());
        for (int i = 38; i >= 0; --i) {
            PressKey(back, with);
            ASSERT_EQ(row(), i);
        }
    }
}

TEST_F(RecyclingListTest, TellsWhatComesIntoView) {
    EXPECT_EQ(Notes(), "");  // a reload is no reading
    list->SetOffset({0, 60});
    EXPECT_EQ(Notes(), "-1 4 5");
    list->JumpToDataIndex(100);
    EXPECT_EQ(Notes(), "");
}

TEST_F(RecyclingListTest, MeasuresEveryRow) {
    rows->sizes.assign(12, 0);
    int measured = 0;
    list->MeasureAll([&](int index, ListCell& cell, float size) {
        EXPECT_EQ(cell.Get<Label>()->Text(), "Row " + std::to_string(index));
        rows->sizes[static_cast<size_t>(index)] = size + 22;
        ++measured;
    });
    list->ReloadData();
    EXPECT_EQ(measured, 12);
    EXPECT_EQ(Shown(), "0-3 at 0");  // 28 for a line of text, 50 with what the row adds
}

TEST_F(RecyclingListTest, MayBeReloadedByTheCellsThatItShows) {
    list->onVisibilityChanged.Add(list, [this](ListCell& cell) {
        if (cell.DataIndex() != 5) return;
        rows->sizes.assign(3, 100);
        list->ReloadData(0);
    });
    list->SetOffset({0, 100});
    EXPECT_EQ(Shown(), "0-1 at 0");
    EXPECT_EQ(list->CellOf(1)->Get<Label>()->Text(), "Row 1");
}

TEST_F(RecyclingListTest, LabelsKnowTheirSize) {
    auto* label = Make<Label>({100, 400}, {200, 28}, "body");
    label->ChangeStyle([](TextStyle& style) { style.hasTags = true; });
    label->SetText("Home <b>24/25</b>");
    EXPECT_EQ(label->ShownText(), "Home 24/25");
    EXPECT_EQ(label->PreferredSize().y, 28);
    label->SetText(std::string("a long text that does not fit into two hundred units"));
    EXPECT_GE(label->HeightAt(200), 56);
    EXPECT_EQ(label->PreferredSize().y, 28);
}

}  // namespace
}  // namespace engine
