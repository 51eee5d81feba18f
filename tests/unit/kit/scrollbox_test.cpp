/*
 * Drives a list of 60 rows with scripted fingers and checks where it has scrolled to, which row is
 * selected and which button was tapped. Finger 1 plays the thumb and finger 2, mostly, the palm
 * resting beside it. Each finger step passes a frame, so the number of steps over a distance sets
 * the speed. Positions grow as a finger moves up, and a negative one means the list is pulled past
 * its beginning.
 */
#include "platform/kit/scrollbox.h"

#include "platform/kit/button.h"
#include "platform/kit/list.h"
#include "unit/kit/screen.h"

namespace solvane {
namespace {

// The button covers 100 by 60 of a row of 300 by 80, so a press at x 50 can hit the button while
// one at x 200 hits only the row.
struct Row : ListRow {
    void initialize() override { button = add(make<Button>(Texture::fromBitmap(PixelBitmap(100, 60)), nullptr)); }
    Point naturalSize() const override { return {300, 80}; }
    Button* button = nullptr;
};

struct ScrollBoxTest : ScreenTest {
    ScrollBoxTest() {
        list = make<List>(300, 600);
        list->setRows<Row>();
        list->setData(std::vector<int>(60));
        stage().add(list);
        frames(2);
    }
    // Moves a finger upwards, or down.
    void glide(int finger, Point from, double way, int steps) {
        // Each step is reckoned from the starting point, so rounding doesn't add up and the last
        // step lies exactly at from.y - way. The finger must be down already, and it stays down.
        for (int i = 1; i <= steps; ++i) move(from.x, from.y - way * i / steps, finger);
    }
    double at() const { return list->position().y; }

