#include "foundation/singleton.h"

#include <gtest/gtest.h>

#include "foundation/promise.h"

namespace ostrel {
namespace {

class Manager : public Singleton<Manager> {
public:
    void Init() override { ++inits; }
    static inline int inits = 0;
};

TEST(SingletonTest, TheFirstStaysUnlessOneOverridesIt) {
    engine::World world;
    Manager::inits = 0;
    EXPECT_EQ(Manager::Self(), nullptr);
    engine::Object& loader = *world.Root().AddChild("Loader");
    auto* first = loader.AddChild("first")->Add<Manager>();
    EXPECT_EQ(Manager::Self(), first);
    engine::Ref<engine::Object> second = loader.AddChild("second");
    second->Add<Manager>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Manager::inits, 1);

    world.GetScenes().Register("Main", {[](engine::Object& main) {
                                   auto* manager = main.AddChild("third", false)->Add<Manager>();
                                   manager->_overrideInstance = true;
                                   manager->GetObject().SetActive(true);
                               }});
    EXPECT_EQ(Manager::Self(), first) << "it survives the loading of scenes";
    world.GetScenes().Load("Main");
    EXPECT_EQ(Manager::Self()->GetObject().Name(), "third");
    EXPECT_EQ(Manager::inits, 2);
    world.GetScenes().Unload("Main");
    EXPECT_EQ(Manager::Self(), nullptr) << "one that took another's place goes with its scene";
}

TEST(PromiseTest, ARejectionStopsTheChainUnlessItGoesOn) {
    struct Case {
        Promise::ErrorHandling behaviour;
        const char* said;
    };
    for (const Case& c : {Case{Promise::ErrorHandling::stopChain, "1 own400 all400 "},
                          Case{Promise::ErrorHandling::continueChain, "1 own400 all400 3 done "}}) {
        std::string said;
        PromisePtr last = Promise::AlwaysFulfill();
        last = last->Next([&](const PromisePtr& step) { said += "1 ", step->Fulfill(); });
        last = last->Next([&](const PromisePtr& step) { step->Reject(400); });
        last->ErrorBehaviour(c.behaviour)->Catch([&](const PromiseError& e) {
            said += "own" + std::to_string(e.code) + " ";
        });
        last = last->Next([&](const PromisePtr& step) { said += "3 ", step->Fulfill(); });
        last->CatchAll([&](const PromiseError& e) { said += "all" + std::to_string(e.code) + " "; })->Execute([&] {
            said += "done ";
        });
        EXPECT_EQ(said, c.said);
    }
}

TEST(PromiseTest, AStepUnderWayKeepsTheChainAlive) {
    bool isDone = false;
    PromisePtr waiting;
    {
        PromisePtr first = Promise::Create([&](const PromisePtr& step) { waiting = step; });
        first->Append(Promise::AlwaysFulfill("second")->Next(Promise::AlwaysFulfill("third")));
        first->Execute([&] { isDone = true; });
    }
    std::exchange(waiting, nullptr)->Fulfill();
    EXPECT_TRUE(isDone);
}

}  // namespace
}  // namespace ostrel
