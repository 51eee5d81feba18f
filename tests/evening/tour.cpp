/*
 * Drives a client through a tree of sights, depth first. visit() takes the steps in, waits for the
 * sign, lets the subclass look, walks the sights within and then takes the steps out. The next
 * sight starts from whatever screen the last one left, so the order of a list matters.
 */
#include "tour.h"

#include <stdexcept>

#include "game/data/playerdatalist.h"
#include "game/shell/hooks.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"

namespace solvane {

static bool isLoading() { return LoadData::isUp() || LoadingOverlay::instance().isShow(); }

Step::Step(const char* path) : take([path](Evening& evening) { evening.player.tap(path); }) {}

void Tour::comeBackGrown() {
    constexpr int level = 30, vipLevel = 3, coins = 5000;
    const std::string ant = PlayerDataList::instance().selfData().babyName;
    evening_.logout();
    evening_.servers.run([&](standin::Stage& stage) {
        stage.passDays(1);
        standin::Account& account = *stage.world.named(ant);
        // An ant that already has level 30 skips this, while coins and energy are refilled on each
        // call.
        if (account.level() < level) stage.world.furnish(account, level, vipLevel);
        stage.world.temper(account);
        account.coin = coins;
        account.energy = standin::mostEnergy;
    });
    evening_.logIn(ant);
    player_.seconds(3);
}

void Tour::walk(const std::vector<Sight>& sights) {
    for (const Sight& sight : sights) {
        try {
            visit(sight);
        } catch (const std::exception& fault) {
            // Nested walks each put their name in front, so a fault two levels down reads "outer:
            // inner: what went wrong".
            throw std::runtime_error(sight.name + ": " + fault.what());
        }
    }
}

void Tour::visit(const Sight& sight) {
    TextTip::instance().reset();
    for (const Step& step : sight.in) {
        step.take(evening_);
        // No rest after the last step, so that arrive() takes over while the sight is still
        // building up.
        if (&step != &sight.in.back()) rest();
    }
    arrive(sight);
    rest();
    look(sight);
    walk(sight.within);
    for (const Step& step : sight.out) {
        step.take(evening_);
        rest();
    }
}

void Tour::arrive(const Sight& sight) {
    player_.waitFor(
        sight.sign, [&] { return isThere(sight); }, 90);
}

bool Tour::isThere(const Sight& sight) const { return player_.see(sight.sign) && !isLoading(); }

// Until what grows, shrinks or fades has done so.
void Tour::rest() {
    player_.waitFor("the end of the loading", [] { return !isLoading(); });
    player_.seconds(0.7);
}

}  // namespace solvane
