// Whoever opens something and looks at it for a while still sees it, and no word of an error: nothing behind it waits
// in vain.
#include <gtest/gtest.h>

#include "evening/tour.h"
#include "game/battle/gameworld.h"
#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

struct Looker : Tour {
    using Tour::Tour;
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
