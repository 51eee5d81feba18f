#include "scenarios/raider.h"

#include <numbers>

#include "game/battle/core/flight.h"
#include "game/shell/constants.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"
#include "platform/native/extension.h"

namespace solvane {

static double distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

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
    FrameLoop::instance().run([&] {
        useSkills();
        shootMonster();
    });
}

void Raider::turnCards() {
    player.waitFor("card5");
    player.seconds(1);
    player.tap("card2");
    player.tryTap("card3");  // a hero stage has two prizes
    player.waitFor("copyGameTip");
}

// ---- shots

// `worth` gets the flight at its end.
template <class Worth>
Raider::Shot Raider::bestShot(bool byPlane, Worth worth) {
    const Character& ant = *self().character();
    const AimArc& arc = self().controlCircle();
    BattleScene& scene = world().scene();
    const std::vector<ICharacter*> bodies = byPlane ? std::vector<ICharacter*>() : scene.fighters();
    const PixelBitmap shell = PixelBitmap::circle(byPlane ? 30 : factsOf(self().bulletKind()).size);
    auto strikes = [&](Point at) {
        return std::ranges::any_of(bodies, [at](ICharacter* body) {
            return distance(at, body->position()) < 150 && body->icharacterCtrl()->canBeHurt() && body->struckBy(at);
        });
    };
    auto hitsGround = [&](const Flight& flight) {
        const Terrain& map = scene.terrain();
        const double r = shell.width() / 2.0 + 10;
        const bool isNear = std::ranges::any_of(std::initializer_list<Point>{{0, r}, {r, 0}, {-r, 0}, {0, -r}, {0, 0}},
                                                [&](Point way) { return map.hitPoint(flight.at + way); });
        return isNear && flight.hitsGround(shell, map);
    };
    const double tilt = ant.rotation() * 180 / std::numbers::pi, step = (arc.maxAngle() - arc.minAngle()) / 14;
    Shot best;
    double most = -1e9;
    for (bool right : {true, false}) {
        for (double angle = arc.minAngle(); angle <= arc.maxAngle(); angle += step) {
            for (double speed = 6; speed <= 56; speed += 2) {
                Flight flight({ant.x(), ant.centerY()}, (right ? angle : 180 - angle) - tilt, speed,
                              Constants::starR / 2);
                do flight.step();
                while (!flight.leftMap(scene.terrain()) &&
                       !(flight.armed() && (strikes(flight.at) || hitsGround(flight))));
                if (flight.leftMap(scene.terrain())) continue;
                if (const double value = worth(flight); value > most)
                    std::tie(most, best) = std::pair(value, Shot{right, angle, speed});
            }
        }
    }
    return best;
}

void Raider::fire(const Shot& shot) {
    self().setDirection(shot.right);
    self().controlCircle().setAngle(shot.angle);
    self().character()->velocity = shot.speed;
    self().shootInControlBar();
}

void Raider::useSkills() {
    if (!self().canUseProp()) return;
    if (world().UILayer().bombValue() >= 100) {
        world().UILayer().setBombValue(0);
        self().useAnger();
    }
    for (int skill : {1, 3, 5, 6, 7, 8}) {  // one more volley, then ever less more damage
        if (GoodsList::instance().getFightDataByID(skill)->expendForce <= self().actionPoint())
            self().useSkillById(skill);
    }
}

void Raider::shootMonster() {
    const int blast = factsOf(self().bulletKind()).bombRange / 2;
    const std::vector<ICharacter*> bodies = world().scene().fighters();
    fire(bestShot(false, [&](const Flight& flight) {
        Point at = flight.at;
        for (ICharacter* body : bodies) {
            if (body->icharacterCtrl()->canBeHurt() && body->struckBy(flight.at)) at = body->position() - Point{0, 30};
        }
        double value = 0;
        for (ICharacter* body : bodies) {
            const ICharacterCtrl& ctrl = *body->icharacterCtrl();
            if (!ctrl.canBeHurt()) continue;
            const double weakFirst = 1 + 100.0 / (ctrl.hp() + 100);
            if (MathHelper::check_circleAndRectangle(at, blast, body->bitmapRectangle()))
                value += (ctrl.isLocal() ? -0.6 : weakFirst) * (body->struckBy(flight.at) ? 1 : 0.75);
        }
        return value;
    }));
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
        fire(bestShot(true, [&](Flight flight) {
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
