/*
 * Opens missions, counts what players do towards their goals and pays out the prizes. Deeds reach
 * did, which turns them into the reports a client would make, and count adds these to the player's
 * standing. goalsOf joins such counts with what can be read off the account itself, and every
 * question of whether a goal is finished goes through it or through the same comparison.
 * getMission sets anew which missions are open and lists them; getMissionPrize relies on that,
 * takes what has to be handed in and grants the reward. The missions themselves come from two
 * tables and are shared by all accounts, so progress is put only into copies and standings.
 */
#include "missions.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "copies.h"
#include "friends.h"
#include "game/data/friendslist.h"
#include "game/data/weddinggoods.h"
#include "game/shell/staticstring.h"
#include "platform/base/numbers.h"
#include "servers/answers.h"
#include "servers/goodsplace.h"
#include "unions.h"
#include "weddings.h"

namespace solvane::standin {

namespace {

using Code = MissionReport;
constexpr int firstStage = 1;

bool areFinished(const std::vector<SubMissionData>& goals) {
    // A mission without goals counts as finished.
    return std::ranges::all_of(goals, &SubMissionData::isFinished);
}

bool isOfKind(const GoodsRecord& goods, const SubMissionData& goal) {
    return goods.typeID == goal.pcate && goods.frameID == goal.pframe && isInBag(goods);
}

// What the client reports for the same deed.
std::vector<ReportedAction> reportsOf(const Deed& deed) {
    // One deed may yield several reports, since goals of different codes wait for the same event.
    switch (deed.action) {
        case Deed::fightPlayed:
            return {{Code::duelPlayed}, {Code::duelFought}};
        case Deed::teamRobotFightPlayed:
            return {{Code::teamFightPlayed}, {Code::teamFightFought}};
        case Deed::coinsPaid:
            return {{Code::coinsBought, deed.amount}};
        case Deed::boughtWithGold:
            return {{Code::boughtWithGold}};
        case Deed::boughtWithCoins:
            return {{Code::boughtWithCoins, 1}};
        case Deed::propUsed:  // not the skill without a number
            if (deed.frameID == 0) return {};
            return {{Code::skillUsed, 0, deed.frameID}};
        case Deed::itemWorn:
            return {{Code::anyItemWorn, 1}, {Code::itemWorn, deed.typeID, deed.frameID, 1}};
        case Deed::starsEarned:
            return {{deed.action, 0, deed.frameID, deed.amount}};
        case Deed::strengthened:  // whatever it was
            return {{deed.action, 0, 0, deed.amount}};
        case Deed::stageBegun:
            // The last of these reports the first stage as cleared although it has only begun. did
            // stops the whole deed once that stage has a star.
            return {{Code::guidedCopyStarted, 0, 11},
                    {Code::guidedCopyStarted, 0, 15},
                    {Code::stageCleared, 0, firstStage}};
        default:
            return {{deed.action, deed.typeID, deed.frameID}};
    }
}

}  // namespace

MissionRules::MissionRules(Stage& stage) : Feature(stage) {
    std::vector<TableRow> goals = world.table("tables/goals.tsv");
    for (TableRow& row : world.table("tables/missions.tsv")) {
        Mission& mission = missions_.emplace_back();
        mission.id = toInt(row["mission"]);
        mission.level = toInt(row["level"]);
        mission.contribution = toInt(row["union"]);
        mission.type = toInt(row["type"]);
        mission.reward = {.exp = toInt(row["exp"]), .gold = toInt(row["gold"]), .goods = itemsIn(row["prizes"])};
        // The order matters: getMissionPrize takes the first for babySex 0 and the second for any
        // other value.
        mission.bySex = {itemsIn(row["boys"]), itemsIn(row["girls"])};
        for (TableRow& goal : goals) {
            if (goal["mission"] != row["mission"]) continue;
            // Goals are numbered from 1 in the order of their rows, and standings keep counts
            // under these numbers. The order of the rows thus decides which count belongs to which
            // goal.
            mission.goals.push_back({.smsid = static_cast<int>(mission.goals.size()) + 1,
                                     .actioncode = toInt(goal["action"]),
                                     .target = {},
                                     .pcate = toInt(goal["category"]),
                                     .pframe = toInt(goal["frame"]),
                                     .times = toInt(goal["times"]),
                                     .isdel = toInt(goal["taken"])});
        }
    }
    onMethod("GameMember.getMission", &MissionRules::getMission);
    onMethod("GameMember.getMissionPrize", &MissionRules::getMissionPrize);
    onMethod("GameMember.openFreshPack", &MissionRules::openFreshPack);
    onMethod("GameMember.getNewWeapon", &MissionRules::getNewWeapon);
}

// ---- opening

bool MissionRules::isOpen(const Account& account, const Mission& mission) {
    // This reads the flag as open last set it and doesn't work it out again, so a claim is judged
    // by the last opening.
    const Standing& now = standing(account, mission);
    return now.isOpen && !now.claimed;
}

void MissionRules::open(const Account& account) {
    for (const Mission& mission : missions_) {
        // The flag is set anew each time, so a mission can also close, for example when the item
        // it wants worn is gone. Missions that can't be done now are shown only when no main
        // mission can be, and the level is required either way.
        standing(account, mission).isOpen =
            mission.level <= account.level() && (canBeDone(account, mission) || hasNothingElse(account));
    }
}

bool MissionRules::canBeDone(const Account& account, const Mission& mission) {
    return std::ranges::all_of(goalsOf(account, mission),
                               [&](const SubMissionData& goal) { return goal.isFinished || canBeDone(account, goal); });
}

bool MissionRules::canBeDone(const Account& account, const SubMissionData& goal) const {
    CopyRules& copies = other<CopyRules>();
    switch (goal.actioncode) {
        case Code::stageCleared:
        case Code::starsEarned:
            // Frame 0 names no particular stage, so there is nothing that could be shut.
            if (goal.pframe == 0) return true;
            // A stage for teams needs a friend who isn't a robot, and that is asked before the
            // client's map.
            if (copies.isForTeams(goal.pframe) && !other<FriendRules>().hasCompany(account)) return false;
            return copies.isOpen(account, goal.pframe);
        case Code::teamFightWon:
            return other<FriendRules>().hasCompany(account);
        case Code::engaged:
            return holds(account, WeddingGoods::prop, WeddingGoods::proposalProp);
        case Code::married:
            return other<WeddingRules>().marryState(account) == FriendData::engaged &&
                   account.coin >= WeddingGoods::MARRYPRICE[0];
        case Code::boughtWithCoins:
            return account.coin > 0;
        case Code::itemWorn:
            return holds(account, goal.pcate, goal.pframe);
        default:
            return true;
    }
}

// Also what lies in a pack: the gifts of a level are unpacked before the player's eyes.
bool MissionRules::holds(const Account& account, int typeID, int frameID) const {
    const auto isIt = [&](const auto& item) { return item.typeID == typeID && item.frameID == frameID; };
    return std::ranges::any_of(account.goods, [&](const auto& own) {
        const GoodsRecord& goods = own.second;
        const std::string kind = std::to_string(goods.typeID) + '/' + std::to_string(goods.frameID);
        // Rewards are looked up under a name made of both numbers, such as "12/3" for type 12 and
        // frame 3, so a pack is found by its own kind.
        return isIt(goods) || std::ranges::any_of(world.reward(kind).goods, isIt);
    });
}

bool MissionRules::hasNothingElse(const Account& account) {
    // A main mission that is finished but not yet claimed counts as something to do, so it also
    // keeps the others shut.
    return std::ranges::none_of(missions_, [&](const Mission& mission) {
        return mission.type == Mission::main && mission.level <= account.level() &&
               !standing(account, mission).claimed && canBeDone(account, mission);
    });
}

// ---- counting

MissionRules::Goals MissionRules::goalsOf(const Account& account, const Mission& mission) {
    Goals goals = mission.goals;
    for (SubMissionData& goal : goals) {
        const int counted = standing(account, mission).counts[goal.smsid];
        // The larger of the two wins and nothing is stored. A goal that lives on the account alone
        // can therefore become unfinished again, as when a friend is deleted after the count was
        // reached.
        goal.setCompleted(std::max(counted, readOff(account, goal)));
    }
    return goals;
}

int MissionRules::starsOf(const Account& account, int stage) const {
    const std::map<int, int>& stars = other<CopyRules>().stars(account);
    const auto best = stars.find(stage);
    return best == stars.end() ? 0 : best->second;
}

// What needs no deed.
int MissionRules::readOff(const Account& account, const SubMissionData& goal) const {
    constexpr int wedded = 1, engaged = 2;
    int found = 0;
    switch (goal.actioncode) {
        case Code::levelReached:
            return account.level();
        case Code::minutesOnline:
            // Whole minutes only: 119 seconds are 1.
            return account.secondsToday / 60;
        case Code::friendsHad:
            return static_cast<int>(account.friends.size());
        case Code::unionJoined:
            return other<UnionRules>().unionOf(account) != nullptr;
        case Code::married:
            return other<WeddingRules>().marryState(account) == wedded;
        case Code::engaged:
            // The wedded pass as engaged too, since 1 <= 2.
            return other<WeddingRules>().marryState(account) <= engaged;
        case Code::stageCleared:
            return goal.pframe > 0 && starsOf(account, goal.pframe) > 0;
        case Code::starsEarned:
            return goal.pframe > 0 ? starsOf(account, goal.pframe) : 0;
        case Code::itemHeld:
            // Several heaps of one kind add up, as long as they are in the bag.
            for (const auto& [onlyID, goods] : account.goods) found += isOfKind(goods, goal) ? goods.amount : 0;
            return found;
        default:
            return 0;
    }
}

// What a player has done before a mission opens counts for it, too.
void MissionRules::count(const Account& account, const ReportedAction& action) {
    for (const Mission& mission : missions_) {
        if (standing(account, mission).claimed) continue;
        // The goal is a copy on purpose: it is loaded with this player's count, tried against the
        // report, and written back only if the report applied. A reference would leave one
        // player's progress in the shared mission.
        for (SubMissionData goal : mission.goals) {
            int& counted = standing(account, mission).counts[goal.smsid];
            goal.setCompleted(counted);
            if (!goal.isFinished && goal.count(action)) counted = goal.completed;
        }
    }
}

void MissionRules::keepMarriage(const Account& account) {
    for (const Mission& mission : missions_) {
        for (const SubMissionData& goal : mission.goals) {
            if (goal.actioncode != Code::married && goal.actioncode != Code::engaged) continue;
            int& counted = standing(account, mission).counts[goal.smsid];
            // Stores the state as reached, so that the goal stays finished if the marriage ends.
            // It copies what readOff sees now and so has to run while the state still lasts.
            counted = std::max(counted, readOff(account, goal));
        }
    }
}

void MissionRules::did(Account& account, const Deed& deed) {
    // The finger's first stage counts for a newcomer as he begins it. No request names a stage, but until this one is
    // won there is no other.
    if (deed.action == Deed::stageBegun && starsOf(account, firstStage) > 0) return;
    for (const ReportedAction& action : reportsOf(deed)) count(account, action);
}

void MissionRules::newDay() {
    for (auto& [mid, standings] : standings_) {
        for (const Mission& mission : missions_) {
            const auto old = standings.find(mission.id);
            // Daily missions lose their counts and their claim but stay open, so they needn't wait
            // for the next opening. Other types keep everything.
            if (mission.type == Mission::daily && old != standings.end())
                old->second = {.counts = {}, .isOpen = old->second.isOpen};
        }
    }
}

// A late beginner has left the newcomers' missions behind, those that dress him in gifts of earlier levels, and what he
// has done below his own: he comes with stars and strengthened things.
void MissionRules::furnish(Account& account) {
    // This comes before the loop, so that missions waiting for the tutorial are already finished
    // there. Goals for stars are read from CopyRules, whose own stars have to be furnished first.
    count(account, {Code::tutorialStarted});
    const auto isDone = [](const SubMissionData& goal) {
        return goal.isFinished || goal.actioncode == Code::strengthened;
    };
    for (const Mission& mission : missions_) {
        if (mission.type == Mission::daily) continue;
        const bool dresses = std::ranges::count(mission.goals, Code::itemWorn, &SubMissionData::actioncode) > 0;
        const bool isBehind = dresses || mission.level < StaticString::GUIDE_LEVEL ||
                              std::ranges::all_of(goalsOf(account, mission), isDone);
        // dresses adds 1 to the limit: for an account of level 10, a mission of level 10 that
        // dresses is put aside, while any other must be of level 9 or less. Marking it claimed
        // grants no prize.
        if (isBehind && mission.level < account.level() + dresses) standing(account, mission).claimed = true;
    }
}

// ---- the gateway

Value MissionRules::getMission(Account& account, const Value&) {
    // told reads the flags that open sets, so the order can't be turned round.
    open(account);
    return told(account);
}

// Claimed main missions are left out: being finished, they would stand first in the client's list for good.
Value MissionRules::told(const Account& account) {
    Value rows = Value::array();
    for (const Mission& mission : missions_) {
        const bool claimed = standing(account, mission).claimed;
        // A daily mission that was claimed stays in the list as rewarded until newDay resets it.
        if (!isOpen(account, mission) && !(claimed && mission.type == Mission::daily)) continue;
        const Goals goals = goalsOf(account, mission);
        MissionRow row{mission.id, mission.id};
        if (areFinished(goals)) row.state = MissionRow::finished;
        if (claimed) row.state = MissionRow::rewarded;
        for (const SubMissionData& goal : goals) row.counts.push_back({goal.smsid, goal.completed});
        rows.push_back(row);
    }
    return rows;
}

// Out of the records that the player has named, in their order. All of it, or nothing and false.
bool MissionRules::handIn(Account& account, const Goals& goals, const Value& onlyIDs) {
    // Shared by all goals, so that one heap can't pay twice. Where two goals want 3 and 4 of a
    // kind and the only heap named holds 5, the first gets 3, the second finds 2 and still owes 2,
    // and nothing is taken at all.
    std::map<int, int> taken;  // by only id
    for (const SubMissionData& goal : goals) {
        int owed = goal.isdel == 1 ? goal.times : 0;
        for (const Value& named : onlyIDs) {
            const GoodsRecord* goods = account.carried(asInt(named));
            if (owed == 0 || !goods || !isOfKind(*goods, goal)) continue;
            const int part = std::min(owed, goods->amount - taken[goods->onlyID]);
            taken[goods->onlyID] += part;
            owed -= part;
        }
        if (owed > 0) return false;
    }
    for (const auto& [onlyID, amount] : taken) world.take(account, onlyID, amount);
    return true;
}

Value MissionRules::getMissionPrize(Account& account, const Value& param) {
    const auto mission = std::ranges::find(missions_, asInt(entry(param, 0)), &Mission::id);
    if (mission == missions_.end() || !isOpen(account, *mission)) return {{"error", 1}};
    const Goals goals = goalsOf(account, *mission);
    // handIn comes last because it takes the goods; a mission that isn't finished must not cost
    // any.
    if (!areFinished(goals) || !handIn(account, goals, entry(param, 1))) return {{"error", 1}};
    // Set before the grant, so a deed that the reward might set off no longer counts here, and a
    // second request is refused.
    standing(account, *mission).claimed = true;
    // A copy, since the prizes by sex are appended to it and would otherwise pile up in the shared
    // mission.
    Reward reward = mission->reward;
    for (const ItemCount& item : mission->bySex[account.babySex == 0 ? 0 : 1]) reward.goods.push_back(item);
    account.contribution += mission->contribution;
    const std::vector<GoodsRecord> goods = world.grant(account, reward);
    return Gains{role(account), balances(account), goods};
}

// ---- the lesson. Its weapons and its card are among the goods of the first day, so both calls may be repeated.

void MissionRules::born(Account& account) {
    // 0 means that the lesson is still to come, 1 that it is over. Where none is taught, the
    // report it would have brought is counted at once.
    account.lessons = teaches ? 0 : 1;
    if (!teaches) count(account, {Code::tutorialStarted});
}

Value MissionRules::getNewWeapon(Account& account, const Value&) {
    world.did(account, {Deed::trainingBegun});
    // Once the lesson is over the spare weapons are the player's own choice and are left alone.
    if (account.lessons == 0) account.weapons.clear();  // of a lesson that was broken off
    return {{"ret", 0}, {"role", role(account)}, {"prop", Value::array()}};
}

Value MissionRules::openFreshPack(Account& account, const Value&) {
    // The flag turns to 1 in the same step that reads it, so only the first call grants the goods;
    // later ones just tell the balances.
    if (std::exchange(account.lessons, 1) == 0) world.grant(account, world.reward("lesson"));
    return {{"currency", account.gold}, {"mpoint", account.exp}};
}

}  // namespace solvane::standin
