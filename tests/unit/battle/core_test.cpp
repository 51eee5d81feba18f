// The rules of a fight, without a display.
#include <gtest/gtest.h>

#include <deque>
#include <nlohmann/json.hpp>
#include <sstream>

#include "game/battle/core/damage.h"
#include "game/battle/core/flight.h"
#include "game/battle/core/planeroute.h"
#include "game/battle/core/plans.h"
#include "game/battle/core/predictedturn.h"
#include "game/battle/core/records.h"
#include "game/battle/core/shotpower.h"
#include "game/battle/core/walking.h"
#include "game/battle/core/weapons.h"

namespace solvane {
namespace {

// Solid from row `ground` down.
Terrain flat(int width, int height, int ground) {
    PixelBitmap shape(width, height);
    for (int y = ground; y < height; ++y) {
        // A pixel takes four bytes and the last is its opacity, so + 3 fills that one alone, which
        // is what makes the pixel solid for Terrain.
        for (int x = 0; x < width; ++x) shape.data()[(y * width + x) * 4 + 3] = 255;
    }
    return Terrain(shape);
}

// With a step of that height from x = 300 on.
Terrain stepped(int step) {
    PixelBitmap shape(600, 400);
    for (int y = 0; y < 400; ++y) {
        for (int x = 0; x < 600; ++x) {
            // The surface is row 200 left of x = 300 and row 200 - step from there on, so a step
            // of 34 puts the upper ground at row 166. Rows count downward.
            if (y >= (x < 300 ? 200 : 200 - step)) shape.data()[(y * 600 + x) * 4 + 3] = 255;
        }
    }
    return Terrain(shape);
}

TEST(Flight, FallsByOneAndAFifthEachFrame) {
    Flight shell({}, {100, 500}, 45, 21.909);
    // At 45 degrees both parts of the speed are equal: 21.909 * 0.7071 is about 15.49 pixels a
    // frame.
    const double v = 21.909 * std::sqrt(0.5);
    for (int n = 1; n <= 12; ++n) {
        shell.step();
        EXPECT_NEAR(shell.at.x, 100 + v * n, 1e-9);
        // The first frame still rises by the full v, and the loss of 1.2 a frame starts after it.
        // The losses up to frame n add up to 1.2 * (0 + 1 + ... + (n - 1)) = 0.6 * n * (n - 1), so
        // frame 2 is at 2v - 1.2.
        EXPECT_NEAR(500 - shell.at.y, v * n - 0.6 * n * (n - 1), 1e-9);
    }
    // After 12 frames 14.4 of the upward 15.49 are gone. The shell still climbs a little, and with
    // y counted downward that comes out as a small negative angle in radians, about -0.07.
    EXPECT_NEAR(shell.pathAngle(), std::atan(12 * v * 1.2 / (v * v) - 1), 1e-9);
}

// Robots, players who leave it to the game, and the tables all aim so.
TEST(Flight, OfEveryKindReachesWhatItIsAimedAt) {
    std::vector<BulletFacts> kinds{{.name = "falls steeply", .course = {.gravity = 3}}};
    // The cast counts through the kinds up to and including plane, so a kind numbered above plane
    // would not be tried here.
    for (int kind = 0; kind <= static_cast<int>(BulletKind::plane); ++kind) kinds.push_back(factsOf(BulletKind(kind)));
    for (const BulletFacts& facts : kinds) {
        SCOPED_TRACE(facts.name);
        // A positive dy means higher up, so the target's row is 1000 - dy. Angles above 90 go with
        // a negative dx, as they point to the left.
        for (auto [dx, dy, angle] : {std::tuple{400, 0, 45}, {900, 100, 60}, {-700, -200, 120}, {-300, 150, 110}}) {
            Flight shell(facts.course, {1000, 1000}, angle, speedTo(facts.course, dx, dy, angle));
            // vy is positive while the shell climbs. With {900, 100, 60} it passes row 900 on its
            // way up already, and without the test of vy the loop would end there instead of at
            // the target.
            do shell.step();
            while (shell.vy > 0 || shell.at.y < 1000 - dy);
            // The loop ends on a whole frame, somewhat past the target's row, so the error allowed
            // grows with the distance covered sideways in a frame.
            EXPECT_NEAR(shell.at.x, 1000 + dx, 2 * std::abs(shell.vx)) << dx << "," << dy;
        }
    }
}

TEST(Flight, IsHarmlessNearItsStart) {
    Flight slow({}, {0, 0}, NAN, 0, 65);  // takes 10 and 0
    int frames = 0;
    while (!slow.armed()) {
        slow.step();
        ++frames;
        // The distance counts in a straight line from the start, the fall included. Frame 6 is at
        // 60 across and 18 down, about 62.6 away, and frame 7 at 70 and 25.2, about 74.4, so the
        // 65 are first exceeded in the seventh.
        ASSERT_EQ(slow.armed(), std::hypot(slow.at.x, slow.at.y) > 65);
    }
    EXPECT_EQ(frames, 7);
}

TEST(Flight, EndsOnTheLastSolidPixel) {
    const Terrain map = flat(400, 300, 200);
    const Shape model = PixelBitmap::circle(14);
    // Straight down at 16, gaining 1.2 a frame, the shell gets from 192 to 214 in its sixth frame.
    // Steps are this long when it strikes, which is why settle has to look for the surface
    // afterwards.
    Flight shell({}, {100, 100}, -90, 16);
    while (!shell.hitsGround(model, map)) shell.step();
    const double struck = shell.at.y;
    EXPECT_GT(struck, 193);
    shell.settle(map);
    // A body can touch the ground while its centre is still above row 200, and then it stays where
    // it is. A centre already in the ground goes back by whole pixels and keeps its fraction:
    // 214.25 would become 200.25.
    EXPECT_EQ(shell.at.y, struck < 200 ? struck : 200 + (struck - std::trunc(struck)));
    // Deep inside solid ground it goes back by no more than its last step.
    Flight deep({}, {100, 250}, -90, 10);
    // This single step leads from 250 to 260 through nothing but solid rows. Settling gives up
    // after nine pixels, at 251, so it never gets back to the start.
    deep.step();
    deep.settle(map);
    EXPECT_DOUBLE_EQ(deep.at.y, 260 - 9);

    for (auto [x, y, left] : {std::tuple{0.0, 50.0, false},
                              {400.0, 300.0, false},
                              {-0.1, 50.0, true},
                              {400.1, 50.0, true},
                              {50.0, 300.1, true},
                              {50.0, -900.0, false}}) {
        // The edges themselves still belong to the map: x = 400 and y = 300 are inside, a tenth
        // further is not. The top is open, since a shell at -900 can still fall back onto the map.
        EXPECT_EQ(Flight({}, {x, y}, 0, 10).leftMap(map), left) << x << "," << y;
    }
}

TEST(Walking, ClimbsWhatIsLowerThanHalfAnAnt) {
    const AntBody ant;
    for (auto [height, climbs] : {std::pair{34, true}, {35, false}}) {
        const Terrain map = stepped(height);
        // The ant's point lies 11 below the surface row it rests on, so 200 gives 211. The other
        // expectations about standing ants in these tests build on that offset.
        Point at{280, double(restBelow(ant, {280, 100}, map))};
        EXPECT_EQ(at.y, 211);  // soles on the first solid row
        for (int i = 0; i < 30; ++i) {
            // A refused step comes back empty and leaves the ant where it was. In the blocked case
            // the loop therefore goes on trying at the foot of the step until its 30 tries are
            // used up.
            if (auto next = walkStep(ant, at, true, 1 / 30.0, map)) at = *next;
        }
        EXPECT_EQ(at.x > 300, climbs) << height;
        EXPECT_EQ(at.y, climbs ? 211 - height : 211);
    }
}

TEST(Walking, KeepsToTheMapAndItsPace) {
    const AntBody ant;
    const Terrain map = flat(400, 300, 200);
    // The same time makes 3 pixels to the right and 4 to the left. A pace between 3 and 4 with the
    // new place rounded down to a whole pixel gives just that.
    EXPECT_EQ(walkStep(ant, {200, 211}, true, 1 / 30.0, map)->x, 203);
    EXPECT_EQ(walkStep(ant, {200, 211}, false, 1 / 30.0, map)->x, 196);
    // These steps would end at 80 and 320, which is 80 pixels from either side of a map 400 wide,
    // and that is already too near. Callers have to expect an empty answer here just as at a wall.
    EXPECT_FALSE(walkStep(ant, {84, 211}, false, 1 / 30.0, map));
    EXPECT_FALSE(walkStep(ant, {317, 211}, true, 1 / 30.0, map));
    // x = 500 is outside the map, so the fall goes on past the bottom row to 300 + 21. A result
    // beyond the map's height is how a caller can tell that there was no ground.
    EXPECT_EQ(restBelow(ant, {500, 0}, map), 321);  // beside the map nothing holds it
    EXPECT_EQ(groundTilt({200, 211}, map), 0);
}

TEST(Walking, APlaneSetsItsPassengerDownWhereThereIsRoom) {
    const AntBody ant;
    const Terrain map = flat(800, 900, 400);
    // The third argument is the speed downward and the fourth the x from which the plane was
    // thrown; PlaneRoute's test passes -flight.vy and feet.x. A spot that is free already is
    // returned unchanged.
    EXPECT_EQ(planeHitCheck(ant, {300, 380}, 5, 100, map), (Point{300, 380}));
    EXPECT_EQ(planeHitCheck(ant, {300, 450}, 5, 100, map), (Point{300, 410}));   // falling: up
    EXPECT_EQ(planeHitCheck(ant, {300, 450}, -5, 100, map), (Point{300, 410}));  // rising: down, then up
    // 300 rows below the surface the search finds no room and returns nothing, so the result must
    // be tested before it is used.
    EXPECT_EQ(planeHitCheck(ant, {300, 700}, 5, 100, map), std::nullopt);
}

// A shelf over the start hides the goal on top of it; beside the floor there is nothing.
TEST(PlaneRoute, GoesRoundWhatIsInTheWayAndNeverOverTheEdge) {
    PixelBitmap picture(1600, 900);
    for (int y = 0; y < 900; ++y) {
        for (int x = 0; x < 1600; ++x) {
            const bool isShelf = x > 500 && x < 1000 && y >= 500 && y < 540;
            // The shelf covers x 501 to 999 in rows 500 to 539, and the floor ends at x = 1049. To
            // the right of that a landing would drop out of the map.
            if (isShelf || (x < 1050 && y >= 800)) picture.data()[(y * 1600 + x) * 4 + 3] = 255;
        }
    }
    const Terrain map{picture};
    const AntBody ant;
    const Shape plane = PixelBitmap::circle(factsOf(BulletKind::plane).body);
    const std::vector<Point> goals{{750, 480}};
    Point feet{800, 811};
    int flights = 0;
    // The flights end as soon as the goal can be reached on foot. The limit of five keeps a route
    // that never arrives from looping for good, and the count below then fails.
    for (; flights < 5 && !walkToGoal(map, feet, goals, 80); ++flights) {
        PlaneRoute route(map, feet, goals, 80);
        // The search is spread over many small calls so that a game frame isn't held up. Here 90
        // of them run in a row before the result is asked for.
        for (int frame = 0; frame < 90; ++frame) route.think();
        const PlaneThrow way = route.next();
        // The elevation is given as if thrown to the right, so a throw to the left mirrors it: 60
        // becomes 120. The plane starts 50 above the feet, and the 65 keep it from striking what
        // is close to its start.
        Flight flight({}, {feet.x, feet.y - 50}, way.right ? way.elevation : 180 - way.elevation, way.speed, 65);
        do flight.step();
        while (!flight.leftMap(map) && !(flight.armed() && flight.hitsGround(plane, map)));
        flight.settle(map);
        const auto exit = planeHitCheck(ant, flight.at, -flight.vy, feet.x, map);
        ASSERT_TRUE(exit);
        // The exit may hang in the air, so the passenger falls to the ground below it. Past the
        // floor's end that would give a row below the picture's 900, which the next check catches.
        feet = {exit->x, double(restBelow(ant, *exit, map))};
        ASSERT_LT(feet.y, 900);
    }
    EXPECT_EQ(flights, 2);
    // The goal is 100 pixels aside and the reach is 200, but it lies beyond the end of the floor.
    // Being near is not enough there.
    EXPECT_FALSE(walkToGoal(map, {1000, 811}, {{1100, 780}}, 200));
}

TEST(Terrain, CutsRoundHolesAndCountsOpaquePixels) {
    Terrain map = flat(400, 300, 100);
    const Shape hole = PixelBitmap::circle(160);
    // The picture of 160 is fitted to a radius of 70. The points below are 68 and 72 pixels from
    // the middle, leaving two pixels on either side of the rim for rounding.
    EXPECT_TRUE(map.slotting(hole, 70, {200.9, 150.9}));
    for (auto [x, y, solid] : {std::tuple{200, 150, false},
                               {200 - 68, 150, false},
                               {200 - 72, 150, true},
                               {200, 218, false},
                               {200, 222, true}}) {
        EXPECT_EQ(map.hitPoint({double(x), double(y)}), solid) << x << "," << y;
    }
    const auto before = map.hash();
    map.mapSolid = true;
    // A solid map refuses the hole and says so by returning false. The equal hash shows that no
    // pixel was changed on the way.
    EXPECT_FALSE(map.slotting(hole, 70, {100, 150}));
    EXPECT_EQ(map.hash(), before);

    PixelBitmap faint(3, 1);
    // Opacity 1 is empty for a point and 2 is solid. A body is less strict about faint pixels: 2
    // does not stop it, while 255 does. Changing one limit must not drag the other along.
    for (int i = 0; i < 3; ++i) faint.data()[i * 4 + 3] = std::array{1, 2, 255}[i];
    const Terrain thin(faint);
    const Shape dot = PixelBitmap(1, 1, 0, 255);
    EXPECT_FALSE(thin.hitPoint({0, 0}));
    EXPECT_TRUE(thin.hitPoint({1, 0}));
    EXPECT_FALSE(thin.hitBody(dot, {1, 0}));
    EXPECT_TRUE(thin.hitBody(dot, {2, 0}));
    EXPECT_FALSE(thin.hitPoint({-1, 0}));
}

TEST(Damage, FollowsTheTable) {
    struct Case {
        int factor, plus;
        bool spill;
        double spread;
        int roll, loss;
        bool critical;
    };
    for (const Case& c : std::initializer_list<Case>{{1000, 1000, false, 0.9, 1000, 131, false},
                                                     {1000, 1000, false, 0.9999, 29, 145, false},
                                                     {1000, 1000, false, 0.9999, 28, 222, true},
                                                     {1000, 1000, false, 0.9, 0, 201, true},
                                                     {1000, 1000, true, 0.9, 1000, 98, false},
                                                     {600, 1500, false, 0.9999, 1000, 130, false}}) {
        // Factor and plus are thousandths and multiply: 600 and 1500 make 0.9, which turns 145
        // into 130. Spilling leaves three quarters, 98 of 131. Low rolls are critical, here up to
        // 28, and fractions of the loss are dropped.
        const Blow blow = lossOf(plainRoleAttr, plainRoleAttr, c.factor, c.plus, c.spill, c.spread, c.roll);
        EXPECT_EQ(blow.loss, c.loss);
        EXPECT_EQ(blow.critical, c.critical);
    }
    RoleAttr unlucky = plainRoleAttr;
    unlucky[3] = 0;
    // With this attribute at 0 not even the lowest roll is critical.
    EXPECT_FALSE(lossOf(unlucky, plainRoleAttr, 1000, 1000, false, 1, 0).critical);
}

TEST(ShotPower, PropsAddUp) {
    ShotPower power;
    power.useProp(threeVolleys);
    power.useProp(threeShells);
    EXPECT_EQ(power.hurtfactor, 300);
    // Volleys and shells multiply, three times three, while the spread belongs to the shell within
    // its volley: the first leans by -10 and the middle one goes straight.
    EXPECT_EQ(power.shells(), 9);
    EXPECT_EQ(power.spreadOf(0), -10);
    EXPECT_EQ(power.spreadOf(1), 0);
    // Both ids fit 100 times the last argument, plus three times the second, plus the first: 100 +
    // 6 + 0 and 100 + 0 + 2. That keeps the nine shells of a shot apart.
    EXPECT_EQ(power.idOf(0, 2, 1), 106);
    EXPECT_EQ(power.idOf(2, 0, 1), 102);
    power.useProp(planeCard);
    // The plane takes the place of the nine shells chosen before. A healing prop instead answers
    // with the health it gives, which the caller has to add.
    EXPECT_EQ(power.shells(), 1);
    EXPECT_EQ(power.useProp(heal500), 500);
    power = {};
    power.useProp(3);
    power.useProp(angerShot);
    EXPECT_EQ(power.hurtplus, 1500);
    EXPECT_EQ(power.hurtfactor, 1400);
}

// A client that has been changed says what it likes; an honest one has at most these in a turn.
TEST(ShotPower, NobodyIsToldOfMoreThanATurnPaysFor) {
    struct Case {
        std::vector<int> props;
        int taken;
    };
    for (const Case& c : {Case{{3, 3, 3, angerShot}, 4}, Case{{moreAnger, moreAnger, angerShot, angerShot}, 4},
                          Case{{threeVolleys, threeShells, 8}, 3}, Case{{threeShells, threeShells}, 1},
                          Case{std::vector(50, 3), 4}, Case{std::vector(50, int(angerShot)), 2}}) {
        ToldPower told;
        int taken = 0;
        // An accepted prop counts as 1. mayUse has to remember what it granted, since the same
        // prop asked for 50 times is granted 4 times and then refused.
        for (int prop : c.props) taken += told.mayUse(prop);
        EXPECT_EQ(taken, c.taken) << c.props.front();
    }
    ToldPower told;
    told.useProp(twoVolleys);
    // Two volleys pay for two landings. Asking uses one up, so mayLand must be called once for a
    // landing and not just to look.
    EXPECT_TRUE(told.mayLand());
    EXPECT_TRUE(told.mayLand());
    EXPECT_FALSE(told.mayLand());
}

TEST(Weapons, EachHasItsShellAndAngles) {
    EXPECT_EQ(weaponFacts(1015)->kind, BulletKind::watermelon);
    EXPECT_EQ(weaponFacts(1015)->skin, 1);
    EXPECT_EQ(weaponFacts(1080)->kind, BulletKind::missile);
    // 1120 has no facts but still gets a range below. Callers of weaponFacts must therefore be
    // ready for null, while getWeaponRange answers for unknown numbers too.
    EXPECT_EQ(weaponFacts(1120), nullptr);
    EXPECT_EQ(getWeaponRange(1101).least, 30);
    EXPECT_EQ(getWeaponRange(0).most, 1);
    EXPECT_EQ(getWeaponRange(1120).most, 89);
    EXPECT_EQ(factsOf(BulletKind::watermelon).name, "WatermelonBullet");
    EXPECT_EQ(factsOf(BulletKind::missile).name, "MissileBullet");
    EXPECT_EQ(factsOf(BulletKind::plane).name, "PlaneBullet");
}

TEST(Plans, RobotsHealThenShoot) {
    int boxes = 1;
    // Makes a source of chance that gives the same number on each call, so a plan can be foreseen.
    auto always = [](double r) { return [r] { return r; }; };
    EXPECT_EQ(planTurn(100, 300, boxes, 0, always(0.4)).steps[0], (RobotPlan::Items{11, 0.4 * 3}));
    // The call is the same as the one before, yet the plan differs: boxes is the one argument that
    // can have changed in between, and the single box went into the first plan. The order of these
    // lines matters.
    EXPECT_EQ(planTurn(100, 300, boxes, 0, always(0.4)).steps[0].size(), 3u);
    EXPECT_EQ(planTurn(200, 300, boxes, 2, always(0.2)).steps[0], (RobotPlan::Items{10}));
    EXPECT_EQ(planTurn(200, 300, boxes, 1, always(0.2)).steps[0].size(), 1u);
    const RobotPlan plan = planTurn(200, 300, boxes, 1, always(0.1));
    EXPECT_EQ(RobotPlan::fromValue(plan.toValue()).steps, plan.steps);
    // A nested list where a number belongs spoils its step, and a bare word is no step at all.
    // Both are dropped without an error.
    EXPECT_TRUE(RobotPlan::fromValue(Value::parse(R"([["use", [7], ["hop", 1]], "x"])")).steps.empty());

    const RobotAim aim = aimAt({}, {100, 100}, {500, 100}, true, 45, 0, 0);
    Flight shell({}, {100, 100}, aim.angle, aim.speed);
    do shell.step();
    while (shell.at.y < 100);
    // The shell lands on a whole frame and covers about 15.5 pixels sideways in one, so it can
    // overshoot by that much.
    EXPECT_NEAR(shell.at.x, 500, 25);
    EXPECT_EQ(aimAt({}, {500, 100}, {100, 100}, false, 45, 0, 0).angle, 135);
    // The sixth argument is taken off the angle: 45 - 10 = 35. With -45 it becomes 90, and from
    // there no speed leads to a target at the side, so the speed is no number.
    EXPECT_EQ(aimAt({}, {100, 100}, {500, 100}, true, 45, 10, 0).angle, 35);
    // In a crater whose wall turns the aim straight up.
    EXPECT_TRUE(std::isnan(aimAt({}, {100, 100}, {500, 100}, true, 45, -45, 0).speed));
    // Facing left the angle starts at 135, so here it takes +45 to arrive at 90.
    EXPECT_TRUE(std::isnan(aimAt({}, {500, 100}, {100, 100}, false, 45, 45, 0).speed));
}

TEST(Records, TravelAsTheyAreAndDropWhatIsDamaged) {
    const ActionRecords records{{ActionRecord::move, 10, 20.5, false},
                                {ActionRecord::aim, 1, 2, true, 45.5, 0},
                                {ActionRecord::shot, 1, 2, true, 120, 33},
                                {}};
    const Value value = actionsToValue(records);
    // Aims and shots travel without their facing, and so the list above gives them true, the value
    // they have after reading. A record of the default kind is sent as its number alone.
    EXPECT_EQ(value.dump(), "[[0,10,20.5,false],[1,1,2,45.5,0],[2,1,2,120,33],[10000]]");
    EXPECT_EQ(actionsFromValue(value), records);
    // Damaged entries fall out one by one: no list, an empty one, one too short, text for a
    // number, an unknown kind. The good entry behind them is still read.
    EXPECT_EQ(actionsFromValue(Value::parse(R"([5, [], [0, 1], [2, 1, 2, "a", 4], [7, 1, 2, 3, 4], [10000]])")).size(),
              1u);
    EXPECT_TRUE(actionsFromValue(Value::parse("[[0, 100, -2000000000, true], [2, 1, 20001, 90, 30]]")).empty());
    // A shot that can't reach its target is recorded with a speed that is no number.
    for (auto [told, read] : {std::pair{NAN, 10.0}, {INFINITY, 10.0}, {1e9, 200.0}, {-3.0, 0.0}})
        EXPECT_EQ(actionsFromValue(actionsToValue({{ActionRecord::shot, 1, 2, true, 45, told}})).at(0).speed, read);
    // An angle that is no number is read as 0 and such a speed as 10, the same values a Flight
    // takes for itself, so both sides see the same path.
    EXPECT_EQ(actionsFromValue(actionsToValue({{ActionRecord::shot, 1, 2, true, NAN, 30}})).at(0).angle, 0);
    // One record too many drops the whole list; it isn't cut to the permitted length.
    EXPECT_TRUE(actionsFromValue(actionsToValue(ActionRecords(mostRecords + 1))).empty());

    const HitRows hits{{2, true, 300, 200, 1}};
    EXPECT_EQ(hitsToValue(hits).dump(), "[[2,1,0,0,0,300,200,1]]");
    EXPECT_EQ(hitsFromValue(hitsToValue(hits)), hits);
    EXPECT_TRUE(hitsFromValue(Value::parse("[[1,2,3]]")).empty());
}

// The own ant as it plays its turns, and a server that hears of them when the line lets it.
struct PredictedAnt {
    PredictedTurn turn;
    double x = 100;
    bool right = true;
    int health = 0, points = 0;
    std::string told;
    // Receipts in the order of sending. Calling the front one stands for the server's answer, and
    // it returns the health to add at that moment.
    std::deque<std::function<int()>> unheard;

