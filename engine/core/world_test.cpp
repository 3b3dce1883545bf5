#include "engine/core/world.h"
#include "engine/core/background.h"

#include <gtest/gtest.h>

#include "engine/core/component.h"
#include "engine/core/findable.h"
#include "engine/core/guard.h"
#include "engine/core/scenes.h"
#include "engine/core/service.h"

namespace engine {
namespace {

std::string said;
void Say(std::string_view text) {
    said.append(text).append(" ");
}
std::string Said() {
    return std::exchange(said, {});
}

class Speaker : public Component {
public:
    explicit Speaker(std::string name = "") : m_name(std::move(name)) {}
    void OnWake() override { Say(m_name + "wake"); }
    void OnEnable() override { Say(m_name + "enable"); }
    void OnStart() override { Say(m_name + "start"); }
    void OnFrame() override { Say(m_name + "frame"); }
    void OnLateFrame() override { Say(m_name + "late"); }
    void OnDisable() override { Say(m_name + "disable"); }
    void OnDestroy() override { Say(m_name + "destroy"); }

private:
    std::string m_name;
};

class WorldTest : public testing::Test {
protected:
    WorldTest() { said.clear(); }
    void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) world.Step(0.1);
    }
    World world;
    Object& scene = *world.Root().AddChild("Scene");
};

TEST_F(WorldTest, AFrameTakesItsStepsInOrder) {
    std::vector<Subscription> steps;
    steps.push_back(world.At(FrameStep::Draw, [] { Say("draw"); }));
    steps.push_back(world.At(FrameStep::Layout, [] { Say("layout"); }));
    steps.push_back(world.At(FrameStep::Input, [] { Say("input"); }));
    steps.push_back(world.At(FrameStep::Deliver, [] { Say("deliver"); }));
    world.Post([] { Say("queue"); });
    auto* speaker = scene.AddChild("a")->Add<Speaker>();
    speaker->Start([]() -> Routine {
        Say("begin");
        co_await NextFrame();
        Say("routine");
        co_await EndOfFrame();
        Say("end");
    });
    world.GetTweens().Delay(0.1f, [&] {
        Say("tween");
        scene.AddChild("b")->Add<Speaker>("b.");
    });
    EXPECT_EQ(Said(), "wake enable begin ");
    Frame();
    EXPECT_EQ(Said(), "deliver queue input start frame routine tween b.wake b.enable late b.start layout draw end ");
}

TEST_F(WorldTest, AWholeTreeWakesBeforeAnythingIsEnabledOrStarted) {
    Object* tree = scene.AddChild("tree", false);
    tree->Add<Speaker>("1.");
    tree->AddChild("child")->Add<Speaker>("2.");
    tree->AddChild("hidden", false)->Add<Speaker>("3.");
    EXPECT_EQ(Said(), "");
    tree->SetActive(true);
    EXPECT_EQ(Said(), "1.wake 2.wake 1.enable 2.enable ");
    tree->Find("hidden")->SetActive(true);
    EXPECT_EQ(Said(), "3.wake 3.enable ");
    tree->SetActive(false);
    tree->SetActive(true);
    EXPECT_EQ(Said(), "1.disable 2.disable 3.disable 1.enable 2.enable 3.enable ");
}

class Destroyer : public Component {
public:
    explicit Destroyer(Object& target) : m_target(&target) {}
    void OnFrame() override {
        if (!m_target) return;
        m_target->Destroy();
        Say(m_target ? "still there" : "gone");
        Say(std::to_string(GetObject().IsAlive()));  // its memory is still valid, whoever was destroyed
    }

private:
    Ref<Object> m_target;
};

TEST_F(WorldTest, DestroyingTakesEffectInTheCallAlsoFromInside) {
    Object* list = scene.AddChild("list");
    list->Add<Speaker>();
    list->AddChild("row")->Add<Destroyer>(*list);
    Ref<Speaker> speaker = list->Get<Speaker>();
    speaker->Start([]() -> Routine {
        co_await NextFrame();
        Say("never");
    });
    world.GetTweens().Play(Tween::Delay(0.05f, [] { Say("never"); }).Of(speaker.Get()));
    Said();
    Frame(2);
    EXPECT_EQ(Said(), "start frame disable destroy gone 0 ");
    EXPECT_EQ(world.FindFirst<Speaker>(), nullptr);
    EXPECT_EQ(scene.ChildCount(), 0);
}

