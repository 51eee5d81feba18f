// A duel against a robot, played with everything that an ant can do. Look at the pictures.
#include <gtest/gtest.h>

#include "game/battle/gameworld.h"
#include "game/battle/robotctrls.h"
#include "game/battlefield/views.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "harness/game.h"
#include "platform/display/display.h"

namespace solvane {
namespace {

// Plays one duel through without a server to reckon it: Duel builds the world, puts Bimo and a
// robot into it and works out the losses from each landing itself. DuelTest sends it turns, pad
// moves and skills through the frame loop and runs frames until a shot is over. The one long test
// goes from walking to the robot's death in a fixed order, and its steps build on each other,
// because the count of shots is never reset. Both fighters are dressed by the same helper and
// differ only in the weapon.
Character::Goods clothes(int weapon) {
    Character::Goods goods;
    for (auto [type, frame] : {std::pair{6, 1011}, {1, 1011}, {2, 1011}, {7, 1011}, {11, weapon}}) {
        auto item = make<GoodsData>();
        item->typeID = type;
        item->frameID = frame;
        goods.push_back(item);
    }
    return goods;
}

// Both reckon their losses here; whose turn it is, the test says.
class Duel : public GameWorld {
  public:
    // The order matters: self() has nobody to give before addSelfToWorld, the weapon is taken from
    // the clothes just put on, and the robot needs Bimo as its target.
    void begin() {
        init();
        buildWorld(1001);
        addSelfToWorld({500, 200});
        self().character()->initData(clothes(1071));
        self().changeWeapon(self().character()->wqGoods());
        self().roleAttr() = plainRoleAttr;
        auto ant = CharacterFactory::checkOutCharacter(1);
        ant->initData(clothes(1101));
        ant->moveTo({1500, 200});
        scene().charatersLayer().add(ant);
        robot = make<RobotCharacterCtrl>(*this, ant, 2, 2000, "Sekar");
        robot->setDirection(false);
        robot->setAttackTarget(self().icharacter());
        robot->downStart();
        // The casts give both entries one type, as the braced list demands. Both fighters report
        // to the same counters, so a robot's shot counts like Bimo's.
        for (CharacterCtrl* ctrl : {static_cast<CharacterCtrl*>(robot.get()), static_cast<CharacterCtrl*>(&self())}) {
            ctrl->slottingCompleteSignal.add(this, "reckon", [this](int, Landing& landing) { reckon(landing); });
            ctrl->actionCompeleteSignal.add(this, "over", [this] { ++shots; });
        }
    }
    SelfCharacterCtrl& self() { return *localController(); }
    // Every landing is counted, even one that hits nobody. A hit whose shooter or victim has no
    // controller is passed over.
    void reckon(const Landing& landing) {
        ++landings;
        if (landing.kind == Landing::blast) scene().blasted();
        for (const HitRow& hit : landing.hits) {
            ICharacterCtrl* from = scene().controllerOf(hit.shooter);
            ICharacterCtrl* to = scene().controllerOf(hit.victim);
            if (from && to) hurt().dropHp(*from, *to, hit.spill);
        }
    }
    bool isVersus() const override { return true; }
    // The robot was built on this world, so it goes first. It is null if begin never ran.
    void dispose() override {
        if (robot) robot->dispose();
        GameWorld::dispose();
    }
    Ref<RobotCharacterCtrl> robot;
    // A shot is one finished action, a landing is one shell: three volleys of three shells make
    // one shot and nine landings.
    int shots = 0, landings = 0;
};

struct DuelTest : testing::Test, Owner {
    // Named after the running test, so each test has a player's name of its own.
    Player player{std::string("duel-") + testing::UnitTest::GetInstance()->current_test_info()->name()};
    Ref<Duel> duel;

