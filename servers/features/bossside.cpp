/*
 * Keeps the health of the boss and his helpers and works out what the boss does in his turn. The
 * constructor reads the skills of his species and the places of the map from tables. After that
 * attack does the work: choose draws a skill that suits the state of his health, the blow is taken
 * from the ants directly, and summon may add helpers. The message it returns carries the same
 * losses that were taken, so clients and server agree. Seats are given in order and never used
 * again.
 */
#include "bossside.h"

#include <algorithm>

#include "game/battle/core/monsterattr.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane::standin {

namespace {
constexpr int spiderCity = 2, spriteCity = 3;
constexpr int call = 0, tornado = 2;  // skills of the spider and of the butterfly
constexpr int mostHelpers = 4;        // alive at once
constexpr std::array<int, 3> helpers = {17, 19, 31}, heroHelpers = {23, 25, 33};  // roles

// "start:560,450|680,450;air:1350,150"
std::map<std::string, std::vector<Spot>> placesIn(const std::string& cell) {
    // The example gives "start" two spots and "air" one. A kind named twice keeps its last group.
    std::map<std::string, std::vector<Spot>> places;
    for (const std::string& group : splitFilled(cell, ";")) {
        const auto named = split(group, ":");
        places[named.front()] = spotsIn(named.back());
    }
    return places;
}
}  // namespace

BossSide::BossSide(World& world, const CopyDetailData& stage)
    : world_(world), city_(stage.cpid), isHero_(stage.difficulty == 2) {
    const int roleid = stage.monsterList.at(0).roleid;
    // The first to be added gets bossSeat, so the boss must come before any helper; state,
    // isBeaten and attack look for him there.
    add(roleid);
    const int species = CopyMonsterRoleList::instance().getRoleById(roleid)->spiece_type;
    for (const TableRow& row : world.table("tables/bosses.tsv")) {
        auto number = [&](const char* name) { return toInt(row.at(name)); };
        if (number("species") == species)
            skills_.push_back({number("skill"), number("weight"), number("force"), row.at("state"), row.at("hits")});
    }
    for (const TableRow& row : world.table("maps/maps.tsv")) {
        if (toInt(row.at("id")) == stage.mapid) places_ = placesIn(row.at("places"));
    }
}

// ---- who is there, and where

void BossSide::add(int roleid) {
    const CopyMonsterRole& role = *CopyMonsterRoleList::instance().getRoleById(roleid);
    // The dead stay in the map, so its size only grows and no seat is given twice: the boss has 4,
    // the first helpers 5 and 6, even if 5 has died by then.
    const int seat = bossSeat + static_cast<int>(monsters_.size());
    monsters_[seat] = {MonsterAttr::ofRole(role.attr).roleAttr(), role.blood, role.blood};
}

Combatant* BossSide::at(int seat) {
    const auto found = monsters_.find(seat);
    return found == monsters_.end() ? nullptr : &found->second;
}

int BossSide::living() const {
    return static_cast<int>(std::ranges::count_if(monsters_, [](const auto& each) { return each.second.hp > 0; }));
}

std::vector<Spot> BossSide::spots(const std::string& kind) const {
    const auto found = places_.find(kind);
    return found == places_.end() ? std::vector<Spot>{} : found->second;
}

std::vector<Spot> BossSide::spotsOfStates() const {
    std::vector<Spot> all = spots("air");
    // The order is that of the states: hanging, on the ground, wild. The ground serves the last
    // two, so one spot in the air and one below give air, ground, ground.
    for (const Spot& ground : spots("boss")) all.insert(all.end(), 2, ground);  // also when it runs wild
    return all;
}

Spot BossSide::anyOf(const std::string& kind) const {
    const std::vector<Spot> all = spots(kind);
    return all.empty() ? Spot{} : world_.anyOf(all);
}

// ---- what the boss does

std::string BossSide::state() const {
    const Combatant& boss = monsters_.at(bossSeat);
    // Without the cast, whole numbers would give 0 for any wounded boss.
    const double share = static_cast<double>(boss.hp) / boss.mostHp;
    // Of 1000 health, 401 still hangs and 400 lands. At 300 a hero boss runs wild, while a normal
    // one stays on the ground.
    return share > 0.4 ? "hang" : isHero_ && share <= 0.3 ? "wild" : "land";
}

BossSide::Skill BossSide::choose(int wanted) const {
    std::vector<const Skill*> lots;
    for (const Skill& skill : skills_) {
        // A wanted skill is taken whatever the state or the crowd; only one that the boss doesn't
        // have is left to chance.
        if (skill.number == wanted) return skill;
        // living counts the boss as well. With two helpers it gives 3, the call is still open and
        // two more make four helpers; with three it gives 4 and the call is closed.
        const bool isCrowded = city_ == spiderCity && skill.number == call && living() >= mostHelpers;
        if ((skill.state == "any" || skill.state == state()) && !isCrowded)
            lots.insert(lots.end(), skill.weight, &skill);
    }
    return *world_.anyOf(lots);
}

void BossSide::summon(fromCopy::BossAttack& attack, int count) {
    const auto& roles = isHero_ ? heroHelpers : helpers;
    const int first = world_.roll(static_cast<int>(roles.size()) - 1);
    for (int i = 0; i < count; ++i) {
        // Goes on round the list, so up to three helpers are all different: from place 2, two
        // normal ones are 31 and 17. They enter the message in the same order in which add gives
        // them seats.
        attack.monsterArr.push_back(roles[(first + i) % roles.size()]);
        add(attack.monsterArr.back());
    }
    attack.posX = anyOf("start")[0] + 60;  // between two ants
}

fromCopy::BossAttack BossSide::attack(const std::map<int, Combatant*>& ants, int team, int wanted) {
    const Skill skill = choose(wanted);
    fromCopy::BossAttack attack;
    attack.cpid = city_;
    attack.skill = skill.number;
    // Needs at least one ant, as nextTurn ensures. The target is set for every skill, even for
    // those that hit all or none.
    attack.siteId = std::next(ants.begin(), world_.roll(static_cast<int>(ants.size()) - 1))->first;
    auto strike = [&](Combatant& ant, int force) {
        Blow blow = world_.strike(monsters_.at(bossSeat).attributes, ant.attributes);
        // The loss in the blow itself is scaled, so the message tells what was really taken: 250
        // at 80 % is 200. Health may fall below 0, which is why the dead are found by hp <= 0.
        blow.loss = blow.loss * force / 100;
        ant.hp -= blow.loss;
        return blow;
    };
    if (skill.hits == "one") {
        // Multiplies before it divides, since 2 / 3 in whole numbers would be 0. A force of 100
        // becomes 33 for a team of one and 66 for two; three or four get it in full.
        const Blow blow = strike(*ants.at(attack.siteId), skill.force * std::min(team, fullTeam) / fullTeam);
        attack.dropHp = blow.loss;
        attack.isPow = blow.critical;
    } else if (skill.hits == "all") {
        for (const auto& [seat, ant] : ants) {
            const Blow blow = strike(*ant, skill.force);
            attack.playerHitArr.push_back({seat, blow.loss, blow.critical});
        }
    }
    // One helper for a single player, two for larger teams.
    if (city_ == spiderCity && skill.number == call) summon(attack, std::min(team, 2));
    if (city_ == spriteCity) attack.bossPos = anyOf("air");
    if (city_ == spriteCity && skill.number == tornado) attack.newPos = anyOf("thrown");
    return attack;
}

}  // namespace solvane::standin
