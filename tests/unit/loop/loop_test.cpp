/*
 * Checks the frame loop and what hangs on it: signals, the frame clock, delayed calls, timers,
 * tweens and the reporting of errors. Time moves only when a test sets it, and loop.pass() then
 * decides how many frames of a thirtieth of a second are due. Within a frame the shell goes first,
 * then native, display and the clock's members. Posted events are heard before the frames of their
 * pass.
 */
#include "platform/loop.h"

#include <gtest/gtest.h>

#include "platform/base/log.h"
#include "platform/client.h"
#include "platform/display/events.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

struct LoopTest : testing::Test, Owner {
    Client client;
    // The scope has to come before the members below: loop and clock are looked up through
    // instance(), which answers for the client in scope.
    Client::Scope scope{client};
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    FrameLoop& loop = FrameLoop::instance();
    FrameClock& clock = FrameClock::instance();

    // Adds exactly one frame of time before each pass, so n passes run n frames.
    void frames(int n) {
        for (int i = 0; i < n; ++i) {
            time.now += frameSeconds;
            loop.pass();
        }
    }
};

// Calls its step once for each advance and ignores the time it is given. The clock gets its
// address, so it has to live as long as it is a member.
struct Walker : Animated {
    explicit Walker(std::function<void()> step) : step_(std::move(step)) {}
    void advance(double) override { step_(); }
    std::function<void()> step_;
};

TEST_F(LoopTest, EveryScreenRunsTheSameFramesAndDrawsEvenlyBetweenThem) {
    // At 20 Hz a pass has to run one or two frames, at 144 Hz many passes run none; the order of
    // calls must be the same for all.
    for (double hertz : {20.0, 30.0, 60.0, 144.0}) {
        // A client of its own gives each rate a loop that starts again at frame 0.
        Client other;
        Client::Scope here(other);
        ManualTime& now = other.use<TimeSource>(std::make_unique<ManualTime>());
        FrameLoop& its = FrameLoop::instance();
        std::string order;
        std::vector<double> drawn;
        its.shellFrame.add(this, [&] { order += 's'; });
        its.displayFrame.add(this, [&] { order += 'd'; });
        its.nativeFrame.add(this, [&] { order += 'n'; });
        Walker walker([&] { order += 'c'; });
        FrameClock::instance().add(&walker);
        // Frames run plus the share of the next one is the moment shown, counted in frames. It
        // should grow by 30 / hertz from picture to picture: 1.5 at 20 Hz, 0.5 at 60 Hz.
        its.draw.add(this, [&](double share) { drawn.push_back(static_cast<double>(its.frames()) + share); });
        for (int i = 1; its.frames() < 600; ++i) {
            // Reckoned from i and not summed up, so that rounding can't shift a frame over the
            // many passes.
            now.now = i / hertz;
            its.pass();
        }
        std::string expected;
        for (int i = 0; i < 600; ++i) expected += "sndc";
        EXPECT_EQ(order, expected) << hertz;
        EXPECT_EQ(its.milliseconds(), 20000);
        for (std::size_t i = 1; i < drawn.size(); ++i) {
            ASSERT_NEAR(drawn[i] - drawn[i - 1], 30 / hertz, 1e-6) << hertz << " Hz, picture " << i;
        }
    }
}

TEST_F(LoopTest, AfterAPauseOneFrameRunsAndTheClockJumps) {
    std::vector<double> steps;
    int rounds = 0;
    Timer timer;
    // A count of 0 means rounds without end; the later calls with 2 and 1 stop by themselves.
    timer.start(1000, 0, this, [&] { ++rounds; });
    loop.shellFrame.add(this, [&](double seconds) { steps.push_back(seconds); });
    frames(3);
    time.now += 10;
    loop.pass();
    ASSERT_EQ(steps.size(), 4u);
    EXPECT_NEAR(steps[3], 10, 1e-6);
    // Three frames make 100 ms, and the pause adds 10000 in a single step.
    EXPECT_EQ(loop.milliseconds(), 10100);
    frames(29);
    // The timer missed about ten rounds in the pause but fires once. The next round comes a full
    // 1000 ms, or 30 frames, after the jump.
    EXPECT_EQ(rounds, 1);
    frames(1);
    EXPECT_EQ(rounds, 2);
    timer.start(100, 2, this, [&] { ++rounds; });
    frames(30);
    // 100 ms are 3 frames, so both rounds are over after 6 of the 30.
    EXPECT_EQ(rounds, 4);
    EXPECT_FALSE(timer.running());
    // What has come meanwhile is heard first: a wait that begins with it isn't over at once.
    time.now += 10;
    // The wait starts inside the pass that makes up for the pause. It has to count from after the
    // jump, or it would end in this very pass.
    loop.post([&] { timer.start(1000, 1, this, [&] { ++rounds; }); });
    loop.pass();
    frames(29);
    EXPECT_EQ(rounds, 4);
    frames(1);
    EXPECT_EQ(rounds, 5);
    // So is what other threads bring once they have woken up, too.
    timer.start(5000, 1, this, [&] { ++rounds; });
    time.now += 10;
    // The inner event is posted only while the outer one runs. It still has to be heard before the
    // jump, which would otherwise set off the timer of 5000 ms.
    loop.post([&] { loop.post([&] { timer.stop(); }); });
    loop.pass();
    EXPECT_EQ(rounds, 5);
}

