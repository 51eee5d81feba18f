/*
 * Sends touches to a display by hand and compares what the nodes hear with a short text. Log adds
 * a node's name with b, m or e for the phase of a touch, and with an exclamation mark for a tap;
 * take() hands the text over and empties it. Time stands still unless pass() moves it, so a tap
 * takes no time, and two taps without a pass between them come at the same moment. Several tests
 * depend on this, because what a touch reaches also depends on what was tapped or shown shortly
 * before.
 */
#include <gtest/gtest.h>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/loop.h"

namespace solvane {
namespace {

struct Touches : testing::Test {
    Client client;
    Client::Scope scope{client};
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    Display& game = Display::game();
    Stage& stage = game.stage();
    struct Log : Owner {
        std::string text;
        void listen(Node& node, const char* name) {
            node.onTouch().add(this, [this, &node, name](TouchEvent& event) {
                for (auto [phase, letter] : {std::pair{TouchPhase::began, 'b'}, std::pair{TouchPhase::moved, 'm'},
                                             std::pair{TouchPhase::ended, 'e'}}) {
                    // One event can carry several fingers. The letters follow the order of this
                    // list, not the order of the fingers.
                    if (event.find(node, phase)) text += std::string(name) + letter + ' ';
                }
            });
            node.on(Event::tap).add(this, [this, name] { text += std::string(name) + "! "; });
        }
        std::string take() { return std::exchange(text, ""); }
    } log;
    Touches() {
        game.start();
        FrameLoop::instance().displayFrame.add(&game, &Display::frame);
    }
    void pass(double seconds) {
        // Goes in whole frames, so the time may end up to a frame later than asked.
        for (const double end = time.now + seconds; time.now < end;) {
            time.now += frameSeconds;
            FrameLoop::instance().pass();
        }
    }
    void tap(double x, double y) {
        game.touch(1, TouchPhase::began, x, y);
        game.touch(1, TouchPhase::ended, x, y);
    }
};

TEST_F(Touches, StayWithTheirTargetAndBubbleToTheStage) {
    auto* group = stage.add(make<Group>());
    auto* button = group->add(make<Quad>(100, 100));
    auto* other = stage.add(make<Group>());
    log.listen(*button, "button");
    log.listen(*group, "group");
    log.listen(stage, "stage");

    EXPECT_TRUE(game.touch(1, TouchPhase::began, 50, 50));
    EXPECT_EQ(log.take(), "buttonb groupb stageb ");
    // The path follows the tree as it is now: `group`, which heard the beginning, is no longer
    // above the button and hears nothing more.
    other->add(button);  // moved elsewhere, hidden, shrunk: it is still the one
    button->setVisible(false);
    button->setScale(0.1);
    game.touch(1, TouchPhase::moved, 700, 700);
    EXPECT_EQ(log.take(), "buttonm stagem ");
    EXPECT_EQ(game.lastTouch(), (Point{700, 700}));
    // Without its target the touch still ends, and of the listeners the stage alone hears of it.
    button->removeFromParent();
    game.touch(1, TouchPhase::ended, 50, 50);
    EXPECT_EQ(log.take(), "stagee ");
    EXPECT_EQ(game.touchCount(), 0);
    EXPECT_FALSE(game.touch(1, TouchPhase::moved, 50, 50));  // a mouse without a button
    EXPECT_EQ(log.take(), "");
}

TEST_F(Touches, OfAllFingersNameWhatIsStillThere) {
    auto* map = stage.add(make<Group>());
    map->add(make<Quad>(1000, 700));
    auto* shell = map->add(make<Quad>(100, 100));
    std::size_t onMap = 0;
    map->onTouch().add(&log, [&](TouchEvent& event) {
        // The event is the second finger's, but it lists both. The first one began on the shell,
        // which has left the tree since, and must still count as being on the map.
        onMap =
            static_cast<std::size_t>(std::ranges::count_if(event.touches, [&](auto& each) { return each.isOn(*map); }));
    });
    game.touch(1, TouchPhase::began, 50, 50);
    game.touch(2, TouchPhase::began, 700, 500);
    shell->removeFromParent();
    game.touch(2, TouchPhase::moved, 710, 500);
    EXPECT_EQ(onMap, 2u);
}

TEST_F(Touches, PressNothingThatAnotherFingerHasHidden) {
    auto* menu = stage.add(make<Group>());
    auto* button = menu->add(make<Group>());
    auto* picture = button->add(make<Quad>(100, 100));
    stage.addAt(make<Quad>(1000, 700), 0);
    bool isPressed = false;
    button->onTouch().add(&log, [&](TouchEvent& event) {
        const Touch* over = event.find(*button, TouchPhase::ended);
        // Written anew at each event the button hears, so the value left for the check is that of
        // the last one.
        isPressed = over && over->reaches(*button);
    });
    // Hiding the menu spoils the press if the event that comes meanwhile is another finger's, but
    // not if it is the pressing finger's own. Hiding just the picture leaves the button itself in
    // sight, and the press counts.
    for (const auto& [hidden, isAlone] : {std::pair<Node*, bool>{menu, false}, {menu, true}, {picture, false}}) {
        // Long enough for the touches of the round before not to count as a first tap.
        pass(1);
        game.touch(2, TouchPhase::began, 50, 50);
        if (!isAlone) game.touch(1, TouchPhase::began, 700, 500);
        hidden->setVisible(false);
        game.touch(isAlone ? 2 : 1, TouchPhase::moved, 51, 50);
        hidden->setVisible(true);
        game.touch(2, TouchPhase::ended, 50, 50);
        EXPECT_EQ(isPressed, isAlone || hidden == picture);
        // The first finger is still down in the rounds that have two.
        game.cancelTouches();
    }
}

// Or what belongs to it would go on without what it shows.
TEST_F(Touches, KeepNoWindowThatHasClosed) {
    struct Window : Group {
        explicit Window(bool& flag) : isGone(flag) {}
        ~Window() override { isGone = true; }
        bool& isGone;
    };
    bool isGone = false;
    auto* window = stage.add(make<Window>(isGone));
    window->add(make<Quad>(100, 100));
    game.touch(1, TouchPhase::began, 50, 50);
    // The stage held the last reference, so the window has to be gone at once although a finger is
    // still on it. The end of that touch then has to do without its target.
    window->dispose();
    EXPECT_TRUE(isGone);
    game.touch(1, TouchPhase::ended, 50, 50);
}

// Whoever taps twice doesn't mean what has just appeared under the finger, or beside it, where a second tap lands.
TEST_F(Touches, ReachOnSecondTapsOnlyWhatLayThereBeforeTheFirst) {
    log.listen(*stage.add(make<Quad>(500, 500)), "behind");
    const Ref<Group> button = make<Group>();
    button->add(make<Quad>(100, 100));
    stage.add(button);
    log.listen(*button, "button");
    const auto onTap = [&](const char* key, const std::function<void()>& deed) {
        // The deed is captured by value because the parameter ends with this call, while the
        // listener stays. The key lets a single listener be removed later.
        button->onTouch().add(&log, key, [&, deed](TouchEvent& event) {
            if (event.find(*button, TouchPhase::ended)) deed();
        });
    };

    tap(50, 50);  // a stepper, which shows its number
    // The new quad is what the second tap hits, but it belongs to the button that took the first,
    // so the button hears both.
    button->add(make<Quad>(100, 100));
    pass(0.1);
    tap(50, 50);
    EXPECT_EQ(log.take(), "buttonb buttone buttonb buttone ");
    // Half a second makes the next tap a first one again.
    pass(0.5);

    // Once the tap is forgotten, even the button that took it doesn't hear the next one.
    onTap("leads back", [] { Display::forgetTap(); });  // and out of here the next time
    tap(50, 50);
    pass(0.1);
    tap(50, 50);
    EXPECT_EQ(log.take(), "buttonb buttone ");
    pass(0.5);

    // Taken out and put back, the button counts as new, and the second tap is not heard.
    onTap("asks again", [&] {  // the answer to a question brings the next one
        button->removeFromParent();
        stage.add(button);
    });
    tap(50, 50);
    pass(0.2);
    tap(52, 50);
    EXPECT_EQ(log.take(), "buttonb buttone ");
    pass(0.5);

    button->onTouch().remove(&log, "leads back");
    // Runs after "asks again", which is still there: the button is put back and then removed for
    // good, which uncovers what is behind.
    onTap("closes", [&] { button->removeFromParent(); });
    game.touch(2, TouchPhase::began, 900, 700);  // the thumb that holds the phone
    tap(50, 50);
    game.touch(2, TouchPhase::moved, 901, 700);
    tap(50, 50);
    game.touch(2, TouchPhase::ended, 901, 700);
    pass(0.3);
    // The quad behind was covered by the button here before the first tap, so it stays silent. At
    // 105 it lay open before, and hears the tap.
    tap(85, 50);
    EXPECT_EQ(log.take(), "buttonb buttone ");
    tap(105, 50);  // beside it
    EXPECT_EQ(log.take(), "behindb behinde ");

    stage.add(button);
    pass(0.5);
    tap(50, 50);
    log.take();
    // The beginning is held back and not dropped: nothing after 0.1 seconds, but after 0.3 the
    // quad behind hears it, and the end in its turn.
    game.touch(1, TouchPhase::began, 50, 50);  // no tap: a finger that stays
    pass(0.1);
    EXPECT_EQ(log.take(), "");
    pass(0.2);
    EXPECT_EQ(log.take(), "behindb ");
    game.touch(1, TouchPhase::ended, 50, 50);
    EXPECT_EQ(log.take(), "behinde ");

    auto* sheet = stage.add(make<Quad>(500, 500));  // "loading", which hears nothing
    // Nobody hears this tap, so it doesn't count as a first one, and the next reaches what the
    // sheet had covered.
    tap(300, 300);
    sheet->dispose();
    tap(300, 300);
    EXPECT_EQ(log.take(), "behindb behinde ");
}

TEST_F(Touches, AreNoAnswerToWhatHasJustComeByItself) {
    log.listen(*stage.add(make<Quad>(500, 500)), "shop");
    const Ref<Quad> letter = make<Quad>(500, 500);
    log.listen(*letter, "letter");
    const auto open = [&] {
        stage.add(letter);
        // Tells the display that the letter now lies over what was there. Run from the loop and
        // not from a touch, this makes the letter deaf for a while.
        game.covered(*letter);
    };
    FrameLoop::instance().run(open);
    for (int i = 0; i < 5; ++i) {  // a finger that drums, also one that stays
        game.touch(1, TouchPhase::began, 50, 50);
        pass(0.1);
        // The fifth touch begins after about 0.4 seconds and is held until 0.8. Its end isn't
        // heard either: a touch that began too early stays unheard, unlike the held second tap in
        // the test before.
        if (i < 4) game.touch(1, TouchPhase::ended, 50, 50);
    }
    pass(0.3);
    game.touch(1, TouchPhase::ended, 50, 50);
    EXPECT_EQ(log.take(), "");
    tap(50, 50);
    EXPECT_EQ(log.take(), "letterb lettere ");

    // One over it, as a level-up, is heard after the same time, and then the letter can be read.
    const Ref<Quad> over = make<Quad>(500, 500);
    log.listen(*over, "over");
    const auto openOver = [&] {
        stage.add(over);
        game.covered(*over);
    };
    FrameLoop::instance().run(openOver);
    pass(0.7);
    tap(50, 50);
    EXPECT_EQ(log.take(), "overb overe ");
    over->removeFromParent();
    // The letter lies open again but has to wait anew: 0.4 seconds are too few, 0.7 are enough
    // further down.
    pass(0.4);
    tap(50, 50);
    EXPECT_EQ(log.take(), "");
    pass(0.3);

    // What the player has asked for before the letter came is over it, but not what he asks for there.
    openOver();
    tap(50, 50);
    EXPECT_EQ(log.take(), "");
    over->removeFromParent();
    pass(0.7);
    tap(50, 50);
    EXPECT_EQ(log.take(), "letterb lettere ");
    // The same call as above, but the letter has just heard a tap. What opens now counts as the
    // answer to it and is heard without a wait.
    openOver();
    tap(300, 300);
    EXPECT_EQ(log.take(), "overb overe ");
    over->removeFromParent();

    FrameLoop::instance().run(openOver);
    pass(0.7);
    // A change below doesn't start the wait of the upper one again.
    letter->removeFromParent();  // from below
    pass(0.1);
    tap(50, 50);
    EXPECT_EQ(log.take(), "overb overe ");
    over->removeFromParent();

    pass(0.5);
    FrameLoop::instance().run(open);
    // The wait goes with the letter, and the shop hears the next tap at once.
    letter->removeFromParent();  // withdrawn at once
    tap(200, 50);
    EXPECT_EQ(log.take(), "shopb shope ");

    pass(0.5);
    stage.onTouch().add(&log, "ask", [&](TouchEvent& event) {
        if (event.find(stage, TouchPhase::ended)) open();
    });
    // This also runs from the loop, but here the letter opens in answer to a touch. A tenth of a
    // second later it is heard, where the drumming finger above was not.
    FrameLoop::instance().run([&] { tap(50, 50); });
    pass(0.1);
    tap(300, 300);
    EXPECT_EQ(log.take(), "shopb shope letterb lettere ");
}

TEST_F(Touches, TakeTheirPathsOverAScreen) {
    auto place = [&](Group& parent, const char* name, double x, double width) {
        auto* group = parent.add(make<Group>());
        // The quad is moved and not the group, so the clip below is given in the same numbers as
        // the stage. Groups placed later lie on top.
        group->add(make<Quad>(width, 100))->setX(x);
        group->reportTaps();
        log.listen(*group, name);
        return group;
    };
    Group* back = place(stage, "back", 0, 1000);
    place(*back, "inner", 100, 100);
    place(stage, "glass", 200, 100)->setAlpha(0);
    place(stage, "deaf", 300, 100)->setTouchable(false);
    place(stage, "hidden", 400, 100)->setVisible(false);
    place(stage, "clipped", 500, 200)->setClip({500, 0, 100, 100});
    Group *moving = place(*back, "moving", 700, 100), *leaving = place(*back, "leaving", 800, 100);
    struct Case {
        double from, to;
        const char* heard;
        std::function<void()> meanwhile = [] {};
    };
    for (const Case& c : {
             // The back is heard twice: once when the tap of `inner` rises to it, once for its
             // own. A finger that ends at 50 has left `inner`, and just the back makes a tap.
             Case{150, 150, "innerb backb inner! back! innere back! backe "},
             Case{150, 50, "innerb backb innere back! backe "},
             Case{250, 250, "glassb glass! glasse "},
             Case{350, 350, "backb back! backe "},
             Case{450, 450, "backb back! backe "},
             Case{550, 650, "clippedb clippede "},
             Case{650, 650, "backb back! backe "},
             Case{750, 750, "movingb backb moving! movinge ", [&] { stage.add(moving); }},
             Case{850, 850, "leavingb backb backe ", [&] { leaving->removeFromParent(); }},
         }) {
        game.touch(1, TouchPhase::began, c.from, 50);
        c.meanwhile();
        game.touch(1, TouchPhase::ended, c.to, 50);
        EXPECT_EQ(log.take(), c.heard) << c.from << " to " << c.to;
    }
}

TEST_F(Touches, OfSeveralFingersAreToldApart) {
    auto* left = stage.add(make<Quad>(100, 100));
    auto* right = stage.add(make<Quad>(100, 100));
    right->setX(200);
    log.listen(*left, "l");
    log.listen(stage, "s");
    game.touch(1, TouchPhase::began, 50, 50);
    log.take();
    game.touch(2, TouchPhase::began, 250, 50);
    EXPECT_EQ(log.take(), "sb sm ");  // the first finger rests; it doesn't begin again
    // `left` hears nothing of this, as its own finger rests; the stage hears of both.
    game.touch(2, TouchPhase::ended, 250, 50);
    EXPECT_EQ(log.take(), "sm se ");
    game.touch(1, TouchPhase::ended, 50, 50);
    EXPECT_EQ(log.take(), "le se ");
}

TEST_F(Touches, StopHereWhenAListenerSaysSo) {
    auto* group = stage.add(make<Group>());
    auto* quad = group->add(make<Quad>(100, 100));
    // Added first, this listener runs before "late" on the same quad, so stopping here silences
    // both that one and the group above.
    quad->onTouch().add(&log, [](TouchEvent& event) { event.stop(); });
    log.listen(*quad, "late");
    log.listen(*group, "group");
    tap(50, 50);
    EXPECT_EQ(log.take(), "");
}

TEST_F(Touches, MakeTapsOnGroupsThatReportThem) {
    auto* group = stage.add(make<Group>());
    group->add(make<Quad>(100, 100));
    group->reportTaps();
    group->on(Event::tap).add(&log, [this] { log.text += "group "; });
    stage.on(Event::tap).add(&log, [this] { log.text += "stage "; });
    tap(50, 50);
    EXPECT_EQ(log.take(), "group stage ");
    game.touch(1, TouchPhase::began, 50, 50);
    game.touch(1, TouchPhase::ended, 150, 50);
    EXPECT_EQ(log.take(), "");
    game.touch(1, TouchPhase::began, 50, 50);
    // A touch cut short by stopping must not pass for a tap, although the finger is still over the
    // group.
    game.stop();  // ends it outside of everything
    EXPECT_EQ(log.take(), "");
    EXPECT_FALSE(game.touch(1, TouchPhase::began, 50, 50));
}

TEST_F(Touches, LandOnTheSamePointOfTheStageInEveryWindow) {
    struct Case {
        double width, height, x, scale;
    };
    // The scale is height / 768, and a stage 1365 wide is centred: (1024 − 1365) / 2 = −170.5.
    // With 1080 lines the scale is 1.40625, the stage 1919.53125 wide and the margin 0.234375. A
    // negative x means that the window cuts off both sides.
    for (const Case& c : {Case{1024, 768, -170.5, 1}, Case{2048, 768, 341.5, 1}, Case{1365, 768, 0, 1},
                          Case{2730, 1536, 0, 2}, Case{1920, 1080, 0.234375, 1.40625}}) {
        game.resize(c.width, c.height);
        EXPECT_EQ(game.viewport().x, c.x);
        EXPECT_EQ(game.viewport().scale, c.scale);
        game.touch(1, TouchPhase::began, 0, 0);
        EXPECT_DOUBLE_EQ(game.lastTouch().x, -c.x / c.scale);
        game.touch(1, TouchPhase::ended, c.width, c.height);
        EXPECT_DOUBLE_EQ(game.lastTouch().x, (c.width - c.x) / c.scale);
        EXPECT_DOUBLE_EQ(game.lastTouch().y, stageHeight);
    }
}

TEST_F(Touches, PassTheNativeDisplayWhereNothingTakesThem) {
    Display& native = Display::native();
    auto* toast = native.stage().add(make<Quad>(100, 100));
    EXPECT_TRUE(native.touch(1, TouchPhase::began, 50, 50));
    // The answer depends on where the touch began: it was taken by the toast, so its end is taken
    // too, even at 500. A new one at that place is not.
    EXPECT_TRUE(native.touch(1, TouchPhase::ended, 500, 50));
    EXPECT_FALSE(native.touch(1, TouchPhase::began, 500, 50));
    toast->setTouchable(false);
    EXPECT_FALSE(native.touch(1, TouchPhase::began, 50, 50));
}

}  // namespace
}  // namespace solvane