    ActionRecord now(ActionRecord::Kind kind) const { return {kind, x, 50, right, right ? 45.0 : 135.0, 20}; }
    void send() {
        const ActionRecords batch = turn.take(0);
        // Without a batch there is no receipt either, or a later "heard" would confirm something
        // that was never sent.
        if (batch.empty()) return;
        told += actionsToValue(batch).dump();
        unheard.push_back(turn.receipt());
    }
    void end(bool isActing) {
        // Healing that nobody has confirmed is taken back here. If the answer comes later, its
        // receipt returns the amount: "heal over over heard" goes 300, 0, 0, 300.
        health -= turn.unheardHealth();
        const auto heard = turn.end(isActing);
        if (!heard) return;
        x = heard->x;
        right = heard->facingRight;
        // Back at the last place others know of, the ant tells them so, as they may have been sent
        // steps that no longer count. If they know this stop already, nothing is sent.
        turn.recodeStop(now(ActionRecord::aim));
        send();
    }
    void act(const std::string& what) {
        if (what == "begin") turn.begin({x, 50});
        if (what == "step") {
            // Points are paid for the way since the last recorded step, and the step is recorded
            // before x changes. The first step after "begin" is therefore free, and three steps
            // cost 0 + 3 + 3 = 6.
            points += turn.recodePosition(now(ActionRecord::move));
            x += 3;
        }
        // If the ant has turned since, a move goes ahead of the aim to carry the new facing, which
        // an aim itself lacks. The same aim twice is told once.
        if (what == "aim") turn.recodeTarget(now(ActionRecord::aim));
        if (what == "turn") right = !right;
        if (what == "fly") x += 200;
        if (what == "heal") {
            health += 300;
            unheard.push_back(turn.receipt(300));
        }
        if (what == "stop") turn.recodeStop(now(ActionRecord::aim));
        if (what == "shoot") turn.record(now(ActionRecord::shot));
        if (what == "send") send();
        if (what == "heard") {
            // at() throws if a case has more "heard" than was sent, where an unchecked access
            // would be undefined.
            health += unheard.at(0)();
            unheard.pop_front();
        }
        if (what == "landed") turn.settle();
        if (what == "over") end(false);
        if (what == "cut") end(true);
    }
};

TEST(PredictedTurn, TellsWhatIsNewAndTakesBackWhatNobodyHasHeardOf) {
    struct Case {
        std::string acts;
        double x;
        int points = 0, health = 0;
        const char* told = nullptr;
    };
    for (const Case& c : {
             Case{"begin step step step aim aim send", 109, 6, 0,
                  "[[0,100,50,true],[0,103,50,true],[0,106,50,true],[1,109,50,45,20]]"},
             {"begin step aim step aim", 106, 3},
             {"begin step aim fly begin step step", 309, 3},
             {"begin aim turn stop send shoot send", 100, 0, 0,
              "[[1,100,50,45,20],[0,100,50,false],[1,100,50,135,20]][[2,100,50,135,20]]"},
             // The turn ends.
             {"begin step stop send heard over", 103, 0, 0, "[[0,100,50,true],[1,103,50,45,20]]"},
             {"begin step stop send shoot send landed over", 103},
             {"begin step stop send heard shoot send cut", 103},
             {"begin step stop send shoot send cut", 100},
             {"begin step aim send heard step step cut", 103, 6, 0, "[[0,100,50,true],[1,103,50,45,20]]"},
             {"begin aim send heard step step send cut", 100, 3, 0,
              "[[1,100,50,45,20]][[0,100,50,true],[0,103,50,true]][[1,100,50,45,20]]"},
             {"begin step aim send heard turn aim send over", 103, 0, 0,
              "[[0,100,50,true],[1,103,50,45,20]][[0,103,50,false],[1,103,50,135,20]]"
              "[[0,103,50,true],[1,103,50,45,20]]"},
             {"begin over fly aim send over", 300},  // in another's turn
             // What was sent in the first turn is heard of in the second one.
             {"begin step stop send over begin step step stop send heard over", 100, 3},
             {"begin heal heard over", 100, 0, 300},
             {"begin heal over", 100},
             {"begin heal over over heard", 100, 0, 300},
         }) {
        SCOPED_TRACE(c.acts);
        PredictedAnt ant;
        std::istringstream acts(c.acts);
        // Words are split at blanks, and one that act doesn't know does nothing, so a misspelt
        // word goes unnoticed unless the results differ.
        for (std::string what; acts >> what;) ant.act(what);
        EXPECT_EQ(ant.x, c.x);
        EXPECT_EQ(ant.points, c.points);
        EXPECT_EQ(ant.health, c.health);
        if (c.told) {
            EXPECT_EQ(ant.told, c.told);
        }
    }
}

TEST(PredictedTurn, IsToldTenTimesASecond) {
    PredictedTurn turn;
    std::string due;
    // Time adds up over the calls: the third reaches 0.12 and hands out three records. The long
    // gap causes one batch and no backlog, and its remainder counts on, so 0.03 twice is enough
    // for the next. Zero seconds send at once, which send() above relies on.
    for (double seconds : {0.04, 0.04, 0.04, 0.04, 60.0, 0.03, 0.03, 0.0}) {
        turn.record({});
        due += std::to_string(turn.take(seconds).size());
    }
    EXPECT_EQ(due, "00302021");
}

}  // namespace
}  // namespace solvane