class Thrower : public Component {
public:
    void OnWake() override { throw std::runtime_error("wake"); }
    void OnFrame() override { throw std::runtime_error("frame"); }
};

TEST_F(WorldTest, AGuardedAnswerEndsWithItsOwner) {
    Object& owner = *world.Root().AddChild("owner");
    const std::function<void(int)> answer = Guard(&owner, [](int number) { Say(std::to_string(number)); });
    answer(1);
    owner.Destroy();
    answer(2);
    EXPECT_EQ(Said(), "1 ");
}

TEST_F(WorldTest, OnlyTheLatestRequestIsAnswered) {
    Object& owner = *world.Root().AddChild("owner");
    LatestRequest latest(&owner);
    const auto ask = [&](const char* name) {
        return Guard(latest.Begin(), [name] { Say(name); }, [] { Say("late"); });
    };
    const auto first = ask("first"), second = ask("second");
    first();
    second();
    latest.Drop();
    second();
    const auto third = ask("third");
    owner.Destroy();
    third();
    EXPECT_EQ(Said(), "late second late late ");
}

TEST_F(WorldTest, SelfAndFindAgreeOnHiddenAndDestroyedObjects) {
    struct IGreeter : Service<IGreeter> {
        virtual ~IGreeter() = default;
    };
    struct Greeter : Component, Findable<Greeter>, IGreeter {};
    Greeter* hidden = world.Root().AddChild("hidden", false)->Add<Greeter>();
    EXPECT_EQ(Greeter::Self(), hidden);
    EXPECT_EQ(IGreeter::Find(), hidden);
    hidden->GetObject().Destroy();
    EXPECT_EQ(Greeter::Self(), nullptr);
    EXPECT_EQ(IGreeter::Find(), nullptr);
}

TEST_F(WorldTest, AFailureEndsOnlyItself) {
    scene.AddChild("bad")->Add<Thrower>();
    scene.AddChild("good")->Add<Speaker>();
    world.Post([] { throw 1; });
    world.Post([] { Say("queue"); });
    Said();
    Frame();
    EXPECT_EQ(Said(), "queue start frame late ");
    Event<> event;
    const Subscription first = event.Subscribe([] { throw 1; });
    const Subscription second = event.Subscribe([] { Say("event"); });
    event.Raise();
    EXPECT_EQ(Said(), "event ");
}

TEST_F(WorldTest, FindsTheFirstLiveComponentAndNoticesChanges) {
    EXPECT_EQ(world.FindFirst<Speaker>(), nullptr);
    Object* hidden = scene.AddChild("hidden", false);
    auto* first = hidden->Add<Speaker>();
    EXPECT_EQ(world.FindFirst<Speaker>(), nullptr);
    EXPECT_EQ(world.FindFirst<Speaker>(true), first);
    hidden->SetActive(true);
    EXPECT_EQ(world.FindFirst<Speaker>(), first);
    hidden->Destroy();
    EXPECT_EQ(world.FindFirst<Speaker>(true), nullptr);
}

TEST_F(WorldTest, ChildrenMoveAsIfTakenOutAndPutIn) {
    for (const char* name : {"A", "B", "C", "D"}) scene.AddChild(name);
    const std::pair<const char*, int> moves[] = {{"A", 2}, {"B", 3}, {"C", 1}, {"D", 0}};
    for (const auto& [name, position] : moves) scene.Find(name)->SetChildIndex(position);
    std::string order;
    for (int i = 0; i < scene.ChildCount(); ++i) order += scene.Child(i)->Name();
    EXPECT_EQ(order, "DACB");
}

TEST_F(WorldTest, ASceneLoadedInTheBackgroundWaitsForItsActivation) {
    Object* kept = scene.AddChild("manager");
    world.GetScenes().Keep(*kept);
    world.GetScenes().Register("Main", {[](Object& main) { main.AddChild("1")->Add<Speaker>("1."); },
                                        [](Object& main) { main.AddChild("2")->Add<Speaker>("2."); }});
    auto load = world.GetScenes().LoadInBackground("Main");
    load->allowActivation = false;
    Frame(10);
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_EQ(Said(), "");
    Ref<Object> old = &scene;
    load->allowActivation = true;
    Frame();
    EXPECT_EQ(Said(), "1.wake 2.wake 1.enable 2.enable 1.start 2.start ");
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(world.GetScenes().ActiveName(), "Main");
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept->IsActiveInHierarchy());
}

