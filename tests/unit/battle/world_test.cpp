// What happens to the combatants of a world, without pictures.
#include <gtest/gtest.h>

#include "game/battle/autofight.h"
#include "game/battle/battleviews.h"
#include "game/battle/gameworld.h"
#include "game/battle/hpbar.h"
#include "game/battle/robotctrls.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "platform/client.h"
#include "platform/display/display.h"

namespace solvane {
namespace {

// Plays battles in a real GameWorld, with the own ant at x = 300 and a robot's at x = 700 on level
// ground, while the tests hold the clock. The fixture first gives the client its own time source
// and loadout and stores the map's pictures, then begins the world, which needs them. Tests act on
// it inside run() and let time go by with frames(), so that signals, movement and the camera
// advance in whole frames. World disposes of the robot itself, also when a test has done so
// before.
struct World : GameWorld {
    void begin() {
        init();
        buildWorld(1);
        addSelfToWorld({300, 50});
        // Plain attributes and 1000 health give both sides known figures; the expectations of 74
        // and 59.2 for the first attribute start from here.
        self().roleAttr() = plainRoleAttr;
        self().setMaxHp(1000);
        self().setHp(1000);
        auto ant = CharacterFactory::checkOutCharacter(0);
        ant->moveTo({700, 50});
        scene().charatersLayer().add(ant);
        // 2 is the seat by which the robot's death is reported, as in "2hp" below; the own ant has
        // seat 0.
        robot = make<RobotCharacterCtrl>(*this, ant, 2, 1000, "robot");
        robot->setAttackTarget(self().icharacter());
        robot->downStart();
    }
    SelfCharacterCtrl& self() { return *localController(); }
    bool allowsAutoFight() const override { return true; }
    void dispose() override {
        if (robot) robot->dispose();
        GameWorld::dispose();
    }
    Ref<RobotCharacterCtrl> robot;
};

// A loadout whose skills a test sets through list before the automatic player looks at them.
struct Carried : BattleLoadout {
    std::vector<CarriedSkill> skills() override { return list; }
    std::vector<CarriedSkill> list;
};

struct WorldTest : testing::Test, Owner {
    Client client;
    // Members go in reverse order of declaration, so the world is released before the scope and
    // the client it runs in. Keep client first and world after both.
    Client::Scope scope{client};
    // The constructor hands this and carried over to the client, which then owns them. The plain
    // pointers stay valid as long as the client does and must not be deleted here.
    ManualTime* time = new ManualTime;
    Carried* carried = new Carried;
    Ref<World> world;
    std::vector<int> used;

