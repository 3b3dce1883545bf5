#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/platform/headless.h"
#include "foundation/enums.h"
#include "foundation/foundation_panels.h"
#include "foundation/texts/catalog_manager.h"
#include "foundation/widgets/small_components.h"
#include "foundation/widgets/tooltip_manager.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_extension_methods.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_text.h"
#include "foundation/widgets/zolt_dropdown_wrapper.h"

namespace ostrel {
namespace {

using testing::ElementsAre;

class WidgetsTest : public testing::Test {
protected:
    WidgetsTest() { RegisterFoundationPanels(); }
    template <class T>
    T* Make() {
        engine::Object* object = canvas.AddChild("widget");
        object->AddRect();
        return object->Add<T>();
    }
    engine::Headless machine;
    engine::Object& canvas = machine.interface.AddCanvas(machine.scene, "Canvas");
};

TEST_F(WidgetsTest, ALabelsOwnSizeOutlastsAChangeOfType) {
    auto* label = Make<UI_Text>();
    label->SetText("small", engine::kTransparent, 13);
    label->SetText("still small", engine::kTransparent, 0, UI_Text::HeaderType::Header1);
    EXPECT_EQ(label->Style().size, 13);
}

TEST_F(WidgetsTest, OptionsStandForValues) {
    auto* list = Make<engine::DropDown>();
    auto* wrapper = list->GetObject().Add<ZoltDropdownWrapper>();
    std::vector<int> chosen;
    wrapper->OnValueChangedCallback = [&](const OptionValue& value) { chosen.push_back(value.Or(-1)); };
    EXPECT_TRUE(wrapper->Value().IsNull());
    wrapper->AddOption("five", 5);
    wrapper->AddOption("seven", 7);
    wrapper->AddOption("seven again", 7);
    wrapper->AddOption("small", Enums::PatchDimension::Small);
    list->SetIndex(1);
    EXPECT_THAT(chosen, ElementsAre(7));

    const struct {
        OptionValue value;
        int index;
    } cases[] = {{5, 0}, {7, 1}, {Enums::PatchDimension::Small, 3}, {"seven", 3}, {nullptr, 3}};
    for (const auto& [value, index] : cases) {
        wrapper->SelectWithoutNotify(value);
        EXPECT_EQ(list->Index(), index);
    }
    EXPECT_THAT(chosen, ElementsAre(7)) << "none of this was the user's choice";

    list->AddOption("without a value");
    list->SetIndex(4);
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "Key \"4\" not found in dropdown dictionary"));
    wrapper->ClearOptions();
    wrapper->AddOption("first", 1);
    EXPECT_EQ(wrapper->Options().begin()->first, 0);
}

TEST_F(WidgetsTest, AListIsFilledFromAnEnumeration) {
    auto* list = Make<engine::DropDown>();
    list->SetOptions({"old"});
    UIExtensionMethods::FillFromEnum<Enums::PatchTypeEnum>(*list);
    EXPECT_THAT(list->Options(), ElementsAre("NONE", "logo", "text", "numbers", "initials"));
}

TEST_F(WidgetsTest, AButtonTellsClicksFromDoubleClicks) {
    auto* button = Make<UI_ButtonBase>();
    std::string events;
    button->onClick.Add(button, [&] { events += 'c'; });
    button->onDoubleClick.Add(button, [&] { events += 'd'; });
    const auto click = [&](double after, engine::PointerButton which = engine::PointerButton::Left) {
        machine.Run(after);
        engine::PointerEvent event;
        event.button = which;
        button->OnClick(event);
    };
    click(1), click(0.1), click(0.1), click(0.5);
    EXPECT_EQ(events, "ccdcc");
    click(1, engine::PointerButton::Right);
    button->Interactable(false);
    click(1);
    EXPECT_EQ(events, "ccdcc");
    button->Interactable(true);
    button->takesFirstClickOnly = true;
    engine::PointerEvent event;
    for (event.clicks = 1; event.clicks <= 3; ++event.clicks) button->OnClick(event);
    EXPECT_EQ(events, "ccdccc");
}

TEST_F(WidgetsTest, ArrowKeysFollowTheGivenWay) {
    auto* from = Make<UI_ButtonBase>();
    auto* nearest = Make<UI_ButtonBase>();
    auto* wanted = Make<UI_ButtonBase>();
    nearest->GetRect().SetPosition({0, -100});
    wanted->GetRect().SetPosition({0, -300});
    machine.Step();
    engine::Focus& focus = machine.interface.GetFocus();
    focus.Select(&from->GetObject());
    EXPECT_EQ(focus.FindNext(engine::Key::Down), &nearest->GetObject());
    from->selectOnDown = &wanted->GetObject();
    from->InitUINavigation();
    EXPECT_EQ(focus.FindNext(engine::Key::Down), &wanted->GetObject());
}

