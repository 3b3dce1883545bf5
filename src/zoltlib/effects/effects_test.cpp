#include "zoltlib/effects/movers.h"
#include "zoltlib/effects/spawn_effects.h"
#include "zoltlib/effects/zolt_anim_event.h"
#include "zoltlib/effects/zolt_animation_events.h"
#include "zoltlib/utilities/test_scene.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

using glm::vec3;
using Effects = SceneTest;

TEST_F(Effects, AllFadeHalfWayAndACallbackMayStartTheNext) {
    engine::Object& cube = Cube();
    const auto* group = cube.Add<engine::Group>();
    SpawnEffect* effects[] = {cube.Add<SpawnEffect_Scale>(), cube.Add<SpawnEffect_Fade>(),
                              cube.Add<SpawnEffect_CanvasGroup>(),
                              &Add<SpawnEffect_MatParam_Float>(cube, [](auto& effect) { effect.is01Inverted = true; })};
    int shownAgain = 0;
    for (SpawnEffect* effect : effects)
        effect->Show(false, -5, [&, effect] { effect->Show(true, 1, [&] { ++shownAgain; }); });
    Step(4);
    const engine::Material& material = *cube.Get<engine::MeshRenderer>()->SharedMaterial();
    EXPECT_THAT((std::array{cube.GetTransform().scale.x, material.GetColour("_Color").a, group->Opacity(),
                            material.GetFloat("MatParam")}),
                testing::Each(0.5f));
    Step(8);
    EXPECT_EQ(shownAgain, 4);
    EXPECT_EQ(white->GetColour("_Color"), engine::kWhite);
}

TEST_F(Effects, TheModelGoesUnderTheClosedShell) {
    engine::Object &holder = Node("holder"), &model = Cube({1, 0, 0}, &holder);
    holder.Add<SpawnEffect_Dissolve>()->Show(false, 2);
    engine::Object& shell = *holder.Find("_effect_spawn");
    const auto* renderer = shell.GetInChildren<engine::MeshRenderer>();
    Step(4);
    EXPECT_NEAR(renderer->SharedMaterial()->GetFloat("_cutoff"), 0.467, 0.001);
    EXPECT_THAT(engine::PositionOf(renderer->GetObject()), IsAt(vec3(1, 0, 0)));
    EXPECT_TRUE(model.IsActive());
    Step(2);
    EXPECT_TRUE(!model.IsActive() && shell.IsActive());
    Step(2);
    EXPECT_FALSE(shell.IsActive());
}

TEST_F(Effects, MarksRangesAndWaitsFollowTheAnimator) {
    engine::Object& actor = Cube();
    auto& animator = *actor.Add<engine::Animator>();
    animator.AddState({.name = "Walk", .loops = true});
    animator.AddState({.name = "Jump", .next = "Walk"});
    animator.SetParameter("armed", false);
    const auto* sparks = Node("sparks", {}, &actor).Add<engine::ParticleSystem>();
    std::string heard;
    auto& marks = *actor.Add<ZoltAnimationEvents>();
    marks.events = {{.stateName = "Walk", .fireAt01 = 0.6f, .value_string = "step "},
                    {.stateName = "Walk",
                     .value_string = "shot ",
                     .checkParams = true,
                     .paramsToCheck = {{.paramName = "armed", .value_bool = true}, {.paramName = "unknown"}}}};
    marks.fireEvent.Add(nullptr, [&](const ZOLTANIMEVENT& mark) { heard += mark.value_string; });
    auto* calls = actor.Add<ZoltAnimEvent_Delegate>();
    auto* glow = actor.Add<ZoltAnimEvent_MatFloat>();
    calls->events = glow->events = actor.Add<ZoltAnimEvent_Particle>()->events = {
        {.stateName = "Walk", .activeRanges = {{0, 0.5f}}, .effectRange = {0, 8}}};
    calls->onEnable.Add(nullptr, [&] { heard += "on "; });
    glow->rend = actor.Get<engine::MeshRenderer>();
    ZoltUtils::WaitForState(animator, marks, 0, "Walk", "Jump", 0, [&] { heard += "landed "; });
    Step();
    EXPECT_TRUE(sparks->IsPlaying());
    EXPECT_EQ(glow->rend->SharedMaterial()->GetFloat("_Cutoff"), 4);
    Step(7);
    animator.Play("Jump");
    Step(7);
    EXPECT_EQ(heard, "on step on on landed step ");

    while (!calls->isEventEnabled) Step();
    heard.clear();
    calls->onDisable.Add(nullptr, [&] { heard += "off "; });
    for (int i = 0; i < 2; ++i) calls->SetEnabled(false);
    marks.ResetAllEvents();
    Step();
    EXPECT_EQ(heard, "off step ");
    EXPECT_TRUE(Logged("WARNING: param 'unknown' does not exist in animator 'cube'"));
    animator.SetParameter("armed", true);
    Step();
    EXPECT_EQ(heard, "off step shot ");
    marks.events[1].paramsToCheck.pop_back();
    EXPECT_EQ(marks.events[1].Label(), "T: 0.000 | L: 0 | S: Walk | V: 0 | Bool: armed==True");
    EXPECT_EQ(calls->events[0].Label(), "[0] -> Walk [0.000↔0.500] ");
}

TEST_F(Effects, MoversKeepTheirLimits) {
    engine::Object& sign = Node("sign");
    auto& look = *sign.Add<ZoltLookAtCamera>();
    look.minMaxInclinationX = {-10, 30};
    look.SetTarget(&Node("target", {0, 0.866f, 0.5f}));
    look.ImmediateLook();
    EXPECT_THAT(sign.GetTransform().rotation * engine::kForward, IsAt(vec3(0, 0.7071f, 0.7071f)));
    look.targetToLook->Destroy();
    sign.Add<ZoltFloater>();
    auto& preview = *sign.Add<SetAnimatorState>();
    preview.direction = -1;
    preview.OnValidate();
    EXPECT_EQ(preview.direction, 1);
    Step(6);
    EXPECT_THAT(engine::PositionOf(sign), IsAt(vec3(0, 0.1f * std::sin(1.5f), 0)));
    EXPECT_FALSE(sign.Get<SetAnimatorState>());
}

TEST_F(Effects, AListenerMayUndoAnInstantHide) {
    auto& effect = *Node("crate").Add<SpawnEffect_Scale>();
    effect.onStateChange.Add(nullptr, [&](SpawnEffect::STATE state) {
        if (state == SpawnEffect::STATE::Hiding) effect.Show(true, 0);
    });
    effect.Show(false, 0);
    EXPECT_EQ(effect.state, SpawnEffect::STATE::Shown);
}

TEST_F(Effects, WhatIsHiddenCannotBeHitUntilItIsShownAgain) {
    engine::Object& crate = Node("crate");
    crate.Add<engine::BoxCollider>();
    auto& effect = *crate.Add<SpawnEffect_Scale>();
    int refused = 0;
    effect.Show(true, 1, [&] { ++refused; });
    EXPECT_TRUE(refused == 1 && effect.abortPerforming);
    effect.Show(false, 0.5f);
    Step();
    EXPECT_TRUE(engine::Raycast(machine.world, {{0, 9, 0}, {0, -1, 0}}));
    Step();
    EXPECT_FALSE(crate.IsActive());
    effect.DBGCMD_SHOW();
    Step(8);
    EXPECT_EQ(effect.state, SpawnEffect::STATE::Shown);
    EXPECT_EQ(crate.GetTransform().scale, vec3(1));
}

}  // namespace
}  // namespace ostrel
