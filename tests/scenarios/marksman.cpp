/*
 * Finds a good shot by trying many: bestShot flies a simulated Flight for each step of direction,
 * angle and speed against the terrain and fighters as they stand, and lets a Worth judge where it
 * ends. shootMonster supplies that judgement, weighing enemies against friends within the blast,
 * and hands the winner to fire, which sets up the controller and shoots. playTurn uses the skills
 * first, because the shot comes last in a turn.
 */
#include "scenarios/marksman.h"

#include <algorithm>
#include <numbers>

#include "game/data/goodslist.h"
#include "game/shell/constants.h"
#include "game/shell/mathhelper.h"

namespace solvane {

void Marksman::playTurn() {
    useSkills();
    shootMonster();
}

// Tries two directions, up to 15 angles and 26 speeds, from 6 to 56 in steps of 2: at most 780
// flights. If all of them leave the map, the default Shot is returned. Among equals the first one
// found stays.
Marksman::Shot Marksman::bestShot(const Worth& worth) {
    const Character& ant = *self().character();
    const AimArc& arc = self().controlCircle();
    BattleScene& scene = world_.scene();
    const std::vector<ICharacter*> bodies = scene.fighters();
    const BulletFacts& facts = factsOf(self().bulletKind());
    const Shape shell = PixelBitmap::circle(facts.size);
    auto strikes = [&](Point at) {
        return std::ranges::any_of(bodies, [at](ICharacter* body) {
            // The distance is a cheap sieve that spares far bodies the exact test in struckBy.
            return distance(at, body->position()) < 150 && body->icharacterCtrl()->canBeHurt() && body->struckBy(at);
        });
    };
    auto hitsGround = [&](const Flight& flight) {
        const Terrain& map = scene.terrain();
        const Shape* light = scene.energyLight();
        // flight.at is the middle of the shell, while hits takes the shell's corner, hence half
        // its size is subtracted.
        if (light && light->hits({0, 0}, 255, shell, flight.at - Point{shell.width() / 2.0, shell.height() / 2.0}, 255))
            return true;
        // Five points, the middle and four just outside the shell, are probed before the exact
        // test is made. A shell 20 wide is probed 20 away from its middle.
        const double r = shell.width() / 2.0 + 10;
        const bool isNear = std::ranges::any_of(std::initializer_list<Point>{{0, r}, {r, 0}, {-r, 0}, {0, -r}, {0, 0}},
                                                [&](Point way) { return map.hitPoint(flight.at + way); });
        return isNear && flight.hitsGround(shell, map);
    };
    // The body's rotation is turned into degrees and taken off the angle of the arc. With an angle
    // of 30 and a tilt of 10 the flight starts at 20 to the right and at 140 to the left.
    const double tilt = ant.rotation() * 180 / std::numbers::pi, step = (arc.maxAngle() - arc.minAngle()) / 14;
    Shot best;
    double most = -1e9;
    for (bool right : {true, false}) {
        for (double angle = arc.minAngle(); angle <= arc.maxAngle(); angle += step) {
            for (double speed = 6; speed <= 56; speed += 2) {
                Flight flight(facts.course, {ant.x(), ant.centerY()}, (right ? angle : 180 - angle) - tilt, speed,
                              Constants::starR / 2);
                // A hit counts once the flight is armed, so a shell isn't stopped by what it
                // touches before that.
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

void Marksman::fire(const Shot& shot) {
    self().setDirection(shot.right);
    self().controlCircle().setAngle(shot.angle);
    self().character()->velocity = shot.speed;
    self().shootInControlBar();
}

void Marksman::useSkills() {
    if (!self().canUseProp()) return;
    if (world_.UILayer().bombValue() >= 100) {
        world_.UILayer().setBombValue(0);
        self().useAnger();
    }
    for (int skill : {1, 3, 5, 6, 7, 8}) {  // one more volley, then ever less more damage
        // The points are read anew for each skill, so what one has cost counts for the next. One
        // that is too dear doesn't keep later ones from being tried.
        if (GoodsList::instance().getFightDataByID(skill)->expendForce <= self().actionPoint())
            self().useSkillById(skill);
    }
}

void Marksman::shootMonster() {
    const int blast = factsOf(self().bulletKind()).bombRange / 2;
    const std::vector<ICharacter*> bodies = world_.scene().fighters();
    fire(bestShot([&](const Flight& flight) {
        Point at = flight.at;
        for (ICharacter* body : bodies) {
            // A direct hit moves the middle of the blast to 30 above the position of the body
            // struck. If several are struck, the last one decides.
            if (body->icharacterCtrl()->canBeHurt() && body->struckBy(flight.at)) at = body->position() - Point{0, 30};
        }
        double value = 0;
        for (ICharacter* body : bodies) {
            const ICharacterCtrl& ctrl = *body->icharacterCtrl();
            if (!ctrl.canBeHurt()) continue;
            const bool isFriend = ctrl.isLocal() || ctrl.usesRelayedLanding();
            // Lies between 1 and 2: 2 at 0 hp, 1.5 at 100, 1.1 at 900. It prefers the one who is
            // nearly beaten.
            const double weakFirst = 1 + 100.0 / (ctrl.hp() + 100);
            // Being struck counts in full, standing in the blast three quarters. An enemy with 100
            // hp who is struck gives 1.5, a friend beside him takes 0.45 away, and 1.05 remains.
            if (MathHelper::check_circleAndRectangle(at, blast, body->bitmapRectangle()))
                value += (isFriend ? -0.6 : weakFirst) * (body->struckBy(flight.at) ? 1 : 0.75);
        }
        return value;
    }));
}

}  // namespace solvane
