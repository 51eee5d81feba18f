// A fight of players as one client sees it, with a server that says what the test wants.
#include <nlohmann/json.hpp>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/battlefield.h"
#include "game/data/playerdatalist.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

fromBattle::SetSender turn(int seat) {
    fromBattle::SetSender message;
    message.siteID = seat;
    return message;
}

Records records(std::initializer_list<ActionRecord> list) {
    return std::make_shared<const Value>(actionsToValue(ActionRecords(list)));
}

TEST(Versus, TurnsOfBothSides) {
    Arena arena("versus");
    Player& player = arena.player;
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    arena.tell(turn(2));
    player.seconds(1.6);
    auto* other = dynamic_cast<CharacterCtrl*>(arena.world().scene().controllerOf(2));
    const double x = other->character()->x(), y = other->character()->y();
    fromBattle::Move move;
    move.siteID = 2;
    move.records = records({{ActionRecord::aim, x, y, true, 135, 20}, {ActionRecord::shot, x, y, true, 135, 30}});
    arena.tell(move);
    player.seconds(1);
    EXPECT_NE(other->status(), CharacterCtrl::SHOOT);  // waits for its landing
    fromBattle::BombPoint impact;
    impact.x = 500;
    impact.y = 700;
    impact.bullet = 200;
    impact.hits = {{0, 120, 0, 0, 0, 0}};
    impact.senderSiteID = 2;
    arena.tell(impact);
    arena.film("other", 6, 10);
    arena.tell(turn(0));
    player.waitFor("shootBtn");
    player.picture("own");
    arena.fire(0.3);
    arena.film("shot", 5, 15);
}

}  // namespace
}  // namespace solvane