TEST(BackgroundTest, ResultsComeAFewAFrame) {
    World world;
    Background background(1, 1);
    std::string answers;
    for (const char* name : {"first ", "second "})
        background.Run([name] { return name; }, [&](const char* result) { answers += result; });
    while (Background::IsAnyAtWork()) std::this_thread::yield();
    EXPECT_EQ(answers, "");
    world.Step(0.1);
    EXPECT_EQ(answers, "first ");
    EXPECT_TRUE(Background::IsAnyUndelivered());
    world.Step(0.1);
    EXPECT_EQ(answers, "first second ");
    {
        Background ending(1);
        ending.Run([] { return 3; }, [](int) {});
    }
    EXPECT_FALSE(Background::IsAnyUndelivered());
}

TEST(BackgroundTest, WorkThatThrowsStillAnswers) {
    World world;
    Background background(1);
    std::string answer = "none";
    background.Run([]() -> std::string { throw 1; }, [&](std::string result) { answer = std::move(result); });
    background.FinishNow();
    EXPECT_EQ(answer, "");
}

TEST(BackgroundTest, WhatHasNotBegunCanBeDropped) {
    World world;
    Background background(1);
    std::string answers;
    std::atomic<bool> hasBegun = false, mayEnd = false;
    const auto first = [&] {
        for (hasBegun = true; !mayEnd;) std::this_thread::yield();
        return 1;
    };
    background.Run(first, [&](int) { answers += "first "; });
    background.Run([] { return 2; }, [&](int) { answers += "second "; });
    while (!hasBegun) std::this_thread::yield();
    background.DropWaiting();
    EXPECT_EQ(background.Running(), 1);
    mayEnd = true;
    background.FinishNow();
    EXPECT_EQ(answers, "first ");
    EXPECT_EQ(background.Running(), 0);
    EXPECT_FALSE(Background::IsAnyAtWork());
}

TEST(EventTest, ListenersMayChangeWhileItIsRaised) {
    Event<int> event;
    std::string heard;
    Subscription second;
    auto first = event.Subscribe([&](int value) {
        heard += "1:" + std::to_string(value) + " ";
        second.End();
        event.AddPersistent(nullptr, [&](int) { heard += "new "; });
    });
    second = event.Subscribe([&](int) { heard += "never "; });
    event.Raise(7);
    EXPECT_EQ(heard, "1:7 ");
    first.End();
    event.RemoveAll();
    event.Raise(8);
    EXPECT_EQ(heard, "1:7 new ");
}

TEST(RectTest, PointsGoToTheCanvasAndBack) {
    World world;
    Object* canvas = world.Root().AddChild("canvas");
    canvas->AddRect().SetAnchors({0, 0}, {0, 0});
    canvas->GetRect().SetPivot({0, 0});
    canvas->GetRect().SetSize({1920, 1080});
    Rect& panel = canvas->AddChild("panel")->AddRect();
    panel.SetAnchors({0, 0}, {1, 1});
    panel.SetMargins(10, 20, 30, 40);
    EXPECT_EQ(panel.Size(), glm::vec2(1880, 1020));
    EXPECT_EQ(panel.Margins(), glm::vec4(10, 20, 30, 40));
    EXPECT_EQ(panel.ToCanvas() * glm::vec2(panel.Local().x, panel.Local().y), glm::vec2(10, 40));
    panel.SetRotation(90);
    panel.SetScale({2, 2});
    const glm::vec2 point = panel.FromCanvas(panel.ToCanvas() * glm::vec2(3, 4));
    EXPECT_NEAR(point.x, 3, 1e-3);
    EXPECT_NEAR(point.y, 4, 1e-3);
}

TEST(TransformTest, EulerDegreesComeBack) {
    World world;
    Transform& transform = world.Root().AddChild("a")->GetTransform();
    for (const glm::vec3 degrees : {glm::vec3(10, 20, 30), glm::vec3(350, 100, 200), glm::vec3(0, 270, 0)}) {
        transform.SetEulerDegrees(degrees);
        EXPECT_LT(glm::length(transform.EulerDegrees() - degrees), 0.01f);
    }
}

}  // namespace
}  // namespace engine