    void SetUp() override {
        player.complaints.expect("GameCopys.useProp");  // nobody answers
        useBattleViews();
        Assets::sAsset().enqueue("package:res/textures/0.5x/BT");
        Assets::sAsset().enqueueMap("map_1001");
        startWithoutLogin(player);
        // Name and experience are filled in by hand before the duel is built, since there is no
        // login to bring them.
        PlayerDataList::instance().selfData().babyName = "Bimo";
        PlayerDataList::instance().selfData().setExp(100);
        duel = make<Duel>();
        Display::game().stage().add(duel);
        run([&] { duel->begin(); });
        player.seconds(2);
    }
    void TearDown() override {
        run([&] { duel->dispose(); });
    }
    void run(const std::function<void()>& event) { FrameLoop::instance().run(event); }
    void pad(bool start, int direction) {
        run([&] { EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{start, direction}); });
    }
    // Shoots and plays on until the shot is over, with a picture now and then.
    void shoot(const std::string& name, double angle, double speed) {
        // Angle and speed are set first, in the same event as the shot that uses them.
        shoot(name, [&] {
            duel->self().controlCircle().setAngle(angle);
            duel->self().character()->velocity = speed;
            duel->self().shootInControlBar();
        });
    }
    void shoot(const std::string& name, const std::function<void()>& fire) {
        const int before = duel->shots;
        run(fire);
        // At most 89 rounds of 12 frames, which is 1068 frames. Starting at 10 keeps the number in
        // a picture's name at two digits, so the names sort in order; pictures come at 12, 15, 18
        // and so on.
        for (int i = 10; i < 99 && duel->shots == before; ++i) {
            player.frames(12);
            if (i % 3 == 0) player.picture(name + "-" + std::to_string(i));
        }
        // Exactly one more is asked for, so a shot that never ends and one that is counted twice
        // both fail.
        ASSERT_EQ(duel->shots, before + 1) << name;
    }
    void turn() {
        run([&] { duel->self().ctrlStart(true); });
        player.frames(2);
    }
};

TEST_F(DuelTest, WithEverythingThatAnAntCanDo) {
    SelfCharacterCtrl& self = duel->self();
    self.showVipIcon(3);
    turn();
    const double x = self.character()->x();
    const int points = self.actionPoint();
    pad(true, DirectionKeys::RIGHT);
    player.frames(15);
    player.picture("walk");
    pad(false, DirectionKeys::RIGHT);
    player.frames(5);
    // Fifteen frames of walking make 45, or 3 a frame, and the five frames after the release add
    // nothing. The points fall by about the same amount, give or take 3.
    EXPECT_EQ(self.character()->x(), x + 45);
    EXPECT_NEAR(self.actionPoint(), points - 45, 3);
    player.picture("aim");
    shoot("grenade", 55, 34);
    EXPECT_LT(duel->robot->hp(), 2000);

    turn();
    run([&] {
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{threeVolleys});
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{threeShells});
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{threeShells});  // only once a turn
    });
    player.seconds(1.5);
    player.picture("props");
    // The grenade has already been counted, so the count starts again for the nine.
    duel->landings = 0;
    shoot("nine", 50, 30);
    EXPECT_EQ(duel->landings, 9);

    turn();
    const double from = self.character()->x();
    // Taken before the plane is called, because calling it costs points at once, while the move
    // itself comes only with the shot.
    const int unspent = self.actionPoint();
    run([&] { self.usePlane(); });
    EXPECT_LT(self.actionPoint(), unspent);
    shoot("plane", 60, 22);
    player.seconds(0.5);
    player.picture("landed");
    EXPECT_GT(self.character()->x(), from + 100);

    run([&] { duel->robot->ctrlStart(true); });
    player.seconds(3.5);
    player.picture("robot");
    // The fourth shot is the robot's: the grenade, the nine and the plane were one each.
    player.waitFor("the robot's shot", [&] { return duel->shots == 4; });

    turn();
    run([&] {
        // With only 10 hp left, a single good hit is enough for the death that is checked at the
        // end. The bomb's value is filled before its signal is sent.
        duel->robot->setHp(10);
        duel->UILayer().setBombValue(100);
        duel->UILayer().bombSignal.dispatch();
    });
    shoot("anger", [&] { self.shootTargetInAuto(duel->robot->icharacter()); });
    player.seconds(1);
    player.picture("death");
    EXPECT_TRUE(duel->robot->isDie());
}

}  // namespace
}  // namespace solvane
