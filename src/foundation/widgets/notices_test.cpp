#include <gmock/gmock.h>

#include "engine/core/log.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/platform/headless.h"
#include "engine/ui/panels/panels.h"
#include "foundation/foundation_panels.h"
#include "foundation/widgets/blinking.h"
#include "foundation/widgets/notification.h"

namespace ostrel {
namespace {

using testing::ElementsAre;

TEST(BlinkingTest, AllLooksAsBeforeOnceItHasBlinked) {
    engine::Headless machine;
    engine::Object& product = *machine.scene.AddChild("product");
    auto* shown = product.AddChild("shown")->Add<engine::MeshRenderer>();
    auto* hidden = product.AddChild("hidden")->Add<engine::MeshRenderer>();
    hidden->SetEnabled(false);
    auto* blinking = product.Add<BlinkingGroup>();
    machine.Step();
    const auto look = [&] { return std::pair(shown->IsEnabled(), hidden->IsEnabled()); };
    const std::pair before(true, false), changed(false, true);

    blinking->StartBlinking(0.5f);
    EXPECT_EQ(look(), before);
    machine.Run(0.6);
    EXPECT_EQ(look(), changed);
    blinking->StartBlinking();
    machine.Run(0.3);
    EXPECT_EQ(look(), before) << "the second of ten times";
    machine.Run(0.2);
    EXPECT_EQ(look(), changed);
    product.SetActive(false);
    EXPECT_EQ(look(), before);
    product.SetActive(true);
    blinking->StartBlinking();
    machine.Run(2.5);
    EXPECT_EQ(look(), before);

    auto* nothing = machine.scene.AddChild("empty")->Add<BlinkingObject>();
    machine.Step();
    EXPECT_FALSE(nothing->IsEnabled());
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "There is none on empty"));
}

class NotificationTest : public testing::Test {
protected:
    NotificationTest() { RegisterFoundationPanels(); }
    UI_NotificationModalManager& Make(engine::Object& parent) {
        return *engine::Panels::Self().Load<UI_NotificationModalManager>("Notification", parent);
    }
    engine::Headless machine;
    engine::Object& canvas = machine.interface.AddCanvas(machine.scene, "Canvas");
};

TEST_F(NotificationTest, ANoticeGoesByItselfUnlessItIsOpenedAgain) {
    UI_NotificationModalManager& notice = Make(canvas);
    std::string events;
    notice.onOpen.Add(&notice, [&] { events += 'o'; });
    notice.onClose.Add(&notice, [&] { events += 'c'; });
    EXPECT_FALSE(notice.GetObject().IsActive());
    const glm::vec2 place = notice.GetRect().Position();
    notice.Close(), notice.Open(), notice.Open();
    machine.Run(3.1);
    EXPECT_EQ(events, "oc");
    notice.Open();
    machine.Run(1.5);
    EXPECT_TRUE(notice.GetObject().IsActive());
    EXPECT_EQ(notice.GetRect().Position(), place);
    machine.Run(3);
    EXPECT_EQ(events, "ococ");
    EXPECT_FALSE(notice.GetObject().IsActive());
}

TEST_F(NotificationTest, StackedNoticesTakeTurns) {
    auto* stack = canvas.AddChild("stack");
    stack->AddRect();
    stack->Add<UI_NotificationStacking>();
    std::vector<engine::Ref<UI_NotificationModalManager>> notices;
    for (int i = 0; i < 3; ++i) {
        notices.emplace_back(&Make(*stack));
        stack->Get<UI_NotificationStacking>()->Add(*notices.back());
    }
    std::vector<std::string> seen;
    for (int turn = 0; turn < 4; ++turn) {
        machine.Run(1);
        std::string& now = seen.emplace_back();
        for (const auto& notice : notices) now += !notice ? '-' : notice->IsOn() ? 'x' : '.';
        machine.Run(3.1);
    }
    EXPECT_THAT(seen, ElementsAre("x..", "-x.", "--x", "---"));
}

}  // namespace
}  // namespace ostrel
