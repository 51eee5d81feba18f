// Whoever opens something and looks at it for a while still sees it, and no word of an error: nothing behind it waits
// in vain. What a tap has opened hears the next one at once, and what comes by itself none before it could be read.
#include <gtest/gtest.h>

#include <set>

#include "evening/tour.h"
#include "game/battle/gameworld.h"
#include "game/ui/texttip.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/runtime.h"

namespace solvane {
namespace {

// That come by themselves, or that the tour opens in a player's stead.
const std::set<std::string> unasked = {"notice",        "level-up",     "level-gift", "no-energy", "player-card",
                                       "proposal-read", "divorce-read", "stage-lost", "tower-won"};

// That any touch closes.
const std::set<std::string> fleeting = {"forge-done", "shop-compare", "bag-tip", "union-keep"};

struct Looker : Tour {
    using Tour::Tour;
    void arrive(const Sight& sight) override {
        Tour::arrive(sight);
        Point place;
        const Node* sign = player_.see(sight.sign);
        if (fleeting.contains(sight.name) || !sign || !findPlace(*sign, place)) return;
        Display::endTap();  // whether it hears a double tap is another matter
        FrameLoop::instance().run([&] { touchDisplays(1, TouchPhase::began, place.x, place.y); });
        const bool isHeard = Display::native().touchCount() + Display::game().touchCount() > 0;
        EXPECT_EQ(isHeard, !unasked.contains(sight.name)) << sight.name;
        for (Display* display : {&Display::native(), &Display::game()}) display->cancelTouches();
    }
    void look(const Sight& sight) override {
        if (sight.kind != Sight::town || dynamic_cast<GameWorld*>(Navigator::instance().activeScreen())) return;
        TextTip::instance().reset();
        player_.time->now += 20;  // longer than any wait
        player_.frames(5);
        EXPECT_TRUE(isThere(sight)) << sight.name;
        EXPECT_EQ(TextTip::instance().isUp() ? TextTip::instance().text() : "", "") << sight.name;
    }
};

// Every fourth sight, so that they run side by side.
class Sights : public testing::TestWithParam<std::size_t> {};

TEST_P(Sights, StayWhileSomebodyLooks) {
    Evening evening("sights" + std::to_string(GetParam()), {.takesPictures = false});
    evening.start();
    evening.enter("Bimo");
    Looker tour(evening);
    tour.comeBackGrown();
    std::vector<Sight> some;
    const std::vector<Sight> all = allSights();
    for (std::size_t i = GetParam(); i < all.size(); i += 4) some.push_back(all[i]);
    tour.walk(some);
}
INSTANTIATE_TEST_SUITE_P(Town, Sights, testing::Range<std::size_t>(0, 4));

}  // namespace
}  // namespace solvane
