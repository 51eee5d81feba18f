// What is drawn between two frames.
#include <gtest/gtest.h>

#include <numbers>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/display/painter.h"
#include "platform/loop.h"

namespace solvane {
namespace {

// Remembers where it was drawn.
struct Mark : Node {
    std::vector<Matrix> drawn;
    Rect ownBounds() const override { return {0, 0, 10, 10}; }
    void draw(Painter& painter) override { drawn.push_back(painter.pixels()); }
};

struct Motion : testing::Test {
    Client client;
    Client::Scope scope{client};
    // The client owns the clock, and the fixture keeps a reference to move it by hand. Members are
    // set up in the order they are declared, so the client and its scope stand before anything is
    // fetched.
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    FrameLoop& loop = FrameLoop::instance();
    Display& game = Display::game();
    Ref<Mark> mark = make<Mark>();
    Motion() {
        game.start();
        loop.displayFrame.add(&game, &Display::frame);
        loop.draw.add(&game, &Display::draw);
        game.stage().add(mark);
        pass(1);
    }
    void pass(double frames) {
        time.now += frames * frameSeconds;
        loop.pass();
    }
    // Makes a change in the next frame and says where the mark is drawn half a frame later.
    template <class F>
    Matrix halfWay(F change) {
        mark->onFrame().addOnce(mark.get(), change);
        pass(1);
        // The change falls into the whole frame above. The first of the two halves gives the
        // drawing that is returned, second from the end; the other brings the time back to a whole
        // frame for the next call.
        pass(0.5);
        pass(0.5);
        return mark->drawn.end()[-2];
    }
};

TEST_F(Motion, IsEvenOnEveryScreen) {
    mark->onFrame().add(mark.get(), "go", [this] { mark->setX(mark->x() + 30); });
    for (int rate : {30, 60, 144}) {
        pass(2);
        mark->drawn.clear();
        // This makes 30 frames in `rate` passes. At 30 units a frame, a pass has to move the mark
        // by 900 / rate: 15 at 60 Hz, 6.25 at 144 Hz.
        for (int i = 0; i < rate; ++i) pass(30.0 / rate);
        for (int i = 2; i < rate; ++i) {
            EXPECT_NEAR(mark->drawn[i].tx - mark->drawn[i - 1].tx, 900.0 / rate, 0.01) << rate << " Hz, " << i;
        }
    }
}

TEST_F(Motion, IsLeftOutByJumps) {
    EXPECT_NEAR(halfWay([this] { mark->setPosition(100, 40); }).tx, 50, 1e-6);
    EXPECT_NEAR(mark->drawn.back().tx, 100, 1e-6);  // it rests

    // A glide from 100 to 200 would be drawn at 150 here.
    EXPECT_NEAR(halfWay([this] { mark->setX(200), mark->jump(); }).tx, 200, 1e-6);
    EXPECT_NEAR(halfWay([this] { mark->setX(300), mark->setScaleX(-1); }).tx, 300, 1e-6);
    EXPECT_NEAR(halfWay([this] { mark->setVisible(false), mark->setX(400), mark->setVisible(true); }).tx, 400, 1e-6);
    EXPECT_NEAR(halfWay([this] { mark->setX(500), game.stage().add(make<Group>())->add(mark); }).tx, 500, 1e-6);
    // Left mirrored, the mark would have the opposite sign in `a` below.
    mark->setScaleX(1);

    // From 170° to −170° it turns by 20°.
    halfWay([this] { mark->setRotation(std::numbers::pi * 17 / 18); });
    // Half way is 180°, with cosine −1 and sine 0. The long way round would pass 0° and give 1 for
    // `a`.
    const Matrix turned = halfWay([this] { mark->setRotation(-std::numbers::pi * 17 / 18); });
    EXPECT_NEAR(turned.a, -1, 1e-6);
    EXPECT_NEAR(turned.b, 0, 1e-6);
}

}  // namespace
}  // namespace solvane