TEST_F(WidgetsTest, AButtonReadsItsTextAnewWhenItAppears) {
    auto* button = Make<UI_ButtonBase>();
    auto* fixed = Make<UI_ButtonText>();
    CatalogManager::LoadCatalogLanguage(CatalogManager::LANGUAGE::en);
    button->SetTextFromCatalog("CANCEL");
    fixed->SetTextFromCatalog("CANCEL");
    canvas.SetActive(false);
    CatalogManager::LoadCatalogLanguage(CatalogManager::LANGUAGE::it);
    canvas.SetActive(true);
    EXPECT_EQ(button->Text(), "Annulla");
    EXPECT_EQ(fixed->Text(), "Cancel");
}

TEST_F(WidgetsTest, AFieldGivesItsTextWithoutZeroWidthSpaces) {
    auto* field = Make<UI_InputField>();
    field->SetText("\u200BVolley Riva\u200B\u200B");
    EXPECT_EQ(field->GetText(), "Volley Riva");
}

TEST_F(WidgetsTest, ATooltipStaysInsideTheCanvas) {
    TooltipManager* tooltips = TooltipManager::Create(machine.scene);
    using Side = TooltipManager::TooltipPosition;
    const struct {
        glm::vec2 pointer;
        Side side;
    } cases[] = {{{800, 500}, Side::BottomRight},
                 {{1900, 500}, Side::BottomLeft},
                 {{800, 20}, Side::TopRight},
                 {{1900, 20}, Side::TopLeft}};
    for (const auto& [pointer, side] : cases)
        EXPECT_EQ(tooltips->SideFor(pointer, {200, 44}, {1920, 1080}), side) << pointer.x << " " << pointer.y;

    tooltips->timer = 1;
    tooltips->ShowTooltip("Export the pictures");
    machine.Run(0.5);
    EXPECT_TRUE(tooltips->tooltip->IsActive());
    machine.Run(0.6);
    EXPECT_FALSE(tooltips->tooltip->IsActive());
    tooltips->showInEditor = false;
    tooltips->ShowTooltip("Off");
    EXPECT_FALSE(tooltips->tooltip->IsActive());
}

TEST_F(WidgetsTest, AListScrollsUnderADraggedTileOnly) {
    struct Drag : IDragState {
        bool isDragging = false;
        bool IsDragging() const override { return isDragging; }
    } drag;
    auto* list = Make<engine::ScrollView>();
    list->Content().AddChild("rows")->AddRect();
    list->Content().GetRect().SetSize({100, 1000});
    auto* area = Make<ScrollViewAutoScrollArea>();
    area->scrollRect = list;
    area->scrollVelocity = -0.5f;
    engine::PointerEvent event;
    const struct {
        bool isDragging;
        float expected;
    } cases[] = {{false, 1}, {true, 0.5f}};
    for (const auto& [isDragging, expected] : cases) {
        drag.isDragging = isDragging;
        area->OnPointerEnter(event);
        machine.Run(1);
        area->OnPointerExit(event);
        machine.Run(1);
        EXPECT_NEAR(list->VerticalPosition(), expected, 0.03);
    }
}

TEST_F(WidgetsTest, SmallComponentsMoveWhatTheyStandOn) {
    auto* spinner = Make<UI_Spinner>();
    spinner->SetSpinning(true);
    machine.Run(1);
    EXPECT_NEAR(spinner->GetRect().Rotation(), -150, 6) << "degrees after 30 frames";

    auto* image = machine.scene.AddChild("image")->Add<ScrollingImage>();
    image->camera = machine.scene.AddChild("camera");
    image->parallaxEffect = 0;
    for (const auto& [height, expected] : {std::pair{10.0f, 0.0f}, {20.0f, 19.0f}, {0.0f, 19.0f}, {-1.0f, 0.0f}}) {
        image->camera->GetTransform().position.y = height;
        machine.Step(), machine.Step();
        EXPECT_EQ(image->GetObject().GetTransform().position.y, expected) << height;
    }

    auto* pop = Make<EnablePopEffect>();
    EXPECT_EQ(pop->GetRect().Scale().x, 0);
    machine.Run(0.4);
    EXPECT_GT(pop->GetRect().Scale().x, 1) << "it overshoots before it settles";
    machine.Run(0.3);
    EXPECT_FLOAT_EQ(pop->GetRect().Scale().x, 1);
}

}  // namespace
}  // namespace ostrel
