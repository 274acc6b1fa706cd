/*
 * Checks that tweens reach their end values exactly, tell their listeners once per run, go back,
 * swing, loop and can be started from a node above. The fixture enters RunTweens in the world's
 * Tweens phase, and the tests then advance the world in frames of a quarter second. Expected
 * values follow from the number of quarters, with one second as the length of a tween that sets no
 * duration.
 */
#include <gtest/gtest.h>

#include "engine/World.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

namespace {

class Waiter : public engine::Behaviour {
public:
    void Ended() {
        ++ended;
        // Keeps the position at the moment of the call, which shows whether the end was already
        // reached when the listener was told.
        place = node.localPosition;
    }
    int ended = 0;
    engine::Vector3 place;
};

class Tweens : public testing::Test {
protected:
    void SetUp() override { world.At(engine::Phase::Tweens, RunTweens); }
    void Run(int quarters) {
        for (int i = 0; i < quarters; ++i) world.Frame(0.25);
    }

    engine::World world;
    Ref<engine::Node> node = engine::CreateNode("moving");
};

TEST_F(Tweens, APositionEndsExactlyAndTellsOnceThoughGameTimeStandsStill) {
    // Frames still bring 0.25 seconds each, so the tween must go by real time and not by the
    // scaled one.
    engine::Time().timeScale = 0;
    const Ref<TweenPosition> tween = node->Add<TweenPosition>();
    const Ref<Waiter> waiter = node->Add<Waiter>();
    tween->SetEnabled(false);
    // 0.1 and 0.7 have no exact binary form, so the exact comparison below would notice an end
    // that was only nearly reached.
    tween->to = {0.1f, 0.7f, 3};
    tween->onFinished = {engine::Binding<>(*waiter, &Waiter::Ended)};
    Run(4);
    EXPECT_EQ(node->localPosition, engine::Vector3{});
    tween->PlayForward();
    Run(2);
    EXPECT_FLOAT_EQ(node->localPosition.z, 1.5f);
    tween->SetEnabled(false);
    Run(2);
    tween->SetEnabled(true);  // goes on from there
    // Two quarters would be enough for the remaining half. The others show that a finished tween
    // doesn't tell again.
    Run(5);
    EXPECT_EQ(waiter->ended, 1);
    EXPECT_EQ(waiter->place, tween->to);
    EXPECT_FALSE(tween->IsEnabled());
    tween->Play(false);
    Run(5);
    EXPECT_EQ(node->localPosition, engine::Vector3{});
    EXPECT_EQ(waiter->ended, 2);
    // With no duration the share of time passed can't come from a division, and a single frame
    // must reach the end.
    tween->duration = 0;
    tween->PlayForward();
    Run(1);
    EXPECT_EQ(node->localPosition, tween->to);
}

TEST_F(Tweens, LoopsGoOnAndASetPlaysAllBelow) {
    const Ref<UISprite> sprite = engine::CreateNode("sprite", node)->Add<UISprite>();
    const Ref<TweenAlpha> alpha = node->Add<TweenAlpha>();
    alpha->from = 0;
    alpha->style = "pingpong";
    // Six quarters are 1.5 seconds: one up to full alpha and half of the way back, so 0.5. In a
    // loop, five quarters start again after four and give 0.25.
    Run(6);
    EXPECT_FLOAT_EQ(sprite->color.a, 0.5f);
    EXPECT_TRUE(alpha->IsEnabled());
    alpha->style = "loop";
    alpha->ResetToBeginning();
    Run(5);
    EXPECT_FLOAT_EQ(sprite->color.a, 0.25f);

    const Ref<TweenScale> scale = sprite->node.Add<TweenScale>();
    scale->SetEnabled(false);
    scale->to = {2, 2, 2};
    const Ref<UIPlayTween> set = node->Add<UIPlayTween>();
    set->SetEnabled(false);
    // A set that is switched off starts nothing. Once on, it also starts the disabled tween on the
    // child.
    set->Play(true);
    EXPECT_FALSE(scale->IsEnabled());
    set->SetEnabled(true);
    set->Play(true);
    Run(4);
    EXPECT_EQ(sprite->node.localScale.x, 2);
}

}  // namespace
