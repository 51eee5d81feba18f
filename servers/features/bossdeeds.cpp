// What ants do and suffer in a boss fight, and how it ends.
#include <algorithm>
#include <set>

#include "bossfights.h"
#include "copies.h"
#include "game/data/viptable.h"

namespace solvane::standin {

constexpr int cardsOnTheTable = 6, goodsAmongCards = 4;  // one of so many cards holds goods

// ---- a turn

void BossFightRules::move(Link& link, const toCopy::Move& told) {
    // Whoever moved is left out, as his own client has shown it already. Outside a fight there is
    // nobody to tell.
    if (const Place place = placeOf(*link.who))
        tell(*place.fight, fromCopy::Move{told.records, link.uid(), place.seat}, link.who);
}

// The gateway counts what was paid for.
void BossFightRules::useProp(Link& link, const toCopy::UseProp& told) {
    world.did(*link.who, {Deed::propUsed, 0, told.type});
    const Place place = placeOf(*link.who);
    // Only the ant whose turn it is may use a prop, and only while its power allows that type.
    if (!place.isShooter() || !place->power.mayUse(told.type)) return;
    const int health = place->power.useProp(told.type);
    for (const auto& [seat, ant] : place.fight->living()) {
        // heal300 reaches all living ants, other props only the user. Nobody rises above mostHp.
        if (seat == place.seat || told.type == heal300) ant->hp = std::min(ant->mostHp, ant->hp + health);
    }
    tell(*place.fight, fromCopy::UseProp{link.uid(), place.seat, told.type});
}

void BossFightRules::changeWeapon(Link& link, const toCopy::ChangeWeapon&) {
    const Place place = placeOf(*link.who);
    const int weapon = link.who->wornIn("weapon");
    if (!place || weapon == 0) return;
    // Blows are worked out from the attributes stored at the seat, so they must be read anew for
    // the new weapon to count. hp and mostHp stay as they are.
    place->attributes = world.attributes(*link.who);
    tell(*place.fight, fromCopy::ChangeWeapon{0, link.uid(), link.who->goods.at(weapon)});
}

void BossFightRules::bombPoint(Link& link, const toCopy::BombPoint& told) {
    const Place place = placeOf(*link.who);
    if (!place.isShooter() || !place->power.mayLand()) return;
    Fight& fight = *place.fight;
    const Fighter& shooter = fight.fighters.at(place.seat);
    // Never above fullTeam, so the scaling below can't make a blow weaker.
    const int team = std::min(static_cast<int>(fight.fighters.size()), BossSide::fullTeam);
    fromCopy::BombPoint landed{told.point_x, told.point_y, told.bullet, {}, place.seat};
    std::set<int> struck;  // a shell hurts nobody twice
    for (std::array<int, 8> row : told.hitArr) {
        const int seat = row[0];
        Combatant* victim = fight.at(seat);
        // The seat goes into struck last, after the checks for a missing or dead victim; a second
        // row for the same seat then ends here.
        if (!victim || victim->hp <= 0 || !struck.insert(seat).second) continue;
        Blow blow = world.strike(shooter.attributes, victim->attributes, shooter.power, row[1] != 0);
        // Fewer ants hit bosses harder to make up for those who aren't there: half a full team
        // does double the loss. Multiplying first keeps the whole-number division from losing more
        // than a fraction.
        if (seat >= BossSide::bossSeat) blow.loss = blow.loss * BossSide::fullTeam / team;
        // With 30 hp and a loss of 50, another ant drops to 0 but the shooter himself stays at 1.
        victim->hp = std::max(victim->hp - blow.loss, seat == place.seat ? 1 : 0);  // nobody kills himself
        // The last number of the row is overwritten with the shooter's seat before the others are
        // told.
        row[7] = place.seat;
        landed.hitArr.push_back({row, blow.loss, blow.critical});
    }
    tell(fight, landed);
    tell(fight, fromCopy::MonsterCount{fight.monsters.living()});
}

// A client speaks for its own ant only.
void BossFightRules::monsterAttack(Link& link, const toCopy::MonsterAttack& told) {
    const Place place = placeOf(*link.who);
    // A negative dropHp would heal, and a dead ant can't be hurt again.
    if (!place || told.siteId != place.seat || told.dropHp < 0 || place->hp <= 0) return;
    // This may go below 0, so death is tested as hp <= 0 and not as 0.
    place->hp -= told.dropHp;
    tell(*place.fight, fromCopy::MonsterAttack{told.attackSite, told.siteId, told.dropHp, told.isPow}, link.who);
    // The fight has to go on without a shooter who died; the death of any other ant leaves the
    // current turn alone.
    if (place.isShooter() && place->hp <= 0) goOn(*place.fight);
}

void BossFightRules::fell(Link& link, const toCopy::Dead&) {
    const Place place = placeOf(*link.who);
    if (!place) return;
    place->hp = 0;
    tell(*place.fight, fromCopy::Dead{link.uid(), place.seat}, link.who);
    if (place.isShooter()) goOn(*place.fight);
}

// ---- the end

// Of several losses only the first pays.
void BossFightRules::gameOver(Fight& fight, bool isWon) {
    // A win doesn't touch wasLost. Lost, relived and lost again pays once; a win after that still
    // pays in full.
    const bool pays = isWon || !std::exchange(fight.wasLost, true);
    enter(fight, isWon ? won : lost);
    for (auto& [seat, fighter] : fight.fighters) {
        Account& who = *fighter.who;
        const int exp = pays ? world.reward(isWon ? "boss won" : "boss lost", who.level()).exp : 0;
        who.exp += exp;
        if (isWon) fighter.cards = 1 + VipTable::amount(VipTable::BT_TURN_CARD, who.vipLevel);
        // The exp is added even for a player whose line to the copy server is gone; only the
        // message is skipped.
        if (Link* link = copy().linkOf(&who)) link->send(fromCopy::GameOver{isWon, exp});
    }
}

bool BossFightRules::mayRelive(const Account& account) {
    const Place place = placeOf(account);
    // A lost fight still allows it, which is how a beaten team gets another try; a won one
    // doesn't.
    return place && !place.isIn(won) && place->hp <= 0;
}

void BossFightRules::reliveForCoins(Link& link, const toCopy::ReliveInBossRoom&) {
    // payRelive comes second, so that no coins are asked of somebody who may not relive.
    if (mayRelive(*link.who) && other<CopyRules>().payRelive(*link.who)) return relive(link);
    link.send(fromCopy::ReliveInBossRoom{0, static_cast<std::uint32_t>(link.who->coin)});
}

void BossFightRules::relive(Link& link) {
    // The place isn't tested here: callers must have asked mayRelive first.
    const Place place = placeOf(*link.who);
    Fight& fight = *place.fight;
    const auto [x, y] = fight.monsters.spots("start").at(place.seat);
    place->hp = place->mostHp;
    link.send(fromCopy::ReliveInBossRoom{1, static_cast<std::uint32_t>(link.who->coin), x, y});
    tell(fight, fromCopy::OtherRelives{link.uid(), place.seat, x, y}, link.who);
    // After a loss no turn is running, so the players get a new one. In a fight still under way
    // the turn stays with whoever has it.
    if (fight.step == lost) playersTurn(fight);
}

// Who reaches for a card that another has just turned gets the next.
void BossFightRules::luckyDraw(Link& link, const toCopy::LuckyDraw& asked) {
    const Place place = placeOf(*link.who);
    // The check for a full table also keeps the search for a free card below from running for
    // ever.
    if (!place || place->cards == 0 || place.fight->turned.size() == cardsOnTheTable) return;
    --place->cards;
    fromCopy::LuckyDraw card;
    card.uid = link.uid();
    // The number is brought into 0 to 5, then moves up past turned cards and wraps round: with 5
    // and 0 taken, a reach for 5 gets 1.
    card.cardNum = std::clamp(asked.cardNum, 0, cardsOnTheTable - 1);
    while (!place.fight->turned.insert(card.cardNum).second) card.cardNum = (card.cardNum + 1) % cardsOnTheTable;
    const Reward prize = world.reward("boss won", link.who->level());
    // A card holds goods or gold, not both. When the reward has no goods, every card holds gold.
    if (!prize.goods.empty() && world.roll(goodsAmongCards - 1) == 0) {
        const GoodsRecord goods = world.give(*link.who, prize.goods.front());
        card.typeID = goods.typeID;
        card.frameID = goods.frameID;
        card.hasItem = 1;
        link.send(fromCopy::GoodsWon{goods});
    } else {
        card.goldCount = prize.gold;
        link.who->gold += prize.gold;
    }
    // Everybody is told, the player who drew included, since the card may not be the one he
    // reached for.
    tell(*place.fight, card);
}

}  // namespace solvane::standin
