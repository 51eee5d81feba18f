/*
 * Runs each player's turns against the boss of their union and ranks the unions that beat it.
 * Damage and fighting time gather in sieges_ by union, while a Fight holds one player's health,
 * power and unpaid damage. The client's actionComplete moves a fight from loading to the player's
 * turn, then to the boss's and back, and bombPoint lowers the health that the union shares. When
 * that reaches 0, or time or the day runs out, endAll closes the fights concerned. As end erases
 * the Fight, no pointer to it may be used afterwards.
 */
#include "unionboss.h"

#include <algorithm>

#include "game/battle/core/monsterattr.h"
#include "platform/base/calendar.h"
#include "platform/base/numbers.h"
#include "unions.h"

namespace solvane::standin {

namespace {

constexpr int scorpion = 27, crater = 210;  // species, map
constexpr int bossX = 1100, bossY = 510;    // where its feet come to rest
// A player without a union is told notOpen; beaten means that the union's boss has no health left
// today.
constexpr int notOpen = 1, beaten = 2;      // why no fight starts
// The boss is made for a crowd; here one or two play, and their hits count so many times.
constexpr int weightOfAPlayer = 40;
constexpr int damageOfAContribution = 500;
constexpr std::size_t mostRanks = 50;

const CopyMonsterRole& boss() { return *CopyMonsterRoleList::instance().getRoleBySpieceType(scorpion); }
RoleAttr bossAttributes() { return MonsterAttr::ofRole(boss().attr).roleAttr(); }
// Rank 1 earns 1000, rank 2 earns 800, rank 4 earns 400, and from rank 5 on it stays at 200.
int rewardOf(int rank) { return std::max(1200 - 200 * rank, 200); }

// A shell that strikes a body is told as landing 30 above its feet.
bool isDirectHit(int x, int y) { return std::abs(x - double(bossX)) <= 2 && std::abs(y - (bossY - 30.0)) <= 15; }
// Wider than a direct hit and measured from the feet: y may be 470 to 550, and x may be off by
// half the boss's width plus 40.
bool isNearMiss(int x, int y) {
    constexpr int blast = 40;
    return std::abs(x - double(bossX)) <= boss().width / 2 + blast && std::abs(y - double(bossY)) <= blast;
}

}  // namespace

UnionBossRules::UnionBossRules(Stage& stage) : Feature(stage) {
    onCopy(&UnionBossRules::info);
    onCopy(&UnionBossRules::start);
    onCopy(&UnionBossRules::ranks);
    onCopy(&UnionBossRules::reward);
    onCopy(&UnionBossRules::actionComplete);
    onCopy(&UnionBossRules::bombPoint);
    onCopy(&UnionBossRules::useProp);  // a prop is also told as in a team's fight, which this isn't
    onCopy(&UnionBossRules::changeWeapon);
    for (const TableRow& row : world.table("tables/bosses.tsv")) {
        if (toInt(row.at("species")) == scorpion) forces_.push_back(toInt(row.at("force")));
    }
}

// A union that hasn't fought today gets an empty siege here, and so a boss with full health.
int UnionBossRules::bossHp(int cid) { return std::max(boss().blood - siege(cid).damage, 0); }

// ---- before and after

void UnionBossRules::info(Link& link, const toCopy::UnionFightInfo&) {
    const Union* own = other<UnionRules>().unionOf(*link.who);
    if (!own) return link.send(fromCopy::UnionFightInfo{});
    const int now = static_cast<int>(world.now());
    const CalendarTime clock = localTime(now);
    // At 13:45:20 local time this takes off 825 minutes, which are 49500 seconds, and then the 20
    // seconds that now % 60 leaves.
    const int midnight = now - (clock.hour * 60 + clock.minute) * 60 - now % 60;
    link.send(fromCopy::UnionFightInfo{1, 1, midnight, midnight + secondsOfDay - 1, 1, boss().roleid, crater, scorpion,
                                       now, bossHp(own->cid)});
}

void UnionBossRules::start(Link& link, const toCopy::UnionFightStart&) {
    Account& who = *link.who;
    const Union* own = other<UnionRules>().unionOf(who);
    if (!own) return link.send(fromCopy::UnionFightState{notOpen});
    if (bossHp(own->cid) == 0) return link.send(fromCopy::UnionFightState{beaten});
    // The earlier fight must end before its entry is overwritten, or its unpaid damage and its
    // time would be lost.
    if (Fight* earlier = fightOf(link)) end(*earlier);
    const int hp = world.player(who)->HP();
    // The fields left out keep their defaults, so the fight begins as loading and waits for the
    // client's first actionComplete. The attributes are a copy, which only changeWeapon renews.
    fights_[who.mid] = {&who, own->cid, world.now(), world.attributes(who), hp, hp};
    link.send(fromCopy::UnionFightStart{who.mid, who.babySex, who.level(), who.energy, who.exp, who.babyName,
                                        who.appearance, world.wornItems(who), "", scorpion});
}

void UnionBossRules::ranks(Link& link, const toCopy::UnionFightRanks&) { link.send(ranksFor(*link.who)); }

void UnionBossRules::reward(Link& link, const toCopy::UnionFightReward&) {
    // The rank is that of the moment of claiming: a union that beats its boss later, but in fewer
    // seconds, still pushes this one down. isReward is set only for a member of a union, so
    // unionOf can be dereferenced below.
    const fromCopy::UnionFightRanks standing = ranksFor(*link.who);
    if (standing.isReward == 0) return link.send(fromCopy::UnionFightReward{1});
    Union& own = *other<UnionRules>().unionOf(*link.who);
    siege(own.cid).claimed = true;
    own.addToFund(rewardOf(standing.rankNum));
    link.send(fromCopy::UnionFightReward{0, rewardOf(standing.rankNum)});
}

// Unions of robots alone have beaten their boss before anybody looks, the higher ones sooner.
fromCopy::UnionFightRanks UnionBossRules::ranksFor(const Account& account) {
    fromCopy::UnionFightRanks list;
    auto& rows = list.unionArr;
    for (const auto& [cid, group] : other<UnionRules>().all()) {
        if (bossHp(cid) == 0) {
            rows.push_back({cid, group.name, 0, 0, siege(cid).seconds});
        } else if (robotsOf(group).size() == group.members.size()) {
            // No chance is involved: a union of level 4 with cid 3, on a day numbered 10, gets 900
            // + (111 + 110) % 120 = 1001 seconds.
            rows.push_back({cid, group.name, 0, 0, 3600 / group.level + (cid * 37 + world.today() * 11) % 120});
        }
    }
    // Stable, so that unions with equal times keep the order in which all() gives them.
    std::ranges::stable_sort(rows, {}, &fromCopy::UnionFightRanks::Row::time);
    if (const Union* own = other<UnionRules>().unionOf(account); own && bossHp(own->cid) == 0) {
        const auto row = std::ranges::find(rows, own->cid, &fromCopy::UnionFightRanks::Row::cid);
        list.isRank = 1;
        list.rankNum = static_cast<int>(row - rows.begin()) + 1;
        list.isReward = !siege(own->cid).claimed;
    }
    // Cut only after the own rank is found: a union in place 60 has no row in the list, but still
    // learns its rank and can claim.
    rows.resize(std::min(rows.size(), mostRanks));
    return list;
}

std::vector<Account*> UnionBossRules::robotsOf(const Union& group) {
    std::vector<Account*> robots;
    for (const auto& [mid, position] : group.members) {
        if (Account* member = world.find(mid); member && member->robot) robots.push_back(member);
    }
    return robots;
}

// ---- turns

UnionBossRules::Fight* UnionBossRules::fightOf(const Link& link) {
    const auto found = fights_.find(link.who->mid);
    return found == fights_.end() ? nullptr : &found->second;
}

template <class M>
void UnionBossRules::tell(const Fight& fight, const M& message) {
    if (Link* link = copy().linkOf(fight.who)) link->send(message);
}

void UnionBossRules::actionComplete(Link& link, const toCopy::UnionFightActionComplete&) {
    Fight* fight = fightOf(link);
    if (!fight || fight->isFresh) return;
    if (fight->hp == 0) return end(*fight);
    // The turn must leave loading before endIfBeaten is called, because endAll passes over loading
    // fights and this one would stay open.
    const Turn over = std::exchange(fight->turn, player);  // it isn't loading any more
    if (over == monster) letRobotsShoot(fight->cid);
    if (bossHp(fight->cid) == 0) return endIfBeaten(fight->cid);
    payContribution(*fight);
    // The boss's blow is worked out as its turn begins. If it takes the last health, the fight
    // still goes through that turn and ends at the next actionComplete.
    if (over == player) bossAttacks(*fight);
    switchTo(over == player ? monster : player, *fight);
}

// A client pauses before each turn: an end that is told at once is the last turn's, told again.
void UnionBossRules::switchTo(Turn turn, Fight& fight) {
    fight.turn = turn;
    fight.turnNumber = ++turns_;
    fight.isFresh = true;
    // Power is cleared only when the player's turn comes round again, so a shell that lands in the
    // boss's turn still has the props it was fired with.
    if (turn == player) fight.power = {};
    tell(fight, fromCopy::UnionFightSwitch{turn, bossHp(fight.cid)});
    // The timer keeps the mid and not the fight, which may be gone in a second. The number stops
    // it from clearing the flag of a later turn or of a new fight by the same player.
    later(1, [this, mid = fight.who->mid, number = fight.turnNumber] {
        const auto found = fights_.find(mid);
        if (found != fights_.end() && found->second.turnNumber == number) found->second.isFresh = false;
    });
}

// Clients tell it beside toCopy::UseProp, which has counted it.
void UnionBossRules::useProp(Link& link, const toCopy::UnionFightUseProp& used) {
    Fight* fight = fightOf(link);
    const bool isAllowed = fight && fight->turn == player;
    if (isAllowed) fight->hp = std::min(fight->hp + fight->power.useProp(used.type), fight->mostHp);
    link.send(fromCopy::UnionFightUseProp{!isAllowed, used.type});
}

void UnionBossRules::changeWeapon(Link& link, const toCopy::UnionFightChangeWeapon&) {
    if (Fight* fight = fightOf(link)) fight->attributes = world.attributes(*link.who);
}

// ---- blows

int UnionBossRules::wound(int cid, int loss) {
    // With 300 health left, a loss of 900 becomes 300, so the damage of a siege can't exceed the
    // boss's health and nobody is paid for more than was there.
    loss = std::clamp(loss, 0, bossHp(cid));
    siege(cid).damage += loss;
    return loss;
}

// A shell may outlast the countdown of its turn: it counts also in the boss's.
void UnionBossRules::bombPoint(Link& link, const toCopy::UnionFightBombPoint& landed) {
    Fight* fight = fightOf(link);
    if (!fight || fight->turn == loading) return;
    const bool isDirect = isDirectHit(landed.point_x, landed.point_y);
    const bool isHit = !fight->power.plane && (isDirect || isNearMiss(landed.point_x, landed.point_y));
    const Blow hit = isHit ? world.strike(fight->attributes, bossAttributes(), fight->power, !isDirect) : Blow{};
    // Multiplied as double, so that a large hit can't overflow an int. A hit of 150 counts as
    // 6000, before wound limits it to what is left.
    const int loss = wound(fight->cid, cutToInt(double(hit.loss) * weightOfAPlayer));
    fight->dealt += loss;
    // The answer has to be sent before endIfBeaten, which may erase the fight that it reads.
    link.send(fromCopy::UnionFightBombPoint{landed.bullet, isHit, hit.critical, loss, bossHp(fight->cid)});
    endIfBeaten(fight->cid);
}

// Runs once at the end of the boss's turn in each member's fight, so robots shoot more often the
// more members are fighting. Their losses aren't weighted and earn no contribution.
void UnionBossRules::letRobotsShoot(int cid) {
    UnionRules& unions = other<UnionRules>();
    const Union* group = unions.find(cid);
    if (!group || !unions.robotsAct) return;
    for (const Account* robot : robotsOf(*group))
        wound(cid, world.strike(world.attributes(*robot), bossAttributes()).loss);
}

void UnionBossRules::bossAttacks(Fight& fight) {
    const int force = world.anyOf(forces_);
    const Blow hit = world.strike(bossAttributes(), fight.attributes);
    // The force is a percentage, and the division cuts: 33 at 80 % gives 26.
    const int loss = hit.loss * force / 100;
    fight.hp = std::max(fight.hp - loss, 0);
    tell(fight, fromCopy::UnionFightBossAttack{loss, fight.hp, hit.critical});
}

// ---- ends

void UnionBossRules::payContribution(Fight& fight) {
    // Set to 0 as it is read, because both actionComplete and end pay, and the same damage must
    // not be paid twice.
    const int dealt = std::exchange(fight.dealt, 0);
    if (dealt == 0) return;
    // Damage of 1200 earns 2 and 300 earns 1; the rest of the division isn't carried over.
    const int gain = std::max(dealt / damageOfAContribution, 1);
    fight.who->contribution += gain;
    tell(fight, fromCopy::UnionFightDevote{dealt, gain});
}

void UnionBossRules::end(Fight& fight) {
    payContribution(fight);
    // Each fight adds its own time, loading included: two members who fight for 300 seconds side
    // by side cost their union 600 in the ranking.
    siege(fight.cid).seconds += static_cast<int>(world.now() - fight.began);
    fights_.erase(fight.who->mid);
}

// A client that still loads wouldn't hear it: its fight ends when it has said that it is ready.
template <class M, class Which>
void UnionBossRules::endAll(const M& message, Which which) {
    for (auto next = fights_.begin(); next != fights_.end();) {
        // The iterator moves on before end erases the entry, since erasing from a map invalidates
        // only the iterator to that entry.
        Fight& fight = (next++)->second;
        if (fight.turn == loading || !which(fight)) continue;
        tell(fight, message);
        end(fight);
    }
}

void UnionBossRules::endIfBeaten(int cid) {
    if (bossHp(cid) == 0)
        endAll(fromCopy::UnionFightBossDead{}, [cid](const Fight& fight) { return fight.cid == cid; });
}

void UnionBossRules::tick() {
    endAll(fromCopy::UnionFightTimeOver{},
           [now = world.now()](const Fight& fight) { return now >= fight.began + secondsOfAFight; });
}

void UnionBossRules::newDay() {
    // The fights end before the sieges are cleared; the other way round, end would write
    // yesterday's seconds into the new day's sieges. A fight that is still loading stays and meets
    // the new boss.
    endAll(fromCopy::UnionFightTimeOver{}, [](const Fight&) { return true; });
    sieges_.clear();
}

void UnionBossRules::leftCopy(Link& link) {
    if (Fight* fight = fightOf(link)) end(*fight);
}

}  // namespace solvane::standin