    Ref<List> list;
};

constexpr Point thumb{150, 500}, palm{250, 550};

TEST_F(ScrollBoxTest, TheThumbDragsWhateverAPalmDoes) {
    enum Landing { before, meanwhile };
    struct Case {
        Landing landing;
        // How far the palm travels in its 20 frames, upwards if positive.
        double creeps;
        bool leaves;
        int steps;  // of the thumb
    };
    for (const Case& each : {Case{before, 0, false, 20},
                             {before, 0, false, 200},
                             {before, 60, false, 20},
                             {meanwhile, 20, false, 20},
                             {meanwhile, -20, false, 20},
                             {meanwhile, 25, true, 20}}) {
        // The palm is finger 2. Unless the case says that it leaves, it stays down until the
        // touches are cancelled.
        const auto land = [&] {
            press(palm.x, palm.y, 2);
            glide(2, palm, each.creeps, 20);
            if (each.leaves) lift(palm.x, palm.y - each.creeps, 2);
        };
        list->scrollTo(0, 1000);
        if (each.landing == before) land();
        press(thumb.x, thumb.y);
        const double start = at();
        glide(1, thumb, 100, each.steps / 2);
        if (each.landing == meanwhile) land();
        // The second half goes on where the first ended, so the thumb covers 200 points in all:
        // ten a frame with 20 steps, one a frame with 200.
        glide(1, {thumb.x, thumb.y - 100}, 100, each.steps / 2);
        EXPECT_NEAR(at() - start, 200, 45) << each.landing << " " << each.creeps << " " << each.steps;
        // The thumb was never lifted, and often the palm wasn't either; without this the next case
        // would begin with fingers down.
        display().cancelTouches();
        frames(20);
    }
}

TEST_F(ScrollBoxTest, FingersSideBySideAreAsOneAndTheLastLetsItFly) {
    press(thumb.x, thumb.y);
    press(palm.x, palm.y, 2);
    for (int i = 1; i <= 20; ++i) {
        move(thumb.x, thumb.y - 10 * i);
        move(palm.x, palm.y - 10 * i, 2);
    }
    // Both fingers have gone 200 points. If their ways were added up, the list would be near 400.
    EXPECT_NEAR(at(), 200, 30);
    const double let = at();
    lift(thumb.x, thumb.y - 200);
    // The palm still lies there without moving, and yet the list has to run on by more than 20
    // points.
    frames(20);
    EXPECT_GT(at(), let + 20);
}

TEST_F(ScrollBoxTest, RowsAndTheirButtonsHearTheThumbBesideAPalmThatCreeps) {
    Button& button = *static_cast<Row*>(list->rowAt(3))->button;
    int tapped = 0;
    button.on(Event::tap).add(this, [&] { ++tapped; });
    press(palm.x, palm.y, 2);
    glide(2, palm, 30, 60);
    for (int i = 1; i <= 5; ++i) {
        // Asked anew in each round, because the creeping palm may have moved the list and the
        // button with it.
        const double y = button.bounds(&stage()).y + 30;
        press(50, y);
        move(palm.x, palm.y - 30 - i, 2);
        lift(50, y);
        EXPECT_EQ(tapped, i);
        press(200, y + 80);  // the next row
        move(palm.x, palm.y - 30 - i, 2);
        lift(200, y + 80);
        EXPECT_EQ(list->selectedIndex(), 4);
        // Cleared so that the next round has to select row 4 again and can't pass on the old
        // selection.
        list->setSelectedIndex(-1);
    }
    // What is dragged away under a thumb that rests isn't pressed any more.
    press(200, 300);
    // Goes on from where the loop left the palm, 35 points up, now at ten points a frame instead
    // of half a point.
    glide(2, {palm.x, palm.y - 35}, 30, 3);
    lift(200, 300);
    EXPECT_EQ(list->selectedIndex(), -1);
}

TEST_F(ScrollBoxTest, NothingJumpsUnderAFinger) {
    press(150, 100);
    glide(1, {150, 100}, -300, 10);
    ASSERT_LT(at(), -100);
    double last = at();
    press(250, 300, 2);  // takes over past the end
    // The new finger moves one point a frame, so a step of more than 5 would be a jump to some
    // other reckoning of the position.
    for (int i = 1; i <= 40; ++i) {
        move(250, 300 + i, 2);
        EXPECT_NEAR(at(), last, 5);
        last = at();
    }
    lift(250, 340, 2);
    lift(150, 400);
    last = at();
    ASSERT_LT(last, -20);
    press(150, 100);  // caught while it springs back
    move(150, 101);
    EXPECT_NEAR(at(), last, 5);
    lift(150, 101);
    frames(60);

    press(150, 300);  // rests, while code scrolls
    list->scrollTo(0, 1000);
    // The drag has to count from the place that scrollTo set. Going by where the finger first
    // pressed would throw the list back to the top.
    glide(1, {150, 300}, 30, 10);
    EXPECT_NEAR(at(), 1000, 30);
    press(1000, 300, 2);  // another finger asks for another list
    lift(1000, 300, 2);
    list->scrollTo(0, 500);
    // Finger 1 was left at y 270, so this is one point of movement, and the list may differ from
    // 500 by hardly more.
    move(150, 269);
    EXPECT_NEAR(at(), 500, 5);
}

TEST_F(ScrollBoxTest, FliesOverAPalmThatCreeps) {
    // The flight over a palm at rest, measured in the first round; the second round, with a
    // creeping palm, is held against it.
    double still = 0;
    for (const double creeps : {0, 1}) {
        list->scrollTo(0, 1000);
        press(250, 200, 2);
        press(thumb.x, thumb.y);
        glide(1, thumb, 160, 8);
        const double let = at();
        lift(thumb.x, thumb.y - 160);
        // With creeps 0 this still sends 60 moves on the spot, so both flights are measured over
        // 60 frames.
        glide(2, {250, 200}, -60 * creeps, 60);
        if (creeps == 0) still = at() - let;
        EXPECT_NEAR(at() - let, still, 5);
        EXPECT_GT(still, 200);
        display().cancelTouches();
        frames(60);
    }
}

TEST_F(ScrollBoxTest, LiesAtItsEndAfterItWasTakenAwayWhileItSprang) {
    press(100, 100);
    glide(1, {100, 100}, -150, 10);
    lift(100, 250);
    list->removeFromParent();
    frames(10);
    stage().add(list);
    // Makes sure that the list came back still past its beginning; otherwise the rest would prove
    // nothing.
    ASSERT_LT(at(), 0);
    display().frame(frameSeconds);
    frames(60);
    EXPECT_EQ(at(), 0);
}

}  // namespace
}  // namespace solvane