    WorldTest() {
        client.use<TimeSource>(std::unique_ptr<ManualTime>(time));
        client.use<BattleLoadout>(std::unique_ptr<Carried>(carried));
        // Hooks the display to the frame loop, so that a pass of the loop also moves what is on
        // the stage.
        FrameLoop::instance().displayFrame.add(&Display::game(), &Display::frame);
        Display::game().start();
        PixelBitmap ground(1400, 600);
        for (int y = 300; y < 600; ++y) {
            // The ground fills rows 300 to 599 over the full width, so an ant at rest has its
            // point at 311.
            for (int x = 0; x < 1400; ++x) ground.data()[(y * 1400 + x) * 4 + 3] = 255;
        }
        Assets::btAsset().keepBitmap("map_1", std::move(ground));
        Assets::sAsset().keepBitmap("k1", PixelBitmap::circle(160));
        world = make<World>();
        Display::game().stage().add(world);
        run([&] { world->begin(); });
        EventCenter::GameEvent().add(GameEvent::USE_SKILL_COMPLETE, this, "used",
                                     [this](const Notice& notice) { used.push_back(notice.as<SkillUsed>()->id); });
        frames(2);
    }
    ~WorldTest() override {
        run([&] { world->dispose(); });
    }
    template <class F>
    void run(F event) {
        FrameLoop::instance().run(event);
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            // The clock moves by exactly one frame before each pass, so results don't depend on
            // how fast the machine is.
            time->now += frameSeconds;
            FrameLoop::instance().pass();
        }
    }
};

TEST_F(WorldTest, NobodyKillsHimselfButPitsDo) {
    HurtRules& hurt = world->hurt();
    SelfCharacterCtrl& self = world->self();
    std::vector<std::string> deaths;
    // The casts give both controllers one type, without which the braced list has none for the
    // loop.
    for (CharacterCtrl* ctrl : {static_cast<CharacterCtrl*>(&self), static_cast<CharacterCtrl*>(world->robot.get())}) {
        ctrl->dieSignal.add(this, "dies",
                            [&](int seat, const std::string& how) { deaths.push_back(std::to_string(seat) + how); });
    }
    run([&] { hurt.dropHpByServer(&self, &self, 300); });
    EXPECT_EQ(self.hp(), 700);
    // 900 is more than the 700 left, yet a blow of one's own stops at 1. The same holds further
    // down for a loss without an attacker, passed as null.
    run([&] { hurt.dropHpByServer(&self, &self, 900); });
    EXPECT_EQ(self.hp(), 1);
    run([&] { hurt.dropHpByServer(&self, world->robot.get(), 2000); });
    EXPECT_TRUE(world->robot->isDie());
    run([&] { hurt.dropHpByServer(nullptr, &self, 1); });
    EXPECT_EQ(self.hp(), 1);

    // Six holes of radius 60, set 60 apart, overlap to a shaft under the ant that reaches through
    // the bottom of the map.
    for (int y = 300; y <= 600; y += 60) {
        run([&] { world->scene().getMap().slotting("", 60, {300, double(y)}); });
    }
    // It has to be the ant's turn, or the check that its death ends the turn would prove nothing.
    run([&] { self.ctrlStart(true); });
    run([&] { world->scene().blasted(); });
    frames(2);
    // The order counts: the robot dies of the blow, and then the own ant, which every blow so far
    // left at 1, dies of the fall.
    EXPECT_EQ(deaths, (std::vector<std::string>{"2hp", "0drop"}));
    EXPECT_EQ(self.character()->y(), 600);
    EXPECT_FALSE(self.isCtrl());
    EXPECT_TRUE(world->UILayer().disable());
}

TEST_F(WorldTest, AnAngerShotLeavesNoDarknessHoweverItEnds) {
    BtMap& map = world->scene().getMap();
    const int bright = map.count();
    const auto shoot = [&] {
        run([&] {
            world->robot->useProp(angerShot);
            world->robot->changeStatus(CharacterCtrl::SHOOT);
        });
        // One more child on the map is the darkness. Checking it here makes sure that its absence
        // at the end means it was removed and not that it never came.
        EXPECT_EQ(map.count(), bright + 1);
    };
    shoot();
    run([&] { world->robot->ctrlStart(true); });  // a slow client still shows the shot when the ant's next turn comes
    // The limit of 600 frames lets the test fail instead of hanging if the shot never ends.
    for (int i = 0; i < 600 && world->robot->status() == CharacterCtrl::SHOOT; ++i) frames(1);
    frames(30);
    EXPECT_EQ(map.count(), bright);
    shoot();
    run([&] { world->robot->dispose(); });  // whoever shot has left
    frames(30);
    EXPECT_EQ(map.count(), bright);
}

TEST_F(WorldTest, APaperPlaneFliesWhereThePointerShows) {
    SelfCharacterCtrl& self = world->self();
    run([&] { self.controlCircle().setAngle(30); });  // more than the range allows
    // Taken from the ant and not set to 30, since the range has already cut the angle down.
    // Changing to the plane must keep this shown value.
    const double shown = self.character()->angle;
    run([&] { self.controlCircle().changeToPlaneAngle(); });
    frames(3);
    EXPECT_DOUBLE_EQ(self.character()->angle, shown);
}

TEST_F(WorldTest, WhoLeavesAPlaneIsSeenThereWithItsHealth) {
    const Character& ant = *world->robot->character();
    const double from = ant.x();
    run([&] {
        world->robot->useProp(planeCard);
        world->robot->changeStatus(CharacterCtrl::SHOOT);
    });
    // Two waits are needed, first for the ant to vanish into the plane and then for it to come
    // back. As it is visible at the start, the second alone would end at once.
    for (int i = 0; i < 100 && ant.visible(); ++i) frames(1);
    for (int i = 0; i < 600 && !ant.visible(); ++i) frames(1);
    ASSERT_GT(std::abs(ant.x() - from), 50);
    std::vector<double> bars;
    const Group& labels = world->scene().ctrlInfoLayer();
    for (int i = 0; i < labels.count(); ++i) {
        // A bar's x is its left edge, so half the width leads to its middle, which is to stand
        // exactly over the ant.
        if (const auto* bar = dynamic_cast<const HpBar*>(labels.at(i))) bars.push_back(bar->x() + bar->width() / 2);
    }
    // Exactly one: none would mean the bar stayed where the plane started, two that another was
    // added without removing the first.
    EXPECT_EQ(std::ranges::count(bars, ant.x()), 1);
}

TEST_F(WorldTest, BadStatesWeakenAndBindForATurn) {
    SelfCharacterCtrl& self = world->self();
    // A turn starts first and clears bad states after that, which is the order in which a state's
    // remaining time is counted.
    auto turn = [&] {
        run([&] {
            self.ctrlStart(true);
            world->hurt().clearBadState(self);
        });
    };
    turn();
    run([&] {
        // The second palsy must not weaken again: 74 * 0.8 = 59.2, while twice would leave 47.36.
        world->hurt().stateOfParalysis(self, "palsy");
        world->hurt().stateOfParalysis(self, "palsy");
    });
    EXPECT_DOUBLE_EQ(self.roleAttr()[0], 59.2);
    turn();
    // Palsy binds the legs in the next turn but leaves props free; chain below does it the other
    // way round for props. After one more turn the attribute is back at its full 74.
    EXPECT_FALSE(self.canMove());
    EXPECT_TRUE(self.canUseProp());
    turn();
    EXPECT_TRUE(self.canMove());
    EXPECT_EQ(self.roleAttr()[0], 74);
    EXPECT_EQ(self.character()->badState, "");

    run([&] { world->hurt().stateOfParalysis(self, "chain"); });
    const int points = self.actionPoint();
    run([&] { EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{twoVolleys}); });
    EXPECT_EQ(self.actionPoint(), points);  // refused
    turn();
    EXPECT_TRUE(self.canUseProp());

