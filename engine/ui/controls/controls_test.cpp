#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/tabs.h"
#include "engine/ui/focus_links.h"
#include "engine/ui/group.h"
#include "engine/ui/screen_test.h"

namespace engine {
namespace {

using ControlsTest = ScreenTest;

TEST_F(ControlsTest, ButtonAnswersOnlyWhenItMay) {
    auto* button = Make<Button>({100, 100}, {200, 56});
    auto* group = canvas.Add<Group>();
    button->onClick.Add(button, [&] { Note("click"); });
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
    } cases[] = {
        {"left button", [&] { Tap(*button); }, "click"},
        {"right button", [&] { Tap(*button, PointerButton::Right); }, ""},
        {"beside it",
         [&] {
             Tap(At(*button, {1.2f, 0.5f}));
         },
         ""},
        {"pressed, left, let go",
         [&] {
             Press(At(*button)), Release(At(*button, {1.2f, 0.5f}));
         },
         ""},
        {"Tab and Enter", [&] { PressKey(Key::Tab), PressKey(Key::Enter); }, "click"},
        {"disabled", [&] { button->SetInteractable(false), Tap(*button), PressKey(Key::Enter); }, ""},
        {"disabled, by code", [&] { button->Click(); }, "click"},
        {"a group above is off", [&] { button->SetInteractable(true), group->SetInteractive(false), Tap(*button); },
         ""},
        {"on again", [&] { group->SetInteractive(true), Tap(*button); }, "click"},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Notes(), test.expected) << test.name;
    }
    EXPECT_EQ(button->State(), ControlState::Highlight);
    group->SetInteractive(false);
    EXPECT_EQ(button->State(), ControlState::Disabled);
}

TEST_F(ControlsTest, EnterOnAChosenRowGoesOnWithTheChoice) {
    auto* row = Make<Button>({100, 100}, {200, 56});
    auto* open = Make<Button>({100, 200}, {200, 56});
    row->onClick.Add(row, [&] {
        Note("chosen");
        EnterGoesOn::Link(row->GetObject(), open);
    });
    open->onClick.Add(open, [&] { Note("opened"); });
    PressKey(Key::Tab), PressKey(Key::Enter), PressKey(Key::Enter);
    EXPECT_EQ(Notes(), "chosen opened");
    Tap(*row);
    open->SetInteractable(false);
    PressKey(Key::Enter);
    EXPECT_EQ(Notes(), "chosen chosen");
}

TEST_F(ControlsTest, ListenersMayDestroyTheControlThatCallsThem) {
    auto* button = Make<Button>({100, 100}, {200, 56});
    auto* toggle = Make<Toggle>({100, 200}, {200, 56});
    auto* field = Make<InputField>({100, 300}, {200, 56});
    auto* chooser = Make<DropDown>({100, 400}, {200, 56});
    auto* slider = Make<Slider>({100, 500}, {200, 56});
    chooser->SetOptions({"a", "b"});
    const Ref<Component> controls[] = {button, toggle, field, chooser, slider};
    button->onClick.Add(button, [&] { button->GetObject().Destroy(); });
    toggle->onChanged.Add(toggle, [&](bool) { toggle->GetObject().Destroy(); });
    field->onChanged.Add(field, [&](const std::string&) { field->GetObject().Destroy(); });
    chooser->onChanged.Add(chooser, [&](int) { chooser->GetObject().Destroy(); });
    slider->onChanged.Add(slider, [&](float) { slider->GetObject().Destroy(); });
    Tap(*button);
    Tap(*toggle);
    Tap(*field);
    Type("x");
    Tap(*chooser);
    PressKey(Key::Down);
    PressKey(Key::Enter);
    Tap(At(*slider, {0.7f, 0.5f}));
    for (const auto& control : controls) EXPECT_FALSE(control);
}

