/*
 * Steps the frame clock by hand and checks which picture or particles result, so that the outcome
 * rests on a count of steps and not on real time. Animations and emitters join the clock inside
 * the client's scope, and the numbers expected follow from thirty steps a second.
 */
#include <gtest/gtest.h>

#include "platform/client.h"
#include "platform/tween/particles.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {
namespace {

struct AnimationTest : testing::Test {
    Client client;
    Client::Scope scope{client};
    Owner owner;

    Ref<PictureAnimation> strip(int count, double rate) {
        std::vector<Ref<Texture>> frames;
        for (int i = 0; i < count; ++i) frames.push_back(Texture::fromBitmap(PixelBitmap(4, 4, 0xFFFFFF, 255)));
        auto animation = make<PictureAnimation>(std::move(frames), rate);
        animation->joinClock();
        return animation;
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) FrameClock::instance().advance(frameSeconds);
    }
};

// Pictures passed are steps times rate over thirty. At 13 a second, 300 steps pass 130 pictures:
// 32 rounds of four, then picture 2. With picture 2 held for 2 s at 10 a second, it comes at step
// 6, goes at step 66, and the round ends at 69.
TEST_F(AnimationTest, CountsFramesAndLoops) {
    struct Case {
        double rate;
        bool loop;
        double held;  // seconds of frame 2; 0 = as the others
        int steps, frame, completed;
    };
    // Four pictures.
    for (const Case& c : {Case{30, true, 0, 9, 1, 2}, Case{30, false, 0, 9, 3, 1}, Case{1, true, 0, 29, 0, 0},
                          Case{1, true, 0, 30, 1, 0}, Case{13, true, 0, 300, 2, 32}, Case{10, true, 2, 65, 2, 0},
                          Case{10, true, 2, 66, 3, 0}, Case{10, true, 2, 69, 0, 1}}) {
        SCOPED_TRACE(testing::Message() << c.rate << " a second, " << c.steps << " steps");
        Ref<PictureAnimation> a = strip(4, c.rate);
        a->loop = c.loop;
        if (c.held > 0) a->setDuration(2, c.held);
        int completed = 0;
        a->on(Event::complete).add(&owner, "count", [&] { ++completed; });
        frames(c.steps);
        EXPECT_EQ(a->frame(), c.frame);
        EXPECT_EQ(completed, c.completed);
        EXPECT_EQ(a->isPlaying(), c.loop);
        a->play();  // one that has ended starts again
        EXPECT_TRUE(c.loop || a->frame() == 0);
        a->dispose();
    }
}

TEST_F(AnimationTest, MayBeStoppedAndDisposedWhenItCompletes) {
    Ref<PictureAnimation> a = strip(2, 60), b = strip(2, 60);
    int completed = 0;
    // At 60 a second one step passes both pictures, so without the stop five steps would complete
    // five times.
    a->on(Event::complete).add(&owner, "a", [&] { ++completed, a->stop(); });
    // Disposes the animation and drops the test's reference to it while its own event is still
    // being raised.
    b->on(Event::complete).add(&owner, "b", [&] { ++completed, b->dispose(), b = nullptr; });
    frames(5);
    EXPECT_EQ(completed, 2);
    EXPECT_EQ(a->frame(), 0);
    EXPECT_FALSE(a->isPlaying());
}

TEST_F(AnimationTest, AMovingEmitterLeavesATrailThatRunsDry) {
    ParticleStyle style = ParticleStyle::parse(
        R"({"rate": 60, "life": [0.5, 0.5], "speed": [0, 0], "size": [10, 2], "colours": ["#FFB72E"], "spin": "no"})");
    EXPECT_EQ(style.rate, 60);
    EXPECT_EQ(style.colours, std::vector<Colour>{0xFFB72E});
    auto trail = make<ParticleEmitter>(style, nullptr);
    trail->joinClock();
    for (int flight = 0; flight < 100; ++flight) {  // as a pool hands it out and takes it back
        // Placed before the start, since the last flight left the emitter at 800.
        trail->setEmitter(500, 0);
        trail->start();
        for (int i = 1; i <= 10; ++i) {
            frames(1);
            trail->setEmitter(500 + 30 * i, 0);
        }
        EXPECT_EQ(trail->count(), 20);
        Rect box = trail->ownBounds();  // the particles stay where the emitter was; none comes from its last place
        // Particles lie from 500 to 770, with 5 more on either side for the size of 10; the move
        // to 800 follows the last step.
        EXPECT_NEAR(box.x, 495, 0.1);
        EXPECT_NEAR(box.right(), 775, 0.1);
        trail->pause();
        // 16 steps are 0.53 s, just more than the life of 0.5.
        frames(16);
        EXPECT_EQ(trail->count(), 0);
    }
}

}  // namespace
}  // namespace solvane
