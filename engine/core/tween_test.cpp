#include "engine/core/tween.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class Target : public Referable {};

class TweenTest : public testing::Test {
protected:
    Tween MoveTo(float target, float seconds) {
        return Tween::To<float>([&] { return value; }, [&](const float& next) { value = next; }, target, seconds)
            .SetEase(Ease::Linear);
    }
    std::function<void()> Say(std::string text) {
        return [this, text] { said += text + " "; };
    }
    void Run(double seconds, double frame = 1.0 / 30) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds / frame)); ++i) {
            clock.Advance(frame);
            tweens.Update();
        }
    }
    Clock clock;
    Tweens tweens{clock};
    float value = 0;
    std::string said;
};

TEST_F(TweenTest, ASequenceReadsEachStartWhenThatPartBegins) {
    tweens.Play(Tween()
                    .Append(MoveTo(1, 0.3f))
                    .Call([&] { value = 10; })
                    .Interval(0.1f)
                    .Append(MoveTo(20, 0.2f))
                    .OnDone(Say("done")));
    Run(0.2);
    EXPECT_NEAR(value, 0.667f, 0.01f);
    Run(0.2);
    EXPECT_NEAR(value, 10, 0.01f);
    Run(0.1);
    EXPECT_NEAR(value, 15, 0.01f);
    EXPECT_EQ(said, "");
    Run(0.1);
    EXPECT_FLOAT_EQ(value, 20);
    EXPECT_EQ(said, "done ");
}

TEST_F(TweenTest, LoopsRestartReturnOrAddUp) {
    tweens.Play(MoveTo(1, 0.3f).SetLoops(2, Loop::BackAndForth).OnDone(Say("back")));
    Run(0.3);
    EXPECT_NEAR(value, 1, 1e-3);
    Run(0.3);
    EXPECT_NEAR(value, 0, 1e-3);
    EXPECT_EQ(said, "back ");

    auto turn = std::make_shared<float>(0);
    Tween step(0.1f, [&, turn](float amount) { value = *turn + 15 * amount; }, [&, turn] { *turn = value; });
    TweenHandle endless = tweens.Play(step.SetEase(Ease::Linear).SetLoops(Tween::kEndless, Loop::Incremental));
    Run(1, 0.05);
    EXPECT_NEAR(value, 150, 0.5f);
    EXPECT_FALSE(tweens.IsAnyFinite(1000));
    endless.Stop();
    EXPECT_FALSE(endless.IsRunning());
}

TEST_F(TweenTest, ANewOneOnTheSameChannelReplacesTheRunningOne) {
    Target target;
    tweens.Play(MoveTo(1, 1).Of(&target).On("opacity").OnDone(Say("never")));
    Run(0.5);
    tweens.Play(MoveTo(0, 0.5f).Of(&target).On("opacity").OnDone(Say("second")));
    Run(2);
    EXPECT_FLOAT_EQ(value, 0);
    EXPECT_EQ(said, "second ");
}

TEST_F(TweenTest, CompletingJumpsToTheEndStoppingDoesNot) {
    auto target = std::make_unique<Target>();
    tweens.Play(MoveTo(5, 1).Of(target.get()).OnDone(Say("done")));
    tweens.CompleteOf(target.get());
    EXPECT_FLOAT_EQ(value, 5);
    EXPECT_EQ(said, "done ");
    tweens.Play(MoveTo(9, 1).Of(target.get()).OnDone(Say("never")));
    tweens.StopOf(target.get());
    tweens.Play(MoveTo(9, 1).Of(target.get()).OnDone(Say("never")));
    target.reset();
    Run(2);
    EXPECT_FLOAT_EQ(value, 5);
    EXPECT_EQ(said, "done ");
    tweens.Play(MoveTo(7, 0).OnDone(Say("at once")));
    EXPECT_FLOAT_EQ(value, 7);
    EXPECT_EQ(said, "done at once ");
}

}  // namespace
}  // namespace engine