TEST_F(ControlsTest, ToggleGroupKeepsOneOn) {
    auto* group = canvas.Add<ToggleGroup>();
    std::vector<Toggle*> toggles;
    for (float i = 0; i < 3; ++i) toggles.push_back(Make<Toggle>({100 + 100 * i, 100}, {48, 48}));
    for (size_t i = 0; i < 3; ++i)
        toggles[i]->onChanged.Add(toggles[i], [this, i](bool on) { Note(std::to_string(i) + (on ? "+" : "-")); });
    group->onChosen.Add(group, [this, group](Toggle*) { Note("=" + std::to_string(group->ChosenIndex())); });
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
    } cases[] = {
        {"first choice", [&] { Tap(*toggles[0]); }, "0+ =0"},
        {"the other one goes off first", [&] { Tap(*toggles[1]); }, "0- 1+ =1"},
        {"the chosen one stays", [&] { Tap(*toggles[1]); }, ""},
        {"by code", [&] { toggles[2]->SetOn(true); }, "1- 2+ =2"},
        {"silently", [&] { toggles[0]->SetOnWithoutNotify(true); }, ""},
        {"to what it is", [&] { toggles[0]->SetOn(true); }, ""},
        {"none, where allowed", [&] { group->allowsNone = true, Tap(*toggles[0]); }, "0- =-1"},
        {"a group that is off", [&] { group->SetEnabled(false), Tap(*toggles[0]), Tap(*toggles[1]); }, "0+ 1+"},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Notes(), test.expected) << test.name;
    }
}

TEST_F(ControlsTest, TabsFollowPointerAndArrows) {
    auto* tabs = Make<Tabs>({100, 100}, {600, 56});
    tabs->SetTexts({"Summary", "Details", "Messages"});
    tabs->onChanged.Add(tabs, [this](int index) { Note(std::to_string(index)); });
    Step();
    Tap(*tabs->Tab(1));
    PressKey(Key::Right);
    PressKey(Key::Right);  // there is none further on
    PressKey(Key::Left);
    EXPECT_EQ(Notes(), "1 2 1");
    tabs->SetIndexWithoutNotify(0);
    EXPECT_EQ(Notes(), "");
    EXPECT_TRUE(tabs->Tab(0)->IsOn() && !tabs->Tab(1)->IsOn());
}

TEST_F(ControlsTest, SliderValues) {
    auto* slider = Make<Slider>({100, 100}, {228, 48});  // the knob's way is 200
    slider->onChanged.Add(slider, [this](float value) { Note(std::to_string(std::lround(value * 10))); });
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
    } cases[] = {
        {"a new range keeps the value", [&] { slider->SetRange(-1, 1); }, ""},
        {"or takes it along", [&] { slider->SetRange(2, 10); }, "20"},
        {"silently", [&] { slider->SetValueWithoutNotify(6); }, ""},
        {"to what it is", [&] { slider->SetValue(6); }, ""},
        {"click",
         [&] {
             Tap(At(*slider, {1, 0.5f}) - glm::vec2(1, 0));
         },
         "100"},
        {"arrow", [&] { slider->SetStep(2), PressKey(Key::Left); }, "80"},
        {"drag in steps",
         [&] {
             Drag(At(*slider, {0.7f, 0.5f}), At(*slider, {0, 0.5f}), 1);
         },
         "20"},
        {"disabled", [&] { slider->SetInteractable(false), Tap(*slider); }, ""},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Notes(), test.expected) << test.name;
    }
}

