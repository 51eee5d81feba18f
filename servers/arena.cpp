// The arena's ladder: whoever beats somebody above takes his place.
#include <algorithm>

#include "battlehost.h"
#include "features/chat.h"

namespace solvane::standin {

constexpr int fightsOfDay = 10;
constexpr std::size_t listed = 50, above = 20, below = 30;

namespace {

// Counts from 0 at the top of the ladder, so less is better. Gives ranks.size() for somebody who
// is not on it.
std::size_t placeIn(const std::vector<std::uint32_t>& ranks, std::uint32_t mid) {
    return std::find(ranks.begin(), ranks.end(), mid) - ranks.begin();
}

}  // namespace

fromBattle::RankRow BattleHost::rankRow(std::size_t index) {
    // The index must lie within the ranks and its account must exist, as neither is tested here. A
    // player's own place is there because the login to the battle host adds him.
    const Account& a = *world_.find(world_.ranks[index]);
    return {a.mid, static_cast<int>(index) + 1, a.babyName, a.win + a.fail, a.vipLevel};
}

void BattleHost::on(Link& link, const toBattle::Top50&) {
    fromBattle::Top50 top;
    for (std::size_t i = 0; i < std::min(listed, world_.ranks.size()); ++i) top.playerArr.push_back(rankRow(i));
    const fromBattle::RankRow own = rankRow(placeIn(world_.ranks, link.who->mid));
    top.rank = own.rank;
    top.fightNum = own.fightNum;
    top.vipLevel = own.vipLevel;
    link.send(top);
}

void BattleHost::on(Link& link, const toBattle::RankAroundMe&) {
    const std::size_t own = placeIn(world_.ranks, link.who->mid);
    fromBattle::RankAroundMe around;
    // The places are unsigned, so min() keeps the subtraction from wrapping near the top. From
    // index 5 the list runs from 0 to 34, and from index 30 it runs from 10 to 59, without the
    // player himself.
    for (std::size_t i = own - std::min(own, above); i < std::min(own + below, world_.ranks.size()); ++i) {
        if (i != own) around.playerArr.push_back(rankRow(i));
    }
    link.send(around);
}

void BattleHost::on(Link& link, const toBattle::RankFightCount&) {
    const int left = fightsOfDay - link.who->rankFightsToday;
    // A used-up day is told as -1, not as 0.
    link.send(fromBattle::RankFightCount{left > 0 ? left : -1});
}

void BattleHost::on(Link& link, const toBattle::RankFightResult& told) {
    const std::uint32_t rival = told.robotuid;
    const std::size_t own = placeIn(world_.ranks, link.who->mid), other = placeIn(world_.ranks, rival);
    // An unknown rival or a used-up day gets no answer, and nothing is counted.
    if (other == world_.ranks.size() || link.who->rankFightsToday >= fightsOfDay) return;
    ++link.who->rankFightsToday;
    const bool won = told.win != 0;
    ++(won ? link.who->win : link.who->fail);
    // Only a win over somebody higher up moves anyone. If the player at index 7 beats the one at
    // index 3, they trade places, and the new place is announced as 4.
    if (won && other < own) {
        std::swap(world_.ranks[own], world_.ranks[other]);
        world_.features.get<ChatRules>().announceRank(*link.who, static_cast<int>(other) + 1);
    }
    world_.did(*link.who, {Deed::fightPlayed});
    if (won) world_.did(*link.who, {Deed::duelWon});
    // The time names a fight, so no two have the same.
    auto& fights = link.who->rankFights;
    // With the last fight at 100 and the clock still at 100, this one gets 101. RankReward finds
    // its fight by this time alone.
    const std::uint32_t time = fights.empty() ? world_.now() : std::max(world_.now(), fights.back().time + 1);
    fights.push_back({time, rival, won, false});
    link.send(fromBattle::RankFightResult{won});
}

void BattleHost::on(Link& link, const toBattle::RankHistory&) {
    fromBattle::RankHistory history;
    for (const RankFight& fight : link.who->rankFights) {
        const Account& rival = *world_.find(fight.rival);
        // A lost fight is told as rewarded already, in keeping with RankReward, which gives
        // nothing for it.
        history.playerArr.push_back(
            {fight.time, rival.mid, rival.babyName, fight.won, fight.rewarded || !fight.won, rival.vipLevel});
    }
    link.send(history);
}

void BattleHost::on(Link& link, const toBattle::RankReward& asked) {
    auto& fights = link.who->rankFights;
    auto fight = std::find_if(fights.begin(), fights.end(), [&](const RankFight& f) { return f.time == asked.time; });
    // An unknown, lost or already rewarded fight gets an empty reply. Since the mark is set below,
    // asking twice brings the goods only once.
    if (fight == fights.end() || !fight->won || fight->rewarded) return link.send(fromBattle::RankReward{});
    fight->rewarded = true;
    const GoodsRecord goods = world_.give(*link.who, {15, 1013, 1});
    world_.arrived(*link.who, {goods});
    link.send(fromBattle::RankReward{1, goods.typeID, goods.frameID});
}

void BattleHost::on(Link& link, const toBattle::RankEquip& asked) {
    const Account* other = world_.find(asked.uid);
    if (!other) return;
    fromBattle::RankEquip equip;
    world_.fill(equip, *other);
    link.send(equip);
}

void BattleHost::on(Link& link, const toBattle::ActivityFights&) {
    fromBattle::ActivityFights list;
    // Takes the first ten of the ladder, whatever their number of fights. The sort below only
    // orders these ten among themselves, and being stable it leaves equals in the order of the
    // ladder.
    for (std::size_t i = 0; i < std::min<std::size_t>(10, world_.ranks.size()); ++i) {
        const fromBattle::RankRow row = rankRow(i);
        list.players.push_back({row.uid, row.name, row.fightNum});
    }
    std::stable_sort(list.players.begin(), list.players.end(),
                     [](const auto& a, const auto& b) { return a.value > b.value; });
    link.send(list);
}

void BattleHost::on(Link& link, const toBattle::ActivityLevels&) {
    fromBattle::ActivityLevels list;
    for (std::size_t i = 0; i < std::min<std::size_t>(10, world_.ranks.size()); ++i) {
        const Account& a = *world_.find(world_.ranks[i]);
        list.players.push_back({a.mid, a.babyName, a.level()});
    }
    // Highest level first; players of the same level stay in the order of the ladder.
    std::stable_sort(list.players.begin(), list.players.end(),
                     [](const auto& a, const auto& b) { return a.value > b.value; });
    link.send(list);
}

}  // namespace solvane::standin
