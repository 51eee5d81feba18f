/*
 * Shows toasts, questions and blockers over the stage and checks both what they say and whether
 * they let taps through. Taps are tried on a button slipped in beneath everything, while the
 * answers to a question are raised directly on its buttons. Toasts, questions and the master
 * switch are reached through shared instances, so each step of a test starts from what the one
 * before left behind.
 */
#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "game/ui/waiting.h"
#include "unit/ui/gamescreen.h"

namespace solvane {
namespace {

struct MessageTest : GameScreenTest {
    // Whether a button that lies below everything can be tapped in the middle, where messages stand.
    bool reachable() {
        // Inserted at index 0 and as large as the screen, so a tap reaches it when nothing above
        // takes it. It is disposed of again, or it would stay on the stage for the next call.
        auto below = make<Button>(picture(1365, 768));
        stage().insert(below.get(), 0);
        bool tapped = false;
        below->on(Event::tap).add(this, [&] { tapped = true; });
        for (double x : {400, 682}) tap(x, 384);  // no double click on the one before
        below->dispose();
        return tapped;
    }
};

TEST_F(MessageTest, ToastsReplaceEachOtherButNotAStickyOne) {
    TextTip& tip = TextTip::instance();
    tip.show("one");
    frames(30);
    // Starts the time anew: "two" is still up after 60 steps and gone after 70, though "one" would
    // have ended in between.
    tip.show("two");
    frames(60);  // the first would have gone by now
    EXPECT_TRUE(tip.isUp());
    EXPECT_EQ(tip.text(), "two");
    frames(10);
    EXPECT_FALSE(tip.isUp());

    // This one blocks taps, outlasts 200 steps and makes "three" go unheard, until hidden()
    // releases it.
    tip.show("reconnect", false, false);
    EXPECT_FALSE(reachable());
    tip.show("three");
    frames(200);
    EXPECT_EQ(tip.text(), "reconnect");
    tip.hidden();
    frames(5);
    tip.show("four");
    frames(10);
    EXPECT_EQ(tip.text(), "four");
    EXPECT_TRUE(tip.isUp() && reachable());

    tip.reset();
    // While covered, a toast is kept back rather than lost, and appears as soon as the cover goes.
    tip.setCovered(true);
    tip.show("five");
    frames(30);
    EXPECT_FALSE(tip.isUp());
    tip.setCovered(false);
    EXPECT_TRUE(tip.isUp());
    EXPECT_EQ(tip.text(), "five");

    // Places of the toast's children, which depend on the order in which it adds them.
    constexpr int band = 0, frame = 1, words = 2;
    tip.show(
        "At the gate and beyond it each of the monsters' turns takes a tenth of your health, so stay away from it.");
    EXPECT_LT(dynamic_cast<TextBox&>(*tip.at(words)).textBounds().width, tip.at(frame)->width());
    // A narrower shape of screen changes the visible area, and the band has to span the new one
    // from edge to edge.
    Display::game().resize(1024, 768);
    frames(10);
    const Rect dark = tip.at(band)->bounds(nullptr), seen = Assets::visible();
    EXPECT_TRUE(dark.x <= seen.x && dark.right() >= seen.right());
}

TEST_F(MessageTest, AQuestionIsAnsweredOnceOrAnswersNoByItself) {
    SystemTip& tip = SystemTip::instance();
    std::string answers;
    auto ask = [&](bool countdown) {
        tip.showSystemAlert("?", {this, [&] { answers += 'y'; }}, {this, [&] { answers += 'n'; }}, countdown);
    };
    auto answer = [&](int button) { tip.at(button)->raise(Event::tap, {}, true); };
    constexpr int yes = 3, no = 4;
    ask(true);
    frames(15);
    EXPECT_FALSE(reachable());
    answer(yes);
    EXPECT_FALSE(tip.isUp());
    // Long enough for a countdown left running to add an "n" after the "y".
    frames(400);
    EXPECT_EQ(answers, "y");

    // Three seconds are 90 steps, so "no" falls between the checks at 85 and 95.
    tip.countTime = 3;
    ask(true);
    frames(85);
    EXPECT_EQ(answers, "y");
    frames(10);
    EXPECT_EQ(answers, "yn");
    EXPECT_FALSE(tip.isUp());
    ask(true);
    ask(false);  // replaces the first, and its countdown
    frames(200);
    EXPECT_EQ(answers, "yn");
    answer(no);
    EXPECT_EQ(answers, "ynn");
    EXPECT_TRUE(reachable());
    ask(true);
    // A single step suffices because the countdown goes by the clock and not by steps.
    time_->now += 60;  // the phone has slept
    frames(1);
    EXPECT_EQ(answers, "ynnn");

    FrameLoop::instance().displayFrame.add(&display(), &Display::frame);
    Owner asker;
    tip.showSystemAlert("?", {&asker, [] {}});
    frames(15);
    EXPECT_TRUE(tip.isUp());
    // Nobody is left to hear the answer, so the question closes in the next step and lets taps
    // through again.
    asker.dispose();
    frames(1);
    EXPECT_TRUE(!tip.isUp() && reachable());
}

TEST_F(MessageTest, BlockersCountOrSwitch) {
    Waiting first, second, third;
    first.begin();
    second.begin();
    first.end();
    EXPECT_FALSE(reachable());
    second.end();
    // Ending twice must count once, or the next begin would merely bring the count back to zero
    // and block nothing.
    second.end();
    EXPECT_TRUE(reachable());
    first.begin();
    LoadData::reset();
    EXPECT_TRUE(reachable());
    third.begin();
    // The reset has already dropped this one's share; taking it off again would lift the block
    // held by the third.
    first.end();  // of another screen's time
    EXPECT_FALSE(reachable());
    third.end();
    EXPECT_TRUE(reachable());

    DisableAll::instance().setEnabled(true);
    // A switch and not a count: turned on twice, it is off after one call.
    DisableAll::instance().setEnabled(true);
    EXPECT_FALSE(reachable());
    DisableAll::instance().setEnabled(false);
    EXPECT_TRUE(reachable());
}

}  // namespace
}  // namespace solvane
