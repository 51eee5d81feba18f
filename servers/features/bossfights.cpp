/*
 * Runs the turns of team fights against a boss as a state machine with one Fight for each room.
 * begin seats the team and enters the first step. A step ends when all fighters have shown it,
 * when its shooter leaves or when a timer from goOnAfter fires; goOn then picks what follows.
 * enter gives the step a new number, which makes timers of earlier steps void. The handlers at the
 * end find the sender's Place, and those that report a step as shown count only if they fit the
 * running one. A Place points into fights_, so it is void once its fight or fighter is erased.
 */
#include "bossfights.h"

#include <algorithm>

#include "game/net/messages/teamroom.h"
#include "teamrooms.h"

namespace solvane::standin {

enum Side { players, monsters };  // as SwitchControl tells them

BossFightRules::BossFightRules(Stage& stage) : Feature(stage) {
    onCopy(&BossFightRules::mapProgress);
    onCopy(&BossFightRules::mapLoaded);
    onCopy(&BossFightRules::bornPoints);
    onCopy(&BossFightRules::bossBornPoints);
    onCopy(&BossFightRules::firstShot);
    onCopy(&BossFightRules::actionComplete);
    onCopy(&BossFightRules::showComplete);
    onCopy(&BossFightRules::monstersShown);
    onCopy(&BossFightRules::giveUp);
    onCopy(&BossFightRules::move);
    onCopy(&BossFightRules::useProp);
    onCopy(&BossFightRules::changeWeapon);
    onCopy(&BossFightRules::bombPoint);
    onCopy(&BossFightRules::monsterAttack);
    onCopy(&BossFightRules::fell);
    onCopy(&BossFightRules::reliveForCoins);
    onCopy(&BossFightRules::luckyDraw);
}

// ---- who takes part

std::map<int, Combatant*> BossFightRules::Fight::living() {
    // The pointers lead into fighters and stay valid while others come or go, but not once their
    // own fighter is erased.
    std::map<int, Combatant*> ants;
    for (auto& [seat, fighter] : fighters) {
        if (fighter.hp > 0) ants[seat] = &fighter;
    }
    return ants;
}

Combatant* BossFightRules::Fight::at(int seat) {
    // Ants sit below BossSide::bossSeat and monsters from there on, so one number names either.
    // The seat of an ant who has left falls through to the monsters, who know no such seat, and
    // gives null.
    return fighters.contains(seat) ? &fighters.at(seat) : monsters.at(seat);
}

BossFightRules::Place BossFightRules::placeOf(const Account& account) {
    for (auto& [room, fight] : fights_) {
        for (const auto& [seat, fighter] : fight.fighters) {
            if (fighter.who == &account) return {&fight, seat};
        }
    }
    return {};
}

Combatant* BossFightRules::combatant(const Account& with, int seat) {
    const Place place = placeOf(with);
    return place ? place.fight->at(seat) : nullptr;
}

void BossFightRules::begin(int room, const Ref<CopyDetailData>& stage, const Team& team) {
    // Expects a room without a fight, since emplace would keep the old one with its old boss.
    Fight& fight = fights_.emplace(room, Fight{room, stage, BossSide(world, *stage)}).first->second;
    fromCopy::StartGame start;
    for (int seat = 0; seat < std::ssize(team); ++seat) {
        Account* who = team[seat];
        if (!who) continue;
        Fighter& fighter = fight.fighters[seat];
        fighter.who = who;
        fighter.attributes = world.attributes(*who);
        fighter.hp = fighter.mostHp = world.player(*who)->HP();
        start.playerInfoArr.push_back({who->mid, seat, fighter.hp});
    }
    // Only now, since tell reaches those who are already among the fighters and the list of
    // players must be complete.
    tell(fight, start);
    enter(fight, loading);
}

void BossFightRules::withdraw(const Account& account) {
    const Place place = placeOf(account);
    if (!place) return;
    Fight& fight = *place.fight;
    // Asked before the erasure, because isShooter looks at the fight as it stands with him.
    const bool wasShooter = place.isShooter();
    fight.fighters.erase(place.seat);
    // The number is copied because fight.room dies with the fight that is being erased.
    if (fight.fighters.empty()) return void(fights_.erase(int{fight.room}));
    if (fight.step == lost) tell(fight, fromCopy::PlayerExits{account.mid, place.seat});  // it may go on without him
    // Without its shooter a turn has nothing left to wait for, and goOnAfter relies on the shooter
    // being among the fighters during shooting. Anyone else may have been the last one awaited.
    wasShooter ? goOn(fight) : goOnIfShown(fight);
}

// ---- steps

void BossFightRules::enter(Fight& fight, Step step) {
    fight.step = step;
    // Counted over all fights and not within one, so that a timer of a finished fight can't match
    // a later fight in the same room.
    fight.steps = ++steps_;
    fight.gaveUp = false;
    for (auto& [seat, fighter] : fight.fighters) fighter.hasShown = false;
    goOnAfter(fight, step == loading ? patience().maps : patience().turn);
}

void BossFightRules::goOnAfter(Fight& fight, double seconds) {
    // Holds the room's number and not the fight, which may be gone when the time is up. Several
    // timers may run for one step; the first to fire moves the fight on, and the others then find
    // another number.
    later(seconds, [this, room = fight.room, steps = fight.steps] {
        const auto found = fights_.find(room);
        if (found == fights_.end() || found->second.steps != steps) return;
        Fight& slow = found->second;
        // The others are told of a timeout only if the shooter himself was silent, not if the
        // fight merely waited for slow spectators.
        if (slow.step == shooting && !slow.fighters.at(slow.shooter).hasShown)
            tell(slow, fromCopy::Timeout{slow.fighters.at(slow.shooter).who->mid, slow.shooter});
        goOn(slow);
    });
}

// A word about a shot may belong to the turn before: only the shooter's says that this one is over.
void BossFightRules::shown(const Place& place) {
    place->hasShown = true;
    const bool isOver = !place.isIn(shooting) || place.isShooter();
    // Once a word shows that the step is over, the rest get only the stragglers' time instead of
    // the full patience. Maps may load at very different speeds, so loading keeps its long wait.
    if (isOver && !place.isIn(loading)) goOnAfter(*place.fight, patience().stragglers);
    goOnIfShown(*place.fight);
}

void BossFightRules::goOnIfShown(Fight& fight) {
    if (std::ranges::all_of(fight.fighters, [](const auto& each) { return each.second.hasShown; })) goOn(fight);
}

void BossFightRules::goOn(Fight& fight) {
    switch (fight.step) {
        // The end of loading is the one place where silence costs a player his seat. In the later
        // steps the fight goes on with him.
        case loading:
            return dropLateComers(fight.room);
        case placing:
        case monstersActing:
            return playersTurn(fight);
        case shooting:
            return nextTurn(fight);
        case lost:
        // After the end the timer set by enter still comes here and must change nothing.
        case won:
            return;
    }
}

// Takes the room's number: the fight may end with the last who goes.
void BossFightRules::dropLateComers(int room) {
    // Collected first, because leaving may erase fighters and so break the loop over them.
    std::vector<Account*> late;
    for (const auto& [seat, fighter] : fights_.at(room).fighters) {
        if (fighter.hasShown) continue;
        late.push_back(fighter.who);
        tell(fights_.at(room), fromCopy::PlayerExits{fighter.who->mid, seat});  // also to himself
    }
    // Before anyone leaves: enter clears hasShown. Were the step still loading, the first
    // withdrawal could leave only players who have shown it, and goOnIfShown would start this
    // method again from within.
    enter(fights_.at(room), placing);
    for (Account* who : late) other<TeamRoomRules>().leave(*who);
    if (isRunning(room)) tell(fights_.at(room), fromCopy::FightBegins{});
}

void BossFightRules::playersTurn(Fight& fight) {
    tell(fight, fromCopy::SwitchControl{players});
    // No seat is below 0, so upper_bound in nextTurn finds the first living ant of the round.
    fight.shooter = -1;
    nextTurn(fight);
}

void BossFightRules::nextTurn(Fight& fight) {
    const std::map<int, Combatant*> living = fight.living();
    // The boss is looked at first: if he and the last ant fall together, the fight is won. Helpers
    // still alive don't matter. This also ensures that monstersTurn gets at least one living ant
    // to aim at.
    if (fight.monsters.isBeaten() || living.empty()) return gameOver(fight, fight.monsters.isBeaten());
    // Searches by seat number, so it works even if the last shooter has died or left. With seats
    // 0, 2 and 3 alive, 0 is followed by 2, then by 3, and after 3 the monsters act.
    const auto next = living.upper_bound(fight.shooter);
    if (next == living.end()) return monstersTurn(fight);
    tell(fight, fromCopy::Shooter{fight.shooter, next->first});
    fight.shooter = next->first;
    // What was told of the power in an earlier turn must not count for this one.
    fight.fighters.at(fight.shooter).power = {};
    enter(fight, shooting);
}

void BossFightRules::monstersTurn(Fight& fight) {
    // −1 leaves the choice to the weights in BossSide::choose.
    int skill = -1;
    if (!nextSkills.empty()) {
        skill = nextSkills.front();
        nextSkills.pop_front();
    }
    // The health is taken here at once, while clients have yet to show the attack. The team's size
    // counts its dead too, so a blow doesn't weaken as ants fall. The count of monsters follows
    // afterwards so that it includes helpers just called.
    tell(fight, fight.monsters.attack(fight.living(), static_cast<int>(fight.fighters.size()), skill));
    tell(fight, fromCopy::MonsterCount{fight.monsters.living()});
    tell(fight, fromCopy::SwitchControl{monsters});
    enter(fight, monstersActing);
}

// ---- what clients say of the steps

void BossFightRules::mapProgress(Link& link, const toCopy::MapProgress& told) {
    if (const Place place = placeOf(*link.who))
        tell(*place.fight, fromCopy::MapProgress{link.uid(), place.seat, told.percent});
}

void BossFightRules::mapLoaded(Link& link, const toCopy::MapLoaded&) {
    if (const Place place = placeOf(*link.who); place.isIn(loading)) shown(place);
}

void BossFightRules::bornPoints(Link& link, const toCopy::BornPoints&) {
    const Place place = placeOf(*link.who);
    // A client without a fight still gets an answer, an empty one.
    link.send(place ? fromCopy::BornPoints{place.fight->monsters.spots("start")} : fromCopy::BornPoints{});
}

void BossFightRules::bossBornPoints(Link& link, const toCopy::BossBornPoints&) {
    const Place place = placeOf(*link.who);
    link.send(place ? fromCopy::BossBornPoints{place.fight->monsters.spotsOfStates()} : fromCopy::BossBornPoints{});
}

void BossFightRules::firstShot(Link& link, const toCopy::FirstShot&) {
    if (const Place place = placeOf(*link.who); place.isIn(placing)) shown(place);
}

void BossFightRules::actionComplete(Link& link, const toCopy::ActionComplete&) {
    if (const Place place = placeOf(*link.who); place.isShooter()) shown(place);
}

void BossFightRules::showComplete(Link& link, const toCopy::ShowComplete&) {
    const Place place = placeOf(*link.who);
    // The shooter normally ends his turn with actionComplete, and this word of his counts only
    // after he gave up. From the others it means that they have seen the shot.
    if (place.isIn(shooting) && (!place.isShooter() || place.fight->gaveUp)) shown(place);
}

void BossFightRules::monstersShown(Link& link, const toCopy::MonstersShown&) {
    if (const Place place = placeOf(*link.who); place.isIn(monstersActing)) shown(place);
}

void BossFightRules::giveUp(Link& link, const toCopy::GiveUp&) {
    const Place place = placeOf(*link.who);
    // exchange lets the first word through and drops repeats until enter clears the mark. Giving
    // up doesn't end the turn by itself: that takes the shooter's showComplete or the timer.
    if (!place.isShooter() || std::exchange(place.fight->gaveUp, true)) return;
    tell(*place.fight, fromCopy::GiveUp{link.uid(), place.seat});
}

}  // namespace solvane::standin
