#include "scenarios/raider.h"

#include "platform/base/numbers.h"
#include "platform/native/extension.h"
#include "scenarios/marksman.h"

namespace solvane {

Raider::Raider(const std::string& name, int level, int vipLevel, const Player::Options& options, int edition)
    : Evening(name, options, edition) {
    start();
    servers.run([&, device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
        standin::Account& account = stage.world.login(device);
        stage.world.giveRole(account, "Bimo", 0);
        stage.world.furnish(account, level, vipLevel);
        stage.world.temper(account);
    });
    enter("Bimo");
}

CopyGameWorld& Raider::world() { return dynamic_cast<CopyGameWorld&>(*Navigator::instance().activeScreen()); }

void Raider::openStage(int cpdtlid) {
    for (const auto& stage : CopyList::instance().list()) {
        if (stage->cpdtlid == cpdtlid) CopyList::instance().currentCopyData = stage;
    }
    FrameLoop::instance().run([] {
        Navigator::instance().clear();
        Navigator::instance().show("COPYGAMEWORLD");
    });
    awaitFight();
}

void Raider::awaitFight() {
    player.waitFor("the stage", [&] { return isOn("COPYGAMEWORLD") && world().hasStarted() && !world().isOver(); });
}

bool Raider::awaitTurn() {
    player.waitFor(
        "the own turn", [&] { return world().isOver() || self().isCtrl(); }, 60);
    return !world().isOver();
}

int Raider::fight() {
    int turns = 0;
    for (; awaitTurn(); ++turns) playTurn();
    return turns;
}

void Raider::playTurn() {
    if (self().isPlane()) return collectEgg();
    FrameLoop::instance().run([&] { Marksman(world()).playTurn(); });
}

void Raider::turnCards() {
    player.waitFor("card5");
    player.seconds(1);
    player.tap("card2");
    player.tryTap("card3");  // a hero stage has two prizes
    player.waitFor("copyGameTip");
}

// Walks to an egg that is a few steps away, else flies as near to one as he can.
void Raider::collectEgg() {
    const Character& ant = *self().character();
    auto nearestEgg = [&](Point from) {
        Point nearest{1e6, 1e6};
        for (const auto& egg : world().monsters().all()) {
            const Point at = egg->monster().position();
            if (egg->onClock() && distance(from, at) < distance(from, nearest)) nearest = at;
        }
        return nearest;
    };
    if (const Point egg = nearestEgg(ant.position()); distance(egg, ant.position()) < 90) {
        player.hold(egg.x > ant.x() ? "rightBtn" : "leftBtn", std::abs(egg.x - ant.x()) / 100 + 0.05);
        player.seconds(0.6);
        if (world().isOver()) return;
    }
    const Terrain& map = world().scene().terrain();
    FrameLoop::instance().run([&] {
        Marksman marksman(world());
        marksman.fire(marksman.bestShot(true, [&](Flight flight) {
            flight.settle(map);
            if (distance(flight.at, nearestEgg(flight.at)) > 400) return -1e3;
            const auto feet = planeHitCheck(ant, flight.at, -flight.vy, ant.x(), map);
            if (!feet) return -1e4;
            const Point rest{feet->x, double(restBelow(ant, *feet, map))};
            const double luck = Random::instance().next() * 20;  // the same dead end isn't tried for ever
            return distance(rest, ant.position()) < 40 ? -1e4 : luck - distance(rest, nearestEgg(rest));
        }));
    });
}

}  // namespace solvane
