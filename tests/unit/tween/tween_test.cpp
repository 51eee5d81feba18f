/*
 * Checks the easing curves by value, then runs tweens on a quad by stepping the frame clock. A
 * tween is registered when it is made, is moved on by each step and leaves the list when it
 * completes, is removed or loses its target, which is why several tests end by counting what
 * remains. A step is a thirtieth of a second, so 0.5 s are 15 steps.
 */
#include "platform/tween/tween.h"

#include <gtest/gtest.h>

#include "platform/client.h"

namespace solvane {
namespace {

struct TweenTest : testing::Test {
    Client client;
    // Members are built in this order and destroyed in reverse, so the quad and the owner come and
    // go while the client is in scope.
    Client::Scope scope{client};
    Owner owner;
    Ref<Quad> node = make<Quad>(100, 50);

    void frames(int count) {
        for (int i = 0; i < count; ++i) FrameClock::instance().advance(frameSeconds);
    }
};

// The plain curves are cubic: a quarter of the way, in gives 0.25 cubed, 0.015625. The back curves
// leave the range from 0 to 1 on purpose, and their values are rounded to six places, hence the
// wider tolerance between the ends.
TEST(Easing, FollowsItsFormula) {
    struct Case {
        const char* name;
        Easing easing;
        double quarter, half, threeQuarters;
    };
    for (const Case& c :
         {Case{"linear", ease::linear, 0.25, 0.5, 0.75}, Case{"in", ease::in, 0.015625, 0.125, 0.421875},
          Case{"out", ease::out, 0.578125, 0.875, 0.984375}, Case{"inOut", ease::inOut, 0.0625, 0.5, 0.9375},
          Case{"outIn", ease::outIn, 0.4375, 0.5, 0.5625}, Case{"inBack", ease::inBack, -0.064137, -0.087698, 0.18259},
          Case{"outBack", ease::outBack, 0.81741, 1.087697, 1.064137},
          Case{"inOutBack", ease::inOutBack, -0.043849, 0.5, 1.043849},
          Case{"outQuad", ease::outQuad, 0.4375, 0.75, 0.9375}}) {
        SCOPED_TRACE(c.name);
        EXPECT_NEAR(c.easing(0), 0, 1e-12);
        EXPECT_NEAR(c.easing(0.25), c.quarter, 1e-6);
        EXPECT_NEAR(c.easing(0.5), c.half, 1e-6);
        EXPECT_NEAR(c.easing(0.75), c.threeQuarters, 1e-6);
        EXPECT_NEAR(c.easing(1), 1, 1e-12);
    }
}

TEST_F(TweenTest, RunsAfterItsDelayFromWhatItFindsToExactlyTheEnd) {
    int ended = 0;
    // The delay takes 6 steps and the run 15, so it ends on step 21. The start value is read when
    // the run begins: from 100 the first step leads to about 81, while a start read at the call
    // would have kept x below 1.
    tween(node.get(), 0.5, ease::out).to(Prop::x, 0.3).to(Prop::scale, 2).delay(0.2).onComplete(&owner, [&] {
        ++ended;
    });
    frames(6);
    node->setX(100);  // after the call, before the tween begins
    frames(1);
    EXPECT_LT(node->x(), 100);
    EXPECT_GT(node->x(), 50);
    frames(13);
    EXPECT_NE(node->x(), 0.3);
    EXPECT_EQ(ended, 0);
    frames(1);
    EXPECT_EQ(node->x(), 0.3);
    EXPECT_EQ(node->scaleX(), 2);
    EXPECT_EQ(node->scaleY(), 2);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(tweens().count(), 0);
}

// A dialog that is closed while it still opens, and disposed while it closes.
TEST_F(TweenTest, TheNewerTweenTakesThePropertyAndTheTargetsEndEndsAll) {
    std::string heard;
    node->setAlpha(0);
    tween(node.get(), 0.5).to(Prop::alpha, 1).to(Prop::y, 90).onComplete(&owner, [&] { heard += "opened "; });
    frames(6);
    EXPECT_NEAR(node->alpha(), 0.4, 1e-9);
    // Takes alpha over at 0.4, after 6 of 15 steps. Its own 9 steps end together with the older
    // tween's last, and the older one is heard first.
    tween(node.get(), 0.3).to(Prop::alpha, 0).onComplete(&owner, [&] { heard += "closed "; });
    frames(9);
    EXPECT_EQ(node->alpha(), 0);
    EXPECT_EQ(heard, "opened closed ");
    EXPECT_EQ(node->y(), 90);  // the rest of the older one went on

    tween(node.get(), 0.3).to(Prop::alpha, 1).onComplete(&owner, [&] { heard += "never"; });
    // The setter disposes of the target in the first step, which must silence the alpha tween as
    // well.
    tween(node.get(), 0.3).to("end", 0, 1, [&](double) { node->dispose(); }).to(Prop::x, 5);
    frames(20);
    EXPECT_EQ(heard, "opened closed ");
    EXPECT_EQ(tweens().count(), 0);
}

TEST_F(TweenTest, StopsJumpsAndWaits) {
    int ended = 0;
    auto count = [&] { ++ended; };
    tween(node.get(), 1).to(Prop::x, 30).onComplete(&owner, count);
    frames(10);
    // Leaves x where 10 of 30 steps brought it and reports no completion, unlike finishAll below,
    // which jumps to the end even through a delay.
    tweens().removeAll(node.get());
    frames(30);
    EXPECT_NEAR(node->x(), 10, 1e-9);
    EXPECT_EQ(ended, 0);

    tween(node.get(), 1).to(Prop::x, 70).delay(3).onComplete(&owner, count);
    tweens().finishAll(node.get());
    EXPECT_EQ(node->x(), 70);
    EXPECT_EQ(ended, 1);
    tween(node.get(), 0.1).onComplete(&owner, count);  // nothing to change: a wait
    frames(2);
    EXPECT_EQ(ended, 1);
    frames(1);
    EXPECT_EQ(ended, 2);
}

TEST_F(TweenTest, SaysNothingOfATargetThatHasEndedInItsLastStepOrBeforeAJump) {
    int ended = 0;
    // With no duration the first step is also the last, so the target ends between the final value
    // and the completion.
    tween(node.get(), 0).to("end", 0, 1, [&](double) { node->dispose(); }).onComplete(&owner, [&] { ++ended; });
    frames(1);
    node = make<Quad>(1, 1);
    // The reference keeps the tween itself within reach, so that finish can be called once the
    // quad is gone.
    Ref<Tween> kept(&tween(node.get(), 1).to(Prop::x, 5).onComplete(&owner, [&] { ++ended; }));
    node = nullptr;
    kept->finish();
    EXPECT_EQ(ended, 0);
    EXPECT_EQ(tweens().count(), 0);
}

TEST_F(TweenTest, RepeatsFromTheStartWithoutDrift) {
    double gauge = 1;
    int ended = 0;
    // A round is 3 steps from 1 to 4, giving 2, 3, 4 twice; completion is reported once, after the
    // second round.
    tween(node.get(), 0.1).to("gauge", 1, 4, [&](double now) { gauge = now; }).repeat(2).onComplete(&owner, [&] {
        ++ended;
    });
    double seen[6];
    for (double& value : seen) {
        frames(1);
        value = gauge;
    }
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(seen[i], 2 + i % 3, 1e-9) << i;
    EXPECT_EQ(ended, 1);

    node->setX(0);
    // A count of 0 repeats without end. A round is 21 steps, so x equals the steps into the round:
    // 10000 leaves 4. Time lost or gained at each turn would add up over 476 rounds.
    tween(node.get(), 0.7).to(Prop::x, 21).repeat(0);
    frames(10000);
    EXPECT_NEAR(node->x(), 10000 % 21, 1e-4);
}

}  // namespace
}  // namespace solvane