    for (const char* state : {"palsy", "chain"}) {  // and the turn in which it would end is missed
        run([&] {
            world->hurt().stateOfParalysis(self, state);
            // Three turns start without clearBadState, so the moment at which the state should end
            // goes by. The next full turn still has to remove it.
            for (int missed = 0; missed < 3; ++missed) self.ctrlStart(true);
        });
        turn();
        EXPECT_TRUE(self.canMove() && self.canUseProp()) << state;
        EXPECT_EQ(self.roleAttr()[0], 74) << state;
    }
}

TEST_F(WorldTest, WhoeverWasThrownStaysThereAndPaysForItsOwnStepsOnly) {
    SelfCharacterCtrl& self = world->self();
    const auto walk = [&](bool start) {
        run([&] { EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{start, DirectionKeys::RIGHT}); });
        frames(5);
    };
    const auto turn = [&](double thrownTo) {
        run([&] {
            self.ctrlStart(false);
            // The ant is moved while it isn't its turn, as a blast would do it. Starting the turn
            // afterwards has to take the new place as the point from which steps are paid.
            self.character()->moveTo({thrownTo, self.character()->y()});
            self.ctrlStart(true);
            self.setActionPoint(240);
        });
    };
    turn(300);
    walk(true);
    walk(false);
    turn(900);
    walk(true);
    walk(false);
    EXPECT_GT(self.character()->x(), 900);
    // Being thrown from about 300 to 900 costs nothing; of the 240 points at most the few steps of
    // this walk are gone.
    EXPECT_GT(self.actionPoint(), 200);

    // Also with a plane in its hand.
    self.downOkSignal.add(this, "rest", [&] { self.sendMoveToServer(); });
    turn(700);
    run([&] { self.useProp(planeCard); });
    walk(true);
    walk(false);
    // The reverse check: own steps with the plane in hand still have to be paid for.
    EXPECT_LT(self.actionPoint(), 235);

    turn(500);
    // Untold steps are taken back to where the turn began, which is 500 after the throw and not
    // the place of an earlier turn.
    run([&] { self.takeBackUntold(); });  // the next turn has begun for all others
    EXPECT_EQ(self.character()->x(), 500);
}

