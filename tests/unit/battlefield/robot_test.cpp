// The duel against a robot, from its first turn to the cards.
#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/robotbattlefield.h"
#include "game/data/playerdatalist.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

TEST(RobotFight, FromTheFirstTurnToTheCards) {
    Arena arena("robotfight");
    Player& player = arena.player;
    arena.addPlayer(1002, 2, "Sekar", true);
    PlayerDataList::instance().bornPoint = {{620, 100}, {620, 100}, {860, 100}, {860, 100}};
    auto& world = arena.show<RobotBattlefield>("ROBOTBATTLEFIELD");
    ICharacterCtrl* robot = world.scene().controllerOf(2);
    world.localController()->slottingCompleteSignal.add(&arena, "debug", [&](int, Landing& l) {
        std::printf("landed %d at %f %f hits %zu; robot %f %f hp %d\n", l.kind, l.x, l.y, l.hits.size(),
                    robot->icharacter()->position().x, robot->icharacter()->position().y, robot->hp());
    });
    player.waitFor("shootBtn");
    player.tap("skillBtn");
    player.seconds(0.3);
    player.picture("picker");
    player.tap("weaponBtn");
    player.picture("weapons");
    player.tap("closeBtn");
    arena.fire(0.14);
    player.seconds(4);
    EXPECT_LT(robot->hp(), dynamic_cast<CharacterCtrl*>(robot)->maxHp());
    player.picture("hurt");
    player.seconds(1);
    arena.film("robot", 9, 15);
    player.waitFor("shootBtn");
    robot->setHp(1);
    arena.fire(0.14);
    arena.film("death", 5, 10);
    fromBattle::GameOver over;
    over.winner = 0;
    over.list = {{0, 128, 24, {}}, {2, 42, 0, {}}};
    arena.tell(over);
    arena.film("over", 6, 10);
    player.waitFor("the result", [&] { return player.reads("+128"); });
    player.seconds(1);
    player.picture("result");
    player.seconds(5);
    arena.film("cards", 2, 6);
    fromBattle::LuckyDraw card;
    card.uid = 7;
    card.cardNum = 3;
    card.goldCount = 250;
    card.uname = "Bimo";
    arena.tell(card);
    card.uid = 8;
    card.cardNum = 7;
    card.goldCount = 0;
    card.hasItem = 1;
    card.typeID = 11;
    card.frameID = 1021;
    card.uname = "Sekar";
    arena.tell(card);
    arena.film("turned", 1, 6);
    player.seconds(10);
    player.picture("end");
}

}  // namespace
}  // namespace solvane