TEST_F(ControlsTest, InputFieldEditsText) {
    using Steps = std::function<void(InputField&)>;
    const struct {
        const char* name;
        const char* text;
        Steps act;
        const char* expected;
    } cases[] = {
        {"typing goes to the caret", "Riva", [&](auto&) { PressKey(Key::Home), Type("Volley "); }, "Volley Riva"},
        {"the selection is replaced", "Riva", [&](auto& field) { field.StartEditing(), Type("Lido"); }, "Lido"},
        {"erasing takes whole characters", "caffè€",
         [&](auto&) { PressKey(Key::End), PressKey(Key::Backspace), PressKey(Key::Backspace); }, "caff"},
        {"delete, word by word", "one two three",
         [&](auto&) { PressKey(Key::Home), PressKey(Key::Delete, Key::LeftControl), PressKey(Key::Delete); },
         "wo three"},
        {"selecting with Shift", "abcd",
         [&](auto&) { PressKey(Key::End), PressKey(Key::Left, Key::LeftShift), Type("x"); }, "abcx"},
        {"copy and paste", "ab",
         [&](auto&) {
             PressKey(Key::A, Key::LeftControl);
             PressKey(Key::C, Key::LeftControl);
             PressKey(Key::End);
             PressKey(Key::V, Key::LeftControl);
         },
         "abab"},
        {"the limit counts UTF-16 units of what is typed", "", [&](auto& f) { f.SetCharacterLimit(4), Type("a😀bcd"); },
         "a😀b"},
        {"not of what code sets", "", [&](auto& f) { f.SetCharacterLimit(2), f.SetText("longer"), Type("x"); },
         "longer"},
        {"digits", "", [&](auto& f) { f.SetContentType(ContentType::Digits), Type("a1-2.3"); }, "123"},
        {"a number", "", [&](auto& f) { f.SetContentType(ContentType::Decimal), Type("-1.2.3,4-x"); }, "-1.234"},
        {"an address", "", [&](auto& f) { f.SetContentType(ContentType::Email), Type("a b@c"); }, "ab@c"},
        {"pasted lines become one", "", [&](auto&) { Type("a\nb\tc"); }, "a bc"},
        {"Enter starts a line", "a", [&](auto& f) { f.SetMultiLine(true), PressKey(Key::End), PressKey(Key::Enter); },
         "a\n"},
        {"up and down keep the column", "abc\nde\nfgh",
         [&](auto& f) {
             f.SetMultiLine(true), PressKey(Key::End, Key::LeftControl), PressKey(Key::Up), PressKey(Key::Up),
                 Type("X");
         },
         "abXc\nde\nfgh"},
        {"read only", "a", [&](auto& f) { f.isReadOnly = true, Type("b"), PressKey(Key::Backspace); }, "a"},
    };
    for (const auto& test : cases) {
        auto* field = Make<InputField>({100, 100}, {400, 120});
        field->SetText(test.text);
        Tap(At(*field, {0.95f, 0.8f}));
        test.act(*field);
        EXPECT_EQ(field->Text(), test.expected) << test.name;
        field->GetObject().Destroy();
    }
}

TEST_F(ControlsTest, InputFieldSaysWhatHappens) {
    auto* field = Make<InputField>({100, 100}, {400, 56});
    auto* button = Make<Button>({100, 200}, {200, 56});
    field->onSelected.Add(field, [&] { Note("selected"); });
    field->onChanged.Add(field, [&](const std::string& text) { Note("changed:" + text); });
    field->onEndEdit.Add(field, [&](const std::string& text) { Note("ended:" + text); });
    field->onSubmitted.Add(field, [&] { Note("submitted"); });
    field->onDeselected.Add(field, [&] { Note("deselected"); });
    const auto holdEnter = [&] {
        for (const bool isRepeat : {false, true, true, true})
            Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Enter, .isRepeat = isRepeat});
        LetGo(Key::Enter);
    };
    const auto useFinger = [&](glm::vec2 way) {
        using enum InputEvent::Kind;
        const glm::vec2 from = At(*field), to = from + way;
        Send({.kind = PointerDown, .position = from, .isTouch = true});
        Send({.kind = PointerMove, .position = to, .isTouch = true});
        Send({.kind = PointerUp, .position = to, .isTouch = true});
    };
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
    } cases[] = {
        {"a finger that moves on",
         [&] {
             useFinger({0, 200});
         },
         ""},
        {"a finger that does not",
         [&] {
             useFinger({0, 0});
         },
         "selected"},
        {"a press of the mouse elsewhere",
         [&] {
             Tap({5, 5});
         },
         "ended: deselected"},
        {"press", [&] { Tap(*field); }, "selected"},
        {"typing", [&] { Type("a"); }, "changed:a"},
        {"Enter ends it, once", [&] { holdEnter(), Tap(*button); }, "ended:a submitted deselected"},
        {"another thing pressed, nothing typed", [&] { Tap(*field), Tap(*button); }, "selected ended:a deselected"},
        {"by code, silently", [&] { field->SetTextWithoutNotify("b"); }, ""},
        {"by code", [&] { field->SetText("c"); }, "changed:c"},
        {"to what it is", [&] { field->SetText("c"); }, ""},
        {"Escape takes back what was typed", [&] { field->StartEditing(), Type("7"), PressKey(Key::Escape); },
         "selected changed:7 changed:c ended:c"},
        {"but not what code has set meanwhile",
         [&] { field->StartEditing(), Type("7"), field->SetTextWithoutNotify("d"), PressKey(Key::Escape); },
         "changed:7 ended:d"},
        {"nor a search",
         [&] { field->keepsTyped = true, field->StartEditing(), Type("7"), PressKey(Key::Escape), Tap(*button); },
         "changed:7 ended:7 deselected"},
        {"disabled", [&] { field->SetInteractable(false), Tap(*field), Type("x"); }, ""},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Notes(), test.expected) << test.name;
    }
}