TEST_F(WorldTest, PlaysByItselfWhenAsked) {
    SelfCharacterCtrl& self = world->self();
    AutoFightManager& robot = AutoFightManager::instance();
    carried->list = {{heal500, false}, {heal300, true}, {threeVolleys, false}, {3, false}};
    run([&] {
        // The foe stands 50 pixels to the right, too near, and 300 health call for healing, so the
        // automatic player has to do both before it shoots. The plentiful points keep walking from
        // running short.
        world->robot->character()->moveTo({350, 311});
        self.setHp(300);
        self.ctrlStart(true);
        self.setActionPoint(10000);
        robot.startShoot(self);
    });
    frames(30);
    EXPECT_TRUE(used.empty());  // it isn't on
    run([&] {
        robot.isRunning = true;
        robot.startShoot(self);
    });
    frames(80);
    // Going back by the 50 pixels between them leads from 300 to about 250.
    EXPECT_LT(self.character()->x(), 260);  // away from the foe, by as much as lay between them
    EXPECT_FALSE(used.empty());
    EXPECT_EQ(used[0], heal500);
    EXPECT_EQ(self.hp(), 800);
    int shots = 0;
    self.slottingCompleteSignal.add(this, "shot", [&] { ++shots; });
    frames(120);
    EXPECT_GE(shots, 1);
    // 1000 and 800 make 1800, so after the healing the sum may stay or fall but not grow.
    EXPECT_LT(world->robot->hp() + self.hp(), 1801);
    // The manager is reached through instance() and isn't a member of the test, so it is switched
    // off again here.
    robot.stop();
}

TEST_F(WorldTest, FliesByItselfWithoutSkillsAndWalksToWhatIsNear) {
    SelfCharacterCtrl& self = world->self();
    AutoFightManager& robot = AutoFightManager::instance();
    carried->list = {{threeVolleys, false}, {3, false}};
    const double from = self.character()->x();
    run([&] {
        world->robot->character()->moveTo({from + 60, 311});
        self.ctrlStart(true);
        self.setActionPoint(10000);
        self.usePlane();
        robot.isRunning = true;
        robot.startShoot(self);
    });
    frames(80);
    // Of the 60 pixels between them at least 40 are walked although a plane is ready; such a short
    // way isn't flown.
    EXPECT_GE(self.character()->x(), from + 40);  // they touch
    run([&] {
        world->robot->character()->moveTo({1100, 311});
        robot.startShoot(self);
    });
    frames(240);
    EXPECT_NEAR(self.character()->x(), 1100, 80);
    // The skills in the loadout stay unused in a turn with a plane, on foot as well as in flight.
    EXPECT_TRUE(used.empty());
    robot.stop();
}

TEST_F(WorldTest, WhoeverIsLeftStandsBesideTheWordsThatEndTheFight) {
    BattleScene& scene = world->scene();
    Character& own = *world->self().character();
    Character& other = *world->robot->character();
    const double aside = Assets::visible().width / 8;
    scene.camera().zoomFocus(2, 1);
    const auto end = [&](Point lookedAt) {
        // The view starts away from the survivor, so that the 90 frames have to bring it there.
        scene.camera().jumpToFocus(lookedAt);
        frames(3);
        scene.lookAtWinner(own);
        frames(90);
    };
    own.moveTo({600, 300});
    other.moveTo({900, 300});
    end(other.position());
    EXPECT_NEAR(scene.gamePointToStagePoint(own.position()).x, Assets::visible().x + aside, 2);
    run([&] { world->self().setHp(0); });
    // lookAtWinner gets the own ant both times. With its health at 0 the scene turns to the other
    // one and places it on the right instead of the left.
    end({500, 300});
    EXPECT_NEAR(scene.gamePointToStagePoint(other.position()).x, Assets::visible().right() - aside, 2);
}

TEST_F(WorldTest, InTheOwnTurnTheViewFollowsTheWindowUntilAFingerMovesIt) {
    BattleScene& scene = world->scene();
    Character& own = *world->self().character();
    scene.camera().zoomFocus(2, 1);
    own.moveTo({600, 300});
    world->robot->character()->moveTo({820, 300});
    const auto after = [&](int width) {
        Display::game().resize(width, 768);
        frames(90);
        return scene.gamePointToStagePoint(own.position()).x;
    };
    scene.lookFrom(own);
    // The two are measured from left to right, so the window is 1024 wide afterwards, and the next
    // two checks are about that narrow view.
    const double wide = after(1365), narrow = after(1024);
    constexpr double buttons = 116;
    EXPECT_LT(scene.gamePointToStagePoint({820, 300}).x, Assets::visible().right() - buttons);
    EXPECT_GT(narrow, Assets::visible().x + buttons);
    EXPECT_NEAR(after(1365), wide, 1);

    scene.camera().dragFocus({-60, 0});
    // After the drag the ant keeps its shifted place on the stage although the window shrinks;
    // were the view still following, it would move to the narrow position.
    EXPECT_NEAR(after(1024), wide - 60, 1);
}