// As a desktop does with a covered window.
TEST_F(LoopTest, PicturesThatAreHeldBackCostNoFrameButAHitchDoes) {
    // Seconds that pass while a picture is drawn, and while an event is handled.
    double picture = 1, event = 0;
    loop.draw.add(this, [&] { time.now += picture; });
    auto passes = [&](int n) {
        const auto before = loop.frames();
        for (int i = 0; i < n; ++i) {
            loop.post([&] { time.now += event; });
            loop.pass();
        }
        return loop.frames() - before;
    };
    EXPECT_EQ(passes(2), 1) << "a single one may be a hitch";
    EXPECT_EQ(passes(10), 300);
    event = 0.2;
    // 1.2 seconds a pass are 36 frames, so a short event beside the picture is made up for as
    // well.
    EXPECT_EQ(passes(10), 360);
    event = 0.5;  // a hitch in between is none of the picture's doing
    // That is 31 a pass: 30 for the second the picture took and a single one for the half second
    // of the event, which by itself would be 15.
    EXPECT_EQ(passes(10), 310);
    event = 0;
    picture = 3600;  // nor is a sleep that begins while it is shown
    passes(1);
    picture = 0.1;
    // The hour counts as one frame, not as 108000.
    EXPECT_EQ(passes(1), 1);
    // The new pace of 0.1 seconds is known by now, and each pass runs its 3 frames.
    EXPECT_EQ(passes(20), 60);
    picture = 1;
    passes(1);
    picture = 0.1;
    EXPECT_EQ(passes(1), 1);
    picture = 0.265;
    event = 0.04;  // a little more than nine frames, together
    // Three passes to settle into the new pace, not counted. After them 0.305 seconds a pass make
    // 9.15 frames, or about 91 in ten.
    passes(3);
    EXPECT_NEAR(static_cast<double>(passes(10)), 91, 2);
}

TEST_F(LoopTest, MembersAndDelayedCallsComeAndGoDuringAStep) {
    std::string log;
    Owner brief;
    Walker late([&] { log += 'l'; });
    Walker leaver([&] { log += 'x'; });
    // Runs in each step: the leaver goes before its first turn, so no x is ever logged, and adding
    // the late one again changes nothing.
    Walker first([&] {
        log += 'f';
        clock.remove(&leaver);
        clock.add(&late);
    });
    clock.add(&first);
    // Added twice on purpose; it must still run once a frame.
    clock.add(&first);
    clock.add(&leaver);
    // Taken by reference below, since the number of the second call is known only after the first
    // has been set up.
    int cancelled = 0;
    after(0.1, this, [&] {
        log += '1';
        clock.cancel(cancelled);
        brief.dispose();
        after(0, this, [&] { log += '4'; });
    });
    cancelled = after(0.1, this, [&] { log += '2'; });
    after(0.1, &brief, [&] { log += '3'; });
    frames(1);
    EXPECT_EQ(log, "f");
    frames(3);
    // Frame by frame: f, fl, f1l, fl4. The late walker joins in the step after the one that added
    // it. Call 1 stands between f and l because it was asked for before the late walker came. Call
    // 2 is cancelled, call 3 goes with its owner, and call 4, with no delay, waits for the next
    // frame.
    EXPECT_EQ(log, "fflf1lfl4");  // in order of adding
    EXPECT_EQ(clock.pendingCalls(), 0);
    // The walkers are locals and end before the fixture's client does, so they leave the clock
    // first.
    clock.remove(&first);
    clock.remove(&late);
}