TEST_F(ControlsTest, DropDownChooses) {
    auto* chooser = Make<DropDown>({100, 100}, {300, 56});
    chooser->SetPlaceholder("Choose");
    chooser->SetOptions({"Heat transfer", "Embroidery", "Sublimation"});
    chooser->onChanged.Add(chooser, [&](int index) {
        Note(std::to_string(index));
        chooser->SetOptions({"Heat transfer", "Embroidery", "Sublimation"});  // forms fill it again while it tells them
    });
    const auto tapRow = [&](float row) { Tap(At(*chooser) - glm::vec2(0, 28 + 8 + 8 + 56 * row + 28)); };
    EXPECT_EQ(chooser->Index(), -1);
    EXPECT_EQ(chooser->ShownText(), "Choose");
    const struct {
        const char* name;
        std::function<void()> act;
        const char* expected;
        const char* shown;
    } cases[] = {
        {"a row is pressed", [&] { Tap(*chooser), tapRow(1); }, "1", "Embroidery"},
        {"the same again", [&] { Tap(*chooser), tapRow(1); }, "", "Embroidery"},
        {"a press beside the list",
         [&] {
             Tap(*chooser), Tap(At(*chooser, {2, 0.5f})), tapRow(0);
         },
         "", "Embroidery"},
        {"Escape", [&] { Tap(*chooser), PressKey(Key::Down), PressKey(Key::Escape); }, "", "Embroidery"},
        {"arrow and Enter", [&] { Tap(*chooser), PressKey(Key::Down), PressKey(Key::Enter); }, "2", "Sublimation"},
        {"silently", [&] { chooser->SetIndexWithoutNotify(0); }, "", "Heat transfer"},
        {"a text of its own", [&] { chooser->SetShownCaption("Select"); }, "", "Select"},
        {"behind it the same option", [&] { Tap(*chooser), tapRow(0); }, "0", "Heat transfer"},
        {"no options", [&] { chooser->ClearOptions(), chooser->RefreshCaption(), Tap(*chooser); }, "", "Choose"},
    };
    for (const auto& test : cases) {
        test.act();
        EXPECT_EQ(Notes(), test.expected) << test.name;
        EXPECT_EQ(chooser->ShownText(), test.shown) << test.name;
        EXPECT_FALSE(chooser->IsOpen()) << test.name;
    }
    EXPECT_EQ(chooser->Index(), -1);
}

TEST_F(ControlsTest, DropDownShowsThatRowsAreLeftOver) {
    const struct {
        int options, chosen;
        float fieldHeight, rows, last;
    } cases[] = {
        {7, 6, 56, 7, 7},       {8, -1, 56, 7.5f, 7.5f},   {12, 7, 56, 7.5f, 8.5f},  // the chosen one is seen whole
        {12, 11, 56, 7.5f, 12}, {12, -1, 600, 5.5f, 5.5f},  // the screen leaves no room for more
    };
    constexpr float kRow = 56, kPadding = 8;
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.options << " options, chosen " << test.chosen);
        auto* chooser = Make<DropDown>({100, 100}, {300, test.fieldHeight});
        chooser->SetFrameHeight(test.fieldHeight);
        chooser->SetOptions(std::vector<std::string>(static_cast<size_t>(test.options), "Option"));
        chooser->SetIndex(test.chosen);
        Tap(*chooser);
        const auto* list = canvas.FindDeep("rows")->Get<RecyclingList>();
        const float height = list->GetRect().Size().y - kPadding;
        EXPECT_NEAR(height / kRow, test.rows, 0.2f);
        EXPECT_NEAR((list->Offset().y + height) / kRow, test.last, 0.2f);
        chooser->GetObject().Destroy();
        Step();
    }
}

}  // namespace
}  // namespace engine