TEST_F(WorldTest, InANarrowWindowAnOpponentIsRatherBehindButtonsThanOutOfSight) {
    BattleScene& scene = world->scene();
    Character& own = *world->self().character();
    scene.camera().zoomFocus(2, 1);
    Display::game().resize(1024, 768);
    for (const int way : {375, -375}) {
        own.moveTo({700, 300});
        // 700.0 makes the sum a double, as braces don't allow an int variable to be converted. At
        // zoom 2 the ants are 750 pixels apart on the stage.
        world->robot->character()->moveTo({700.0 + way, 300});
        scene.lookFrom(own);
        frames(90);
        for (const Character* ant : {&own, world->robot->character()}) {
            const double x = scene.gamePointToStagePoint(ant->position()).x;
            EXPECT_TRUE(x > Assets::visible().x && x < Assets::visible().right()) << way << ": " << x;
        }
    }
}

TEST_F(WorldTest, TheCameraArrivesTremblesAndStaysOnTheMap) {
    CameraFocus& camera = world->scene().camera();
    Group& layer = world->scene().getGameLayer();
    // With no time for the change the full scale has to be there after a single frame.
    camera.zoomFocus(2, 0);
    frames(1);
    EXPECT_EQ(layer.scaleX(), 2);
    camera.setTarget(Point{700, 250});
    frames(60);
    const Point seen = world->scene().gamePointToStagePoint({700, 250});
    EXPECT_NEAR(seen.x, 1365 / 2.0, 1);
    EXPECT_NEAR(seen.y, 768 / 2.0, 1);
    camera.jumpToFocus({0, 0});
    frames(3);
    // Looking at the corner would show empty space beside the map, so the layer stops at 0 instead
    // of moving right and down.
    EXPECT_EQ(layer.x(), 0);
    EXPECT_EQ(layer.y(), 0);
    int displaced = 0;
    camera.shake(0.05, 10);
    for (int i = 0; i < 12; ++i) {
        frames(1);
        // In the corner the layer rests at x = 0, so a frame with another x is one in which the
        // shaking shifts it.
        displaced += layer.x() != 0;
    }
    EXPECT_EQ(displaced, 9);
    EXPECT_FALSE(camera.isShaking());

    // Who drags past the map's edge has nothing to take back.
    for (double way : {400.0, 400.0, -10.0}) {
        camera.dragFocus({way, 0});
        frames(1);
    }
    // The two drags of 400 lead nowhere at the left edge. Were they kept, the 10 back would vanish
    // in the 800 owed, but the layer moves by them at once.
    EXPECT_NEAR(layer.x(), -10, 0.01);

    // Between fingers and following the same place stays where it was.
    camera.jumpToFocus({700, 250});
    frames(2);
    world->scene().cameraFocusCtrlByTouch(true);
    camera.dragFocus({100, -80});
    frames(1);
    const Point before = world->scene().gamePointToStagePoint({700, 250});
    world->scene().cameraFocusCtrlByTouch(false);
    frames(2);
    EXPECT_NEAR(world->scene().gamePointToStagePoint({700, 250}).x, before.x, 0.01);
    EXPECT_NEAR(world->scene().gamePointToStagePoint({700, 250}).y, before.y, 0.01);

    // From there it glides on to a shell.
    world->scene().cameraFocusCtrlByTouch(true);
    camera.dragFocus({200, -80});
    frames(2);
    const double x = layer.x();
    world->scene().cameraFocusCtrlByTouch(false);
    auto* shell = layer.add(make<Group>());
    shell->setPosition(710, 240);
    camera.swapFocus(shell);
    frames(1);
    // A jump to the shell would undo the finger's drag of 200 and more in one frame; gliding
    // covers at most 60 of it.
    EXPECT_NEAR(layer.x(), x, 60);
}

}  // namespace
}  // namespace solvane