TEST_F(LoopTest, DelaysCountFramesFromWhereverTheyAreAsked) {
    // Seconds and the frames they take. 0.15 is 4.5 frames and becomes 5, while whole numbers such
    // as 0.3 mustn't gain a frame through rounding. Zero and NAN wait for one frame.
    const std::pair<double, int> cases[] = {{0.1, 3},  {0.15, 5}, {0.3, 9},  {0.7, 21},
                                            {1.2, 36}, {0, 1},    {2.5, 75}, {NAN, 1}};
    for (auto [seconds, expected] : cases) {
        // Both signals come before the clock in a frame, so a call asked for there could wrongly
        // run, or count, in that same frame.
        for (Signal<double>* place : {&loop.shellFrame, &loop.displayFrame}) {
            std::int64_t asked = 0, came = 0;
            place->addOnce(this, [&, seconds = seconds] {
                asked = loop.frames();
                after(seconds, this, [&] { came = loop.frames(); });
            });
            // Enough for the longest wait of 75 frames, so that nothing is left over for the next
            // case.
            frames(100);
            EXPECT_EQ(came - asked, expected) << seconds;
        }
    }
}

TEST_F(LoopTest, AStoppedDisplayStandsStillAndMakesNothingUp) {
    int shell = 0, native = 0, display = 0, clocked = 0, called = 0;
    loop.shellFrame.add(this, [&] { ++shell; });
    loop.nativeFrame.add(this, [&] { ++native; });
    loop.displayFrame.add(this, [&] { ++display; });
    Walker walker([&] { ++clocked; });
    clock.add(&walker);
    after(0.1, this, [&] { ++called; });
    auto toast = make<Quad>(1, 1), ant = make<Quad>(1, 1);
    // Runs on the native clock, so it reaches its end while the display stands still. The ant's
    // tween, on the default clock, has to wait.
    tween(toast.get(), 1, ease::linear, nativeClock()).to(Prop::x, 30);
    tween(ant.get(), 1).to(Prop::x, 30);
    loop.displayRunning = false;
    frames(50);
    EXPECT_EQ(toast->x(), 30);
    EXPECT_EQ(std::vector({shell, native, display, clocked, called}), std::vector({50, 50, 0, 0, 0}));
    loop.displayRunning = true;
    frames(2);
    EXPECT_EQ(std::vector({display, clocked, called}), std::vector({2, 2, 0}));
    frames(1);
    // 0.1 seconds are 3 frames of a running display; the 50 that passed while it stood don't
    // count.
    EXPECT_EQ(called, 1);
    EXPECT_NEAR(ant->x(), 3, 1e-9);
    clock.remove(&walker);
}

TEST_F(LoopTest, AFailingHandlerEndsAlone) {
    std::string log, errors;
    addLogSink([&](LogLevel level, std::string_view, std::string_view line) {
        if (level == LogLevel::error) errors += line;
    });
    loop.shellFrame.add(this, [] { throw std::runtime_error("first broke"); });
    loop.shellFrame.add(this, [&] { log += 's'; });
    // Throws an int, which is no std::exception, so catching only those wouldn't be enough.
    Walker broken([] { throw 1; });
    Walker sound([&] { log += 'c'; });
    clock.add(&broken);
    clock.add(&sound);
    loop.post([] { throw std::runtime_error("event broke"); });
    loop.post([&] { log += 'e'; });
    frames(1);
    // The event comes first, then the shell, then the clock, and each sound handler runs although
    // the one before it threw.
    EXPECT_EQ(log, "esc");
    EXPECT_NE(errors.find("first broke"), std::string::npos);
    EXPECT_NE(errors.find("event broke"), std::string::npos);
    clock.remove(&broken);
    clock.remove(&sound);
}

// Fails in two ways: in a delayed lambda, which the log names after the method that asked for it,
// and in a listener, which it names after class, event and the name of the object.
struct Shop : Group {
    void open() {
        name = "shop";
        after(0, this, [] { throw std::runtime_error("delayed"); });
        on(Event::tap).add(this, &Shop::buy);
    }
    void buy() { throw std::runtime_error("bought"); }
};

TEST_F(LoopTest, TheLogSaysWhereAnErrorCameFrom) {
    std::string errors;
    addLogSink([&](LogLevel, std::string_view, std::string_view line) { errors += line; });
    const auto shop = make<Shop>();
    shop->open();
    frames(1);
    EXPECT_NE(errors.find("delayed (Shop::open)"), std::string::npos) << errors;
    shop->raise(Event::tap);
    EXPECT_NE(errors.find("bought (Shop, \"triggered\" on shop)"), std::string::npos) << errors;
    shop->dispose();
}

}  // namespace
}  // namespace solvane
