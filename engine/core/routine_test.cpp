#include "engine/core/routine.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace engine {
namespace {

int live = 0;
struct Probe {
    Probe() { ++live; }
    Probe(const Probe&) { ++live; }
    ~Probe() { --live; }
};

class RoutineTest : public testing::Test {
protected:
    class Owner : public Referable {};
    void Frame(double seconds = 0.1) {
        clock.Advance(seconds);
        scheduler->Update(FramePhase::Update);
        said += "| ";
        scheduler->Update(FramePhase::EndOfFrame);
    }
    std::string Said() { return std::exchange(said, {}); }
    Routine Count(std::string name, int frames) {
        Probe probe;
        for (int i = 0; i < frames; ++i) {
            said += name + std::to_string(i) + " ";
            co_await NextFrame();
        }
    }
    Routine Outer() {
        Probe probe;
        said += "a ";
        co_await Count("c", 2);
        said += "b ";
        co_await EndOfFrame();
        said += "e ";
        co_await Seconds(0.25);
        said += "s ";
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("x");
    }
    Routine Catch() {
        try {
            co_await Fail();
        } catch (const std::exception&) {
            said += "caught ";
        }
        co_await NextFrame();
        said += "after ";
    }

    std::string said;
    Clock clock;
    std::unique_ptr<RoutineScheduler> scheduler = std::make_unique<RoutineScheduler>(clock);
    std::unique_ptr<Owner> owner = std::make_unique<Owner>();
};

TEST_F(RoutineTest, RunsToItsFirstWaitAtOnceThenAStepAFrame) {
    scheduler->Start(owner.get(), Outer());
    EXPECT_EQ(Said(), "a c0 ");
    Frame();
    Frame();
    EXPECT_EQ(Said(), "c1 | b | e ");
    Frame();
    Frame();
    EXPECT_EQ(Said(), "| | ");
    Frame();
    EXPECT_EQ(Said(), "s | ");
    EXPECT_EQ(live, 0);
}

TEST_F(RoutineTest, StoppingFreesItsLocalsAndIsHarmlessTwice) {
    RoutineHandle handle = scheduler->Start(owner.get(), Outer());
    Frame();
    EXPECT_EQ(live, 2);
    EXPECT_TRUE(handle.IsRunning());
    handle.Stop();
    handle.Stop();
    EXPECT_EQ(live, 0);
    EXPECT_FALSE(handle.IsRunning());
    Frame();
    EXPECT_EQ(Said(), "a c0 c1 | | ");
}

TEST_F(RoutineTest, EndsWithItsOwnerAlsoWhenItDestroysThat) {
    scheduler->Start(owner.get(), [&, probe = Probe()]() -> Routine {
        co_await NextFrame();
        owner.reset();
        said += "still ";
        co_await NextFrame();
        said += "never ";
    });
    Frame();
    Frame();
    EXPECT_EQ(Said(), "still | | ");
    EXPECT_EQ(live, 0);
}

TEST_F(RoutineTest, MayStartOthersAndStopItself) {
    RoutineHandle handle;
    handle = scheduler->Start(owner.get(), [&, probe = Probe()]() -> Routine {
        co_await NextFrame();
        for (int i = 0; i < 50; ++i) scheduler->Start(owner.get(), Count("", 1));
        handle.Stop();
        said = "x ";
        co_await Count("never", 1);
        said += "never ";
    });
    Frame();
    Frame();
    EXPECT_EQ(Said(), "x | | ");
    EXPECT_EQ(live, 0);
}

TEST_F(RoutineTest, AFailureReachesTheCallerOrTheScheduler) {
    int errors = 0;
    scheduler->onError = [&](std::exception_ptr) { ++errors; };
    scheduler->Start(owner.get(), Fail());
    scheduler->Start(owner.get(), Catch());
    bool ready = false;
    scheduler->Start(owner.get(), [&]() -> Routine {
        co_await Until([&] { return ready ? throw std::runtime_error("condition") : false; });
    });
    ready = true;
    Frame();
    Frame();
    EXPECT_EQ(Said(), "caught | after | ");
    EXPECT_EQ(errors, 2);
}

TEST_F(RoutineTest, AwaitingDeepAndManyDoesNotOverflowTheStack) {
    struct Deep {
        static Routine Run(int depth) {
            if (depth > 0)
                co_await Run(depth - 1);
            else
                co_await NextFrame();
        }
    };
    scheduler->Start(owner.get(), Deep::Run(1000));
    Frame();
    bool done = false;
    scheduler->Start(owner.get(), [&]() -> Routine {
        for (int i = 0; i < 20000; ++i) co_await Count("", 0);
        done = true;
    });
    EXPECT_TRUE(done);
}

}  // namespace
}  // namespace engine
