// Fights of players, from the first landing to the cards. The clients say where shells land and whom they reach;
// losses, turns and the end are decided here.
#include <algorithm>

#include "battlehost.h"
#include "features/weddings.h"
#include "game/data/viptable.h"
#include "platform/base/numbers.h"

namespace solvane::standin {

// The gauge runs from 0 to 100. Ten turns of one's own fill it from empty, two gauge props do so
// at once, and blows received add their share in the BombPoint handler.
constexpr int angerOfTurn = 10, angerOfProp = 50, mostAnger = 100;
constexpr int cardsOfARow = 6;
constexpr int itemsAmongCards = 4;  // one of so many cards holds goods
constexpr int vipWithSecondCard = 3;
// Seats 0 and 1 are team 0, seats 2 and 3 team 1, so this order lets the teams take turns. Absent
// seats are passed over by whoever walks it.
constexpr std::array<int, 4> turnOrder = {0, 2, 1, 3};

// The clients draw everybody's place with the seed. Mates get two places, not the same one.
static bool keepsMatesApart(int seed) {
    SeededRandom places;
    places.setNext(seed);
    // Each call uses up two draws, so the first pair of numbers speaks for one team and the second
    // for the other. Draws of 0, 1, 1, 0 pass; 0, 1, 1, 1 fail, since the second pair would share
    // a place.
    const auto differ = [&] { return places.draw(0, 1) != places.draw(0, 1); };
    const bool left = differ(), right = differ();
    return left && right;
}

// Against robots the clients run the fight, so they only get a start message and no health, gauge
// or timer is set up here. Between players, each seat gets fresh values, and the first turn waits
// for the landings.
void BattleHost::begin(Room& room) {
    room.state = fighting;
    // The count moves on here, in startTurn, gameOver and afterFight. Here and in startTurn that
    // comes before the delayed call is set, and that order has to stay.
    ++room.steps;
    if (room.robots) return tell(room, fromBattle::TeamRobotFightStart{});
    fromBattle::GameStart start;
    start.seed = world_.roll(1000000);
    while (!keepsMatesApart(start.seed)) ++start.seed;
    for (auto& [seat, ant] : room.seats) {
        ant.attributes = ant.who->wornIn("weapon") == 0 ? plainRoleAttr : world_.attributes(*ant.who);
        // mostHp stays as it is through the fight: it caps healing and is the measure for the
        // anger that a blow brings.
        ant.hp = ant.mostHp = world_.player(*ant.who)->HP();
        ant.anger = 0;
        ant.landed = ant.hasHit = false;
        start.hps.push_back({seat, ant.hp});
    }
    tell(room, start);
    // Starts the fight even if a client never reports its landing. Usually the last Landed message
    // gets there sooner.
    after(room, patience.landing, [this](Room& slow) { firstTurn(slow); });
}

// A second report from the same seat is dropped, so only the one that completes the set can start
// the first turn.
void BattleHost::on(Link& link, const toBattle::Landed&) {
    const Place place = placeOf(link);
    if (!place || place.room->state != fighting || place.room->robots || place->landed) return;
    place->landed = true;
    for (const auto& [seat, ant] : place.room->seats) {
        if (!ant.landed) return;
    }
    firstTurn(*place.room);
}

// Draws one of the occupied seats. With seats 0 and 2 taken and a roll of 1, seat 0 uses up the
// skip and seat 2 begins. Empty seats don't count, as the first half of the condition stops them
// before skip goes down.
void BattleHost::firstTurn(Room& room) {
    int skip = world_.roll(static_cast<int>(room.seats.size()) - 1);
    for (int seat : turnOrder) {
        if (room.seats.contains(seat) && skip-- == 0) return startTurn(room, seat);
    }
}

// Opens the turn of a seat. The marks of who has seen the last action are wiped for everybody,
// while power and the turn's anger concern only the seat that is to shoot.
void BattleHost::startTurn(Room& room, int seat) {
    ++room.steps;
    room.turn = seat;
    room.shot = false;
    fromBattle::SetSender turn{seat, world_.roll(10), {}};
    for (auto& [site, ant] : room.seats) {
        ant.seen = false;
        turn.siteData.push_back({site, ant.hp, static_cast<int>(ant.attributes[7])});
    }
    Seat& own = room.seats.at(seat);
    // Whatever props added to the power before this turn is gone now, so they have to be used
    // within the turn to help its shot.
    own.power = {};
    own.anger = std::min(mostAnger, own.anger + angerOfTurn);
    tell(room, turn);
    own.link->send(fromBattle::Anger{own.anger});
    after(room, patience.turn, [this](Room& slow) { endTurn(slow); });
}

// Looks for a winner first, then hands the turn to the next living seat. With only 0 and 2 alive
// and the turn at 2, it tries 1 and 3 in vain and comes to 0.
void BattleHost::endTurn(Room& room) {
    if (const int team = winner(room); team >= 0) return gameOver(room, team);
    const auto now = std::find(turnOrder.begin(), turnOrder.end(), room.turn) - turnOrder.begin();
    for (int i = 1; i <= 4; ++i) {
        const int seat = turnOrder[(now + i) % 4];
        if (room.lives(seat)) return startTurn(room, seat);
    }
}

// Gives the winning team, or -1 while both have somebody alive. Should both be out at the same
// time, the first test decides for team 0.
int BattleHost::winner(const Room& room) {
    if (!room.lives(2) && !room.lives(3)) return 0;
    return !room.lives(0) && !room.lives(1) ? 1 : -1;
}

void BattleHost::on(Link& link, const toBattle::Move& told) {
    if (const Place place = placeOf(link); place && !place.room->robots) {
        tell(*place.room, fromBattle::Move{told.records, place.seat}, &link);
    }
}

void BattleHost::on(Link& link, const toBattle::UseProp& told) {
    // The deed and the payment come before the checks of the room, so that a prop used in the
    // arena counts as well. A plane is entered under a number of its own.
    world_.did(*link.who, {Deed::propUsed, 0, told.type == planeCard ? int(planeFlight) : told.type});
    auto& props = link.who->props;
    // Erases a single copy; others of the same type stay in the pack.
    if (auto paid = std::find(props.begin(), props.end(), told.type); paid != props.end()) props.erase(paid);
    const Place place = placeOf(link);  // none in the arena
    // Health is asked only between players, because begin() doesn't set it for a fight against
    // robots.
    if (!place || place.room->state != fighting || (!place.room->robots && place->hp <= 0)) return;
    if (!place.room->robots && !place->power.mayUse(told.type)) return;
    if (told.type == angerShot && !place.room->robots) {
        if (place->anger < mostAnger) return;  // only a full gauge can be fired
        place->anger = 0;
        link.send(fromBattle::Anger{0});
    }
    const int health = place->power.useProp(told.type);
    // Healing stops at the health of the start: 950 of 1000 with 200 added gives 1000.
    place->hp = std::min(place->mostHp, place->hp + health);
    if (told.type == moreAnger) {
        place->anger = std::min(mostAnger, place->anger + angerOfProp);
        link.send(fromBattle::Anger{place->anger});
    }
    tell(*place.room, fromBattle::UseProp{link.who->mid, told.type}, &link);
}

// Takes a shot of the player whose turn it is and works out the losses for the seats that the
// client names. The turn doesn't end here but when the clients have seen the action.
void BattleHost::on(Link& link, const toBattle::BombPoint& told) {
    const Place place = placeOf(link);
    if (!place || place.room->state != fighting || place.room->robots || place.room->turn != place.seat) return;
    if (!place->power.mayLand()) return;
    // From here on ActionComplete counts for this turn, and Overtime can no longer cut it short.
    place.room->shot = true;
    fromBattle::BombPoint landed{told.point_x, told.point_y, told.bullet, {}, place.seat};
    std::set<int> struck;  // a shell hurts nobody twice
    for (const auto& row : told.hitArr) {
        if (!place.room->seats.contains(row[0]) || !struck.insert(row[0]).second) continue;
        Seat& victim = place.room->seats.at(row[0]);
        const Blow blow = world_.strike(place->attributes, victim.attributes, place->power, row[1] != 0);
        const bool isOwn = row[0] == place.seat;  // nobody kills himself
        // With 30 health left, a loss of 50 leaves 1 if the shell is one's own and 0 if it is
        // another's. The message below still tells the full 50.
        victim.hp = std::max(victim.hp - blow.loss, isOwn ? 1 : 0);
        // The victim gains the lost percentage of its full health: 250 of 1000 adds 25. The lower
        // bound of 1 keeps the division from failing on zero.
        victim.anger = std::min(mostAnger, victim.anger + blow.loss * 100 / std::max(1, victim.mostHp));
        victim.link->send(fromBattle::Anger{victim.anger});
        // A hit on a mate counts too. gameOver gives cards only to those with this mark.
        if (!isOwn) place->hasHit = true;
        landed.hitArr.push_back({row[0], blow.loss, blow.critical, 0, 0, 0});
    }
    tell(*place.room, landed);
}

// Every client says when it has seen an action to its end. Before the shot of this turn it speaks of the last one.
void BattleHost::on(Link& link, const toBattle::ActionComplete&) {
    const Place place = placeOf(link);
    if (!place || place.room->state != fighting || place.room->robots || !place.room->shot) return;
    // Has to be asked before this seat is marked, or it would never be true. That way the wait for
    // the stragglers is started once in a turn.
    const bool isFirst = std::ranges::none_of(place.room->seats, [](const auto& each) { return each.second.seen; });
    place->seen = true;
    if (isFirst) after(*place.room, patience.stragglers, [this](Room& slow) { endTurn(slow); });
    checkSeen(*place.room);
}

// Ends the turn as soon as no seat is missing. Outside a fight or before a shot it does nothing,
// so old marks can't end a turn.
void BattleHost::checkSeen(Room& room) {
    if (room.state != fighting || !room.shot) return;
    if (std::ranges::all_of(room.seats, [](const auto& each) { return each.second.seen; })) endTurn(room);
}

// Only the player whose turn it is can give it up, and only without a shot; after one, the turn
// ends through ActionComplete.
void BattleHost::on(Link& link, const toBattle::Overtime&) {
    const Place place = placeOf(link);
    if (!place || place.room->state != fighting || place.room->robots) return;
    if (place.room->turn == place.seat && !place.room->shot) endTurn(*place.room);
}

void BattleHost::on(Link& link, const toBattle::FellOff&) {
    const Place place = placeOf(link);
    if (!place || place.room->state != fighting || place.room->robots) return;
    // The winner is looked for only in endTurn, so a fall that decides the fight shows when the
    // running turn ends.
    place->hp = 0;
    if (place.room->turn == place.seat) place.room->shot = true;  // the turn ends with it
    tell(*place.room, fromBattle::DropDead{link.who->mid});
}

void BattleHost::on(Link& link, const toBattle::ChangeWeapon&) {
    const Place place = placeOf(link);
    const int weapon = link.who->wornIn("weapon");
    if (!place || weapon == 0) return;
    // Attributes are a copy taken in begin(), so a new weapon has no effect on blows until they
    // are taken anew.
    place->attributes = world_.attributes(*link.who);
    tell(*place.room, fromBattle::ChangeWeapon{0, link.who->mid, link.who->goods.at(weapon)});
}

// ---- Fights against robots: the clients say how they end

void BattleHost::on(Link& link, const toBattle::FightData& told) {
    if (const Place place = placeOf(link)) tell(*place.room, fromBattle::FightData{told.message});
}

// The client reports only whether the player lost. The player sits on team 0's side, so a loss is
// entered as a win of team 1.
void BattleHost::on(Link& link, const toBattle::RobotFightOver& told) {
    const Place place = placeOf(link);
    if (!place || !place.room->robots || place.room->state != fighting) return;
    place->hasHit = told.damage > 0;
    gameOver(*place.room, told.lost != 0 ? 1 : 0);
}

// Only the owner's report is heard, since it speaks for all seats and a second one would find the
// fight over. The damage is listed by seat number.
void BattleHost::on(Link& link, const toBattle::TeamRobotFightOver& told) {
    const Place place = placeOf(link);
    if (!place || !place.room->robots || place.room->state != fighting || place.seat != place.room->owner) return;
    for (auto& [seat, ant] : place.room->seats) ant.hasHit = told.damage[seat] > 0;
    gameOver(*place.room, told.winner != 0 ? 1 : 0);
}

// ---- The end

void BattleHost::gameOver(Room& room, int team) {
    // Leaving the state of fighting first makes late shots and reports fall through. The cleared
    // set of turned cards belongs to this deal alone.
    room.state = dealing;
    room.turned.clear();
    ++room.steps;
    fromBattle::GameOver over{team, {}, 0};
    for (auto& [seat, ant] : room.seats) {
        const bool won = seat / 2 == team;
        const bool isDuel = room.type == 0, isMatched = room.mode == 0;
        world_.did(*ant.who, {room.robots && !isDuel ? Deed::teamRobotFightPlayed : Deed::fightPlayed});
        if (won && (room.robots || isMatched)) world_.did(*ant.who, {isDuel ? Deed::duelWon : Deed::teamFightWon});
        // Flipping the lowest bit finds the mate: 0 and 1 belong together, as do 2 and 3.
        const auto mate = room.seats.find(seat ^ 1);
        if (mate != room.seats.end() && world_.features.get<WeddingRules>().areCouple(*ant.who, *mate->second.who)) {
            world_.did(*ant.who, {Deed::foughtBesidePartner});
            if (won) world_.did(*ant.who, {Deed::wonBesidePartner});
        }
        ant.prize = world_.reward(won ? "duel won" : "duel lost", ant.who->level());
        // The bonus is a percentage, rounded down: 200 experience with an amount of 15 gives 30,
        // and the player gets 230. It is also told apart in the list.
        const int bonus = ant.prize.exp * VipTable::amount(VipTable::BT_EXP_ADD, ant.who->vipLevel) / 100;
        ant.prize.exp += bonus;
        // Only experience is paid at once. The gold waits in ant.prize until drawCard hands it
        // out.
        ant.who->exp += ant.prize.exp;
        ++(won ? ant.who->win : ant.who->fail);
        ant.cards = !ant.hasHit ? 0 : ant.who->vipLevel >= vipWithSecondCard ? 2 : 1;
        over.list.push_back({.siteID = seat, .exp = ant.prize.exp, .expApart = bonus});
    }
    tell(room, over);
}

// Turns one card for a player who has any left. Both rows draw on the same count, and every card
// without goods pays the prize's whole gold, so two such cards pay it twice.
template <class Card>
void BattleHost::drawCard(Link& link, int number) {
    const Place place = placeOf(link);
    if (!place || place->cards == 0) return;
    --place->cards;
    Card card;
    card.uid = link.who->mid;
    card.cardNum = number;
    // Who reaches for a card that another has just turned gets the next of its row.
    const int row = number / cardsOfARow * cardsOfARow;
    // The search stays in its row of six. In the row from 6 to 11, a taken 8 leads to 9 and a
    // taken 11 back to 6; after six tries it gives up.
    for (int i = 0; i < cardsOfARow && !place.room->turned.insert(card.cardNum).second; ++i)
        card.cardNum = row + (card.cardNum + 1) % cardsOfARow;
    if (world_.roll(itemsAmongCards - 1) == 0) {
        const GoodsRecord goods = world_.give(*link.who, {15, 1013, 1});
        card.typeID = goods.typeID;
        card.frameID = goods.frameID;
        card.hasItem = 1;
        link.send(fromBattle::GoodsWon{goods});
    } else {
        card.goldCount = place->prize.gold;
        link.who->gold += card.goldCount;
    }
    tell(*place.room, card);
}

void BattleHost::on(Link& link, const toBattle::LuckyDraw& asked) {
    // The plain row has the numbers 0 to 5; anything outside is moved to the nearest of them, as
    // it is to 6 to 11 for the second row.
    drawCard<fromBattle::LuckyDraw>(link, std::clamp(asked.cardNum, 0, 5));
}
void BattleHost::on(Link& link, const toBattle::VipLuckyDraw& asked) {
    drawCard<fromBattle::VipLuckyDraw>(link, std::clamp(asked.cardNum, 6, 11));
}

void BattleHost::on(Link& link, const toBattle::CardsOver&) {
    if (const Place place = placeOf(link); place && place.room->state == dealing) afterFight(*place.room);
    // The place is looked up again because afterFight may have moved the player to another room or
    // seat.
    if (const Place place = placeOf(link)) tellRoom(*place.room, link);
}

// Brings the room back to waiting. Teams that were matched part here: those on seats 2 and 3 get a
// room of their own, while a room of mode 1 stays together.
void BattleHost::afterFight(Room& room, bool stayReady) {
    room.state = waiting;
    ++room.steps;
    room.robots = false;
    // Goes before the split, so that no seat without a player becomes an owner or keeps a room
    // open.
    std::erase_if(room.seats, [](const auto& each) { return !each.second.link; });
    for (auto& [seat, player] : room.seats) {
        player.loaded = false;
        if (!stayReady) player.ready = false;
    }
    const auto guests = room.seats.lower_bound(2);
    if (room.mode == 1 || guests == room.seats.end()) return;
    // If nobody is left on seats 0 and 1, the second team stays in this room instead of leaving an
    // empty one behind.
    Room& other = guests == room.seats.begin() ? room : open(room.type, 0, "");
    changeTeam(room, 1, other);
    // Seats are sorted by number, so the lowest one taken becomes the owner's in either room.
    for (Room* each : {&room, &other}) each->owner = each->seats.begin()->first;
}

}  // namespace solvane::standin
